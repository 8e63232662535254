// What each card is, read once from data/cards (whose README explains the keys). Card levels count
// from 1 to `maxLevel`.
#pragma once

#include <array>
#include <map>

#include "model/cards/Card.h"
#include "model/cards/Gains.h"
#include "model/cards/ShownValues.h"
#include "services/constants/UnitType.h"

namespace ravel {

/// Cards are of rarity 1, the most common, to this.
inline constexpr int RARITY_COUNT = 6;

/// What a card tells about one of its abilities.
struct ShownAbility {
    std::string name;  ///< of its texts and its icon
    std::vector<ShownValue> data;
};

/// The numbers of a fighter's skill, for 1, 2 and 3 stars.
using SkillHelp = std::array<std::vector<ShownValue>, 3>;

/// What cards of all kinds have.
class CardDefinition {
public:
    CardDefinition(std::string name, CardKind kind, const Record& record);

    std::string name;
    CardKind cardType;
    int rarity;
    int maxLevel;
    int gradeType;  ///< how fast the forge is: 1 normal, 2 fast, 3 slow
    /// Of a tower's fighters, or of those whom a grade card strengthens; else NONE.
    UnitType unitType = UnitType::NONE;

    /// What it gives to a unit; nothing unless it is a grade card or equipment.
    Gains getGains(int level) const;
    /// What it adds to a unit's numbers, of which `getInfoData` may tell more.
    std::vector<ShownValue> getSettings(int level) const;
    std::vector<ShownValue> getInfoData(int level) const;
    std::vector<ShownAbility> getMagicData(int level) const;

protected:
    /// Throws now what a window or a battle would stumble over later.
    void finishReading() const;

    Record record_;

private:
    Record numbersOfSpell(int spell) const;
};

/// A tower line.
struct DefenderDefinition : CardDefinition {
    DefenderDefinition(std::string name, const Record& record);

    std::vector<int> unitsArray;     ///< the fighter of each tower level
    std::vector<int> costArray;      ///< the price of each tower level
    std::vector<int> maxLevelArray;  ///< the highest tower level of each card level
    int manCount;
};

struct GradeDefinition : CardDefinition {
    GradeDefinition(std::string name, const Record& record);
};

/// A piece of equipment.
struct ItemDefinition : CardDefinition {
    ItemDefinition(std::string name, const Record& record);

    std::string place;
    std::optional<std::string> hero;  ///< the only one who may wear it
    /// The item part that it shows, by the skin of the figure.
    std::map<std::string, std::string> skins;

    /// None if it is not seen on that figure.
    std::optional<std::string> partFor(const std::string& skin) const;
};

struct MagicDefinition : CardDefinition {
    MagicDefinition(std::string name, const Record& record);

    bool isOneTap;  ///< else it is dragged to its place
    int maxCount;   ///< uses in a battle
    int coolDown;
    int gemsCount;  ///< the price of new uses

    /// The numbers of its cast: "damage", "count" ... and the "level" itself.
    Record numbers(int level) const { return record_.atLevel(level).with("level", level); }
};

class CardDefinitions {
public:
    explicit CardDefinitions(const std::string& dataFolder);
    CardDefinitions(const CardDefinitions&) = delete;
    CardDefinitions& operator=(const CardDefinitions&) = delete;

    /// Null if there is no such card. No two cards share a name, whatever their kinds.
    const CardDefinition* find(const std::string& name) const;
    const std::map<std::string, const CardDefinition*>& all() const { return all_; }

    // These throw if there is no such card of that kind.
    const CardDefinition& getCardData(const Card& card) const;
    const DefenderDefinition& defender(const std::string& name) const;
    const ItemDefinition& item(const std::string& name) const;
    const MagicDefinition& magic(const std::string& name) const;

    /// Of all cards in these slots together.
    Gains getGains(const std::map<std::string, Card>& slots) const;
    /// The seconds that the forge takes to merge two of these, which are below their `maxLevel`.
    int getGradeTime(const Card& card) const;
    /// What defender cards tell about a skill of their fighters.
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
