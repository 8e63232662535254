// Who the heroes are, and what their levels and skills cost: read once from data/heroes (whose
// README explains the keys).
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
    std::string figure;               ///< the skin that this unit is drawn with
    std::string type;                 ///< "warrior" or "mage"
    std::vector<std::string> places;  ///< for equipment
    int level = 1;                    ///< the lowest at which he joins
    Stats perLevel;
    std::vector<std::string> heroCasts;  ///< his skills, each with its entry in `skillCosts`
    /// What he has learnt in a new game; none if he is not there from the start.
    std::optional<std::vector<LearntSkill>> startCasts;
};

struct SkillCost {
    int points = 1;              ///< for each level of the skill
    std::vector<int> heroLevel;  ///< needed for skill level 1, 2 ...
};

class HeroDefinitions {
public:
    HeroDefinitions(const std::string& dataFolder, const Roster& roster);

    /// In the order in which every list shows them.
    std::vector<std::string> HERO_NAMES;
    int MAX_HERO_LEVEL = 0;
    int ONE_STAR_GEMS_COST = 0;
    int RESET_SKILLS_GEMS = 0;
    int newHeroLevel = 0;  ///< nobody joins at a higher one
    std::vector<SkillCost> skillCosts;

    bool has(const std::string& name) const { return heroes_.contains(name); }
    /// Throws if there is no such hero.
    const HeroDataFile& getHeroDataFile(const std::string& name) const;
    /// Null if that is no hero's.
    const HeroDataFile* getHeroByUnit(int type) const;
    const HeroDataFile* getHeroBySkin(std::string_view figure) const;

    /// The stars that it takes to reach this level from the one below.
    int starsForLevel(int level) const;
    /// What the hero room tells about a skill at that level.
    std::vector<ShownValue> getSpellData(const std::string& skill, int level) const;

private:
    void readLevels(const Record& file);
    void readHeroes(const Record& file, const Roster& roster);

    std::map<std::string, HeroDataFile> heroes_;
    std::vector<int> starsCount_;
    std::map<std::string, Record> skills_;
};

}  // namespace ravel
