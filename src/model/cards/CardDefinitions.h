// The definitions of all cards, read once from data/cards (its README explains the keys). Card
// levels count from 1 to `maxLevel`.
#pragma once

#include <array>
#include <map>

#include "model/cards/Card.h"
#include "model/cards/Gains.h"
#include "model/cards/ShownValues.h"
#include "services/constants/UnitType.h"

namespace ravel {

/// The highest rarity. Rarities are counted from 1, which is the most common.
inline constexpr int RARITY_COUNT = 6;

/// What a window shows about one of a card's abilities.
struct ShownAbility {
    std::string name;  ///< also the key of its texts and its icon
    std::vector<ShownValue> data;
};

/// The shown values of a fighter's skill, for 1, 2 and 3 stars.
using SkillHelp = std::array<std::vector<ShownValue>, 3>;

/// What all kinds of cards have in common.
class CardDefinition {
public:
    CardDefinition(std::string name, CardKind kind, const Record& record);

    std::string name;
    CardKind cardType;
    int rarity;
    int maxLevel;
    int gradeType;  ///< how fast a forge merges it: 1 normal, 2 fast, 3 slow
    /// For a tower: the category of its fighters. For a training card: the category of units that
    /// it strengthens. NONE for other cards.
    UnitType unitType = UnitType::NONE;

    /// Returns what the card gives to a unit: stats, skills and so on. Only training cards and
    /// equipment give anything.
    Gains getGains(int level) const;
    /// Returns the numbers that the card adds to a unit's stats.
    std::vector<ShownValue> getSettings(int level) const;
    /// Returns the numbers that the card's window shows.
    std::vector<ShownValue> getInfoData(int level) const;
    /// Returns the abilities that the card's window shows.
    std::vector<ShownAbility> getMagicData(int level) const;

protected:
    /// Reads all values once, so that an error in them is found at the start and not in a window or
    /// battle.
    void finishReading() const;

    Record record_;

private:
    Record numbersOfSpell(int spell) const;
};

/// A tower with all its levels.
struct DefenderDefinition : CardDefinition {
    DefenderDefinition(std::string name, const Record& record);

    std::vector<int> unitsArray;     ///< the type of the fighters at each tower level
    std::vector<int> costArray;      ///< the price of each tower level
    std::vector<int> maxLevelArray;  ///< the highest tower level of each card level
    int manCount;
};

struct GradeDefinition : CardDefinition {
    GradeDefinition(std::string name, const Record& record);
};

/// A piece of equipment for heroes.
struct ItemDefinition : CardDefinition {
    ItemDefinition(std::string name, const Record& record);

    std::string place;
    std::optional<std::string> hero;  ///< the only hero who can wear it; empty if there are several
    /// For some figures, by the name of the skin: the item part that shows the equipment on it.
    /// `ItemsManager` has the pictures of item parts.
    std::map<std::string, std::string> skins;

    /// Returns the item part for a figure with this skin, or nothing if the item isn't visible on
    /// it.
    std::optional<std::string> partFor(const std::string& skin) const;
};

struct MagicDefinition : CardDefinition {
    MagicDefinition(std::string name, const Record& record);

    bool isOneTap;  ///< if false, the player drags it to its target
    int maxCount;   ///< how often it can be used in a battle
    int coolDown;
    int gemsCount;  ///< the price of more uses

    /// Returns the numbers of the card's spell at that level, such as "damage" and "count". The key
    /// "level" contains the level itself.
    Record numbers(int level) const { return record_.atLevel(level).with("level", level); }
};

class CardDefinitions {
public:
    explicit CardDefinitions(const std::string& dataFolder);
    CardDefinitions(const CardDefinitions&) = delete;
    CardDefinitions& operator=(const CardDefinitions&) = delete;

    /// Returns null if there is no such card. Names are unique among cards of all kinds.
    const CardDefinition* find(const std::string& name) const;
    const std::map<std::string, const CardDefinition*>& all() const { return all_; }

    // These functions throw if there is no such card of that kind.
    const CardDefinition& getCardData(const Card& card) const;
    const DefenderDefinition& defender(const std::string& name) const;
    const ItemDefinition& item(const std::string& name) const;
    const MagicDefinition& magic(const std::string& name) const;

    /// Returns what all cards in these slots together give to a unit.
    Gains getGains(const std::map<std::string, Card>& slots) const;
    /// Returns how many seconds the forge needs to merge two such cards. Their level must be below
    /// `maxLevel`.
    int getGradeTime(const Card& card) const;
    /// Returns the values that a tower card shows about a skill of the tower's fighters.
    const SkillHelp& getHelpData(const std::string& skill) const;

private:
    template <class Definition>
    void readKind(const std::string& path, std::map<std::string, Definition>& cards);
    void readForge(const Record& file);
    void readSkills(const Record& file);

    std::map<std::string, DefenderDefinition> defenders_;
    std::map<std::string, GradeDefinition> grades_;
    std::map<std::string, ItemDefinition> items_;
    std::map<std::string, MagicDefinition> magic_;
    std::map<std::string, const CardDefinition*> all_;
    std::vector<std::vector<std::vector<int>>> gradeTimes_;  // by grade type, rarity and level
    std::map<std::string, SkillHelp> skillHelp_;
    SkillHelp commonSkillHelp_;
};

}  // namespace ravel
