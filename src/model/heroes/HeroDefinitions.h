// Who the heroes are, and what their levels and skills cost. Read once from data/heroes (its README
// explains the keys).
#pragma once

#include <map>

#include "model/cards/Gains.h"
#include "model/cards/ShownValues.h"

namespace ravel {

class Roster;

inline constexpr int MAX_SKILL_LEVEL = 4;

struct LearntSkill {
    std::string name;
    int level = 1;

    friend bool operator==(const LearntSkill&, const LearntSkill&) = default;
};

struct HeroDataFile {
    std::string name;
    int skin = 0;                     ///< the type of his unit, not a picture: that is `figure`
    std::string figure;               ///< the skin of his unit
    std::string type;                 ///< "warrior" or "mage"
    std::vector<std::string> places;  ///< where he can wear equipment
    int level = 1;                    ///< the lowest level at which he joins
    Stats perLevel;
    std::vector<std::string> heroCasts;  ///< his skills, in the order of `skillCosts`
    /// The skills that he has in a new game. Empty if he isn't there from the start.
    std::optional<std::vector<LearntSkill>> startCasts;
};

struct SkillCost {
    int points = 1;              ///< for each level of the skill
    std::vector<int> heroLevel;  ///< the hero level needed for skill level 1, 2 ...
};

class HeroDefinitions {
public:
    HeroDefinitions(const std::string& dataFolder, const Roster& roster);

    /// All heroes, in the order in which lists show them.
    std::vector<std::string> HERO_NAMES;
    int MAX_HERO_LEVEL = 0;
    int ONE_STAR_GEMS_COST = 0;
    int RESET_SKILLS_GEMS = 0;
    int newHeroLevel = 0;  ///< the highest level at which a hero joins
    std::vector<SkillCost> skillCosts;

    bool has(const std::string& name) const { return heroes_.contains(name); }
    /// Throws if there is no such hero.
    const HeroDataFile& getHeroDataFile(const std::string& name) const;
    /// These return null if no hero has this unit or figure.
    const HeroDataFile* getHeroByUnit(int type) const;
    const HeroDataFile* getHeroBySkin(std::string_view figure) const;

    /// Returns the stars needed to reach this level from the one before.
    int starsForLevel(int level) const;
    /// Returns the values that the hero room shows for a skill at that level.
    std::vector<ShownValue> getSpellData(const std::string& skill, int level) const;

private:
    void readLevels(const Record& file);
    void readHeroes(const Record& file, const Roster& roster);

    std::map<std::string, HeroDataFile> heroes_;
    std::vector<int> starsCount_;
    std::map<std::string, Record> skills_;
};

}  // namespace ravel
