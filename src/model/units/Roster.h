// All types of units that can appear in a battle. They are read once from data/units (its README
// explains the keys). After that, only split tests change them, when the game starts.
#pragma once

#include <map>

#include "engine/Record.h"
#include "services/constants/DamageType.h"
#include "services/constants/UnitType.h"

namespace ravel {

struct UnitDefinition {
    int type = 0;
    std::optional<std::string> Name;
    std::string skin;
    std::string towerSkin;
    float scale = 1;
    int level = 0;  ///< the tower level that it belongs to; 0 if no tower sends it
    UnitType unitType = UnitType::BIST;

    double maxHp = 0, hpRegen = 1, armor = 0, magicArmor = 0, damage = 0, speed = 0;
    DamageType damageType = DamageType::PHYS;
    std::map<UnitType, double> damageBuf;
    float range = 0, melee = 0;
    int timeToAttack = 0, reloading = 0;  ///< ticks
    bool isFlying = false, isSpirit = false, isInvisible = false, isHaveSecondAttack = false;

    std::vector<std::string> statesArray;
    std::string attackState;
    std::string moveCommand;
    /// Each of these records describes an attack command or a skill. One key (`command`, or the
    /// `name` of a skill) selects the class that is created; the class reads all other keys.
    Record attackCommand;
    std::optional<Record> distAttackCommand;
    std::vector<Record> spells;
    std::vector<std::string> immunity;

    int coinsCount = 0;  ///< the coins when it is killed or escapes
    int lifeCount = 0;   ///< the lives that are lost if it escapes
    Vec2 hartPoint, firePoint;
    float unitWidth = 0, unitHeight = 0;
    std::optional<int> leftOrRight;  ///< if set, it never turns: 1 or -1 is the side that it faces
};

/// Reads the name of a unit category.
UnitType readUnitType(const Record& name);

/// Reads the `damageType` of a unit or status effect. Returns PHYS if it has none.
DamageType readDamageType(const Record& owner);

/// Reads the name of the command that moves a unit to a point: "ActMoveTo", which is the default,
/// or "ActTpTo". `owner` is the record of the unit, or of a card that changes the command.
std::string readMoveCommand(const Record& owner);

class Roster {
public:
    explicit Roster(const std::string& dataFolder);

    bool has(int type) const { return units_.contains(type); }
    /// Throws if there is no such type.
    const UnitDefinition& getData(int type) const;
    const std::map<int, UnitDefinition>& all() const { return units_; }

    /// True for bosses. Skills that mark units, send them back or make them fall have no effect on
    /// bosses.
    bool isBoss(int type) const;
    /// True for units that can't be beheaded, lifted or removed at once.
    bool isSpecial(int type) const;
    bool hasGreenBlood(UnitType category) const;
    /// Returns the names of the AI states in the list with this name.
    std::vector<std::string> statesOf(std::string_view list) const;

    /// True if shooting heroes and the fighters of towers also go to distant enemies without an
    /// order.
    bool isAutoFight() const { return isAutoFight_; }

    // These functions are for the split tests.
    void switchAutoFightOn() { isAutoFight_ = true; }
    /// Replaces these keys of the unit with this name, such as "Man41".
    void rewrite(const std::string& name, const Record& keys);

private:
    /// The records from which a unit was read. `rewrite` needs them to read the unit again.
    struct Source {
        Record keys;
        std::vector<Record> skills;
    };

    void readFamily(const Record& file);
    void define(int type);

    Record stateLists_;
    std::map<int, Source> sources_;
    std::map<int, UnitDefinition> units_;
    std::vector<int> bosses_;
    std::vector<int> special_;
    std::vector<UnitType> greenBlood_;
    bool isAutoFight_ = false;
};

}  // namespace ravel
