// The player's heroes: which ones he owns, which of them go into battle, and their levels and
// skills. The game owns this object, and it is part of the save. The CardManager stores the heroes'
// equipment. The functions accept all heroes, but only owned heroes can get stars and skills.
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
    /// Returns the level at which the hero is offered now. This is the level of the best hero who
    /// has joined since the start of the game, but at least the new hero's own first level, and at
    /// most `newHeroLevel`.
    int getNewHeroLevel(const std::string& name) const;
    /// Remembers at which level this hero was offered to the player; `addHeroByName` then adds him
    /// at this level. Without a `level`, this is `getNewHeroLevel`.
    void rememberLevel(const std::string& name) { rememberLevel(name, getNewHeroLevel(name)); }
    void rememberLevel(const std::string& name, int level) { offeredLevels_[name] = level; }
    /// Returns the level at which `addHeroByName` adds the hero: the remembered one if there is
    /// one, or else his first level. The result is never below his first level or above
    /// `newHeroLevel`.
    int getOfferedLevel(const std::string& name) const;
    /// Gives the hero to the player. Returns false if the player owns him already.
    bool addHeroByName(const std::string& name);

    // ---- levels

    /// Returns the hero's record. If the player doesn't own him, the record has no skills, and its
    /// level is `getNewHeroLevel`.
    HeroRecord getHeroData(const std::string& name) const;
    int getHeroLevel(const std::string& name) const { return getHeroData(name).level; }
    /// Returns what the hero's levels add to his unit.
    Stats getHeroInfoData(const std::string& name) const;
    /// Adds stars, and raises the hero's level as often as they suffice.
    void giveHeroStars(const std::string& name, int count);
    /// Adds stars to a copy of a hero's record, for screens that show how the stars are counted.
    void addStars(HeroRecord& hero, int count) const;
    /// Gives the stars to each selected hero, or to each owned one.
    void giveStarsToAllHeros(int count, bool allOwned);

    // ---- skills

    /// Returns 0 if the hero hasn't learnt the skill.
    int getHeroCastLevel(const std::string& name, const std::string& skill) const;
    /// Sets the level of a skill; level 0 removes it. The caller must check whether the hero has
    /// enough points.
    void setHeroCastLevel(const std::string& name, const std::string& skill, int level);
    void resetHeroCasts(const std::string& name);
    /// Returns how often the hero's skills were reset since the program started.
    int resetCount(const std::string& name) const;
    /// Returns the skill points that the hero can spend: one for each level, minus those spent.
    int getHeroFreeSkills(const std::string& name) const;
    /// True if the hero has enough points to raise a skill, even if that skill needs a higher hero
    /// level.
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
