// The player's heroes: who is owned, who goes into battle, their levels and skills. The game owns
// this object, and it is part of the save; the CardManager keeps the equipment. All heroes can be
// asked about, but stars and skills are only given to owned ones.
#pragma once

#include <nlohmann/json_fwd.hpp>

#include "model/heroes/HeroDefinitions.h"

namespace ravel {

class LoadSave;

struct HeroRecord {
    std::string name;
    int level = 1;
    int exp = 0;                       ///< stars towards the next level
    std::vector<LearntSkill> casts{};  ///< in the order in which they were learnt

    friend bool operator==(const HeroRecord&, const HeroRecord&) = default;
};

class HeroDataManager {
public:
    HeroDataManager(LoadSave& saves, const HeroDefinitions& definitions);

    const HeroDefinitions& definitions;
    /// The heroes who go into battle, in the order of their slots. All of them are owned.
    std::vector<std::string> selectedHeros;
    static constexpr int MOST_SELECTED = 3;

    // ---- who is owned

    bool isMyHero(const std::string& name) const { return find(name) != nullptr; }
    /// Returns the owned heroes, in the order in which they joined.
    std::vector<std::string> getHeroNames() const;
    std::vector<std::string> getNotMyHeros() const;
    /// Returns the level at which the hero would join now: that of the best hero who has joined
    /// during the game. It is at least the first level of the new hero, and at most `newHeroLevel`.
    int getNewHeroLevel(const std::string& name) const;
    /// Remembers that level for the hero, or the given one; see `getOfferedLevel`.
    void rememberLevel(const std::string& name) { rememberLevel(name, getNewHeroLevel(name)); }
    void rememberLevel(const std::string& name, int level) { offeredLevels_[name] = level; }
    /// Returns the level at which `addHeroByName` adds the hero: the remembered one, within the
    /// same limits, or else his first.
    int getOfferedLevel(const std::string& name) const;
    /// False if the player owns the hero already.
    bool addHeroByName(const std::string& name);

    // ---- levels

    /// A hero who isn't owned has the level `getNewHeroLevel` and no skills.
    HeroRecord getHeroData(const std::string& name) const;
    int getHeroLevel(const std::string& name) const { return getHeroData(name).level; }
    /// Returns what the hero's levels add to his unit.
    Stats getHeroInfoData(const std::string& name) const;
    /// Adds stars, and raises the hero's level as often as they suffice.
    void giveHeroStars(const std::string& name, int count);
    /// Does the same with a copy of a hero's record, for screens that count the stars.
    void addStars(HeroRecord& hero, int count) const;
    /// Gives the stars to each selected hero, or to each owned one.
    void giveStarsToAllHeros(int count, bool allOwned);

    // ---- skills

    /// Returns 0 if the hero hasn't learnt the skill.
    int getHeroCastLevel(const std::string& name, const std::string& skill) const;
    /// Level 0 removes the skill. The caller checks whether the hero can afford it.
    void setHeroCastLevel(const std::string& name, const std::string& skill, int level);
    void resetHeroCasts(const std::string& name);
    /// Returns how often the hero's skills were reset since the program started.
    int resetCount(const std::string& name) const;
    /// Returns the skill points that the hero can spend: one for each level, minus those spent.
    int getHeroFreeSkills(const std::string& name) const;
    /// True if the hero has enough points for a skill, even if it needs a higher hero level.
    bool isCanGrade(const std::string& name) const;

private:
    const HeroRecord* find(const std::string& name) const;
    HeroRecord* find(const std::string& name);
    void write(nlohmann::json& record) const;
    void read(const nlohmann::json& record);
    void readHero(const nlohmann::json& stored);

    std::vector<HeroRecord> heroData_;
    /// Entries of the save for heroes that this version doesn't have. They are never shown.
    std::vector<std::shared_ptr<const nlohmann::json>> unknownHeroes_;
    std::map<std::string, int> offeredLevels_;
    std::map<std::string, int> resets_;
};

}  // namespace ravel
