// Every kind of creature that can stand on a battlefield, read once from data/units (whose README
// explains the keys) and, but for the split tests at the start, never changed afterwards.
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
    int level = 0;  ///< in its tower line; 0 outside one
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
    /// Commands and spells are read by the code that makes them: a key (`command`, or a spell's
    /// `name`) names the registered class, which knows all the others.
    Record attackCommand;
    std::optional<Record> distAttackCommand;
    std::vector<Record> spells;
    std::vector<std::string> immunity;

    int coinsCount = 0;  ///< paid for killing it
    int lifeCount = 0;   ///< lives lost if it escapes
    Vec2 hartPoint, firePoint;
    float unitWidth = 0, unitHeight = 0;
    std::optional<int> leftOrRight;  ///< 1 or -1: it faces there for good
};

/// A category as data writes it.
UnitType readUnitType(const Record& name);

/// The `damageType` of a unit or status effect; PHYS without one.
DamageType readDamageType(const Record& owner);

/// How a unit, or the wearer of a card, walks to a point: "ActMoveTo", also without the key, or
/// "ActTpTo".
std::string readMoveCommand(const Record& owner);

class Roster {
public:
    explicit Roster(const std::string& dataFolder);

    bool has(int type) const { return units_.contains(type); }
    /// Throws if there is no such type.
    const UnitDefinition& getData(int type) const;
    const std::map<int, UnitDefinition>& all() const { return units_; }

    /// Skills that mark units, send them back or let them fall pass it over.
    bool isBoss(int type) const;
    /// Nothing beheads it, lifts it or removes it at once.
    bool isSpecial(int type) const;
    bool hasGreenBlood(UnitType category) const;
    /// A list of AI states by its name.
    std::vector<std::string> statesOf(std::string_view list) const;

    /// Heroes go after enemies by themselves.
    bool isAutoFight() const { return isAutoFight_; }

    // For the split tests.
    void switchAutoFightOn() { isAutoFight_ = true; }
    /// Lays `keys` over those of the unit `name` ("Man41").
    void rewrite(const std::string& name, const Record& keys);

private:
    /// What a unit is read from.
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
