// The player's heroes: who is owned, who goes into battle, their levels and skills. The game owns
// it, and it is part of the save. Their equipment lies with the cards. Any hero can be asked about,
// but changes to one who is not owned do nothing. Heroes that this version has not are kept in the
// save, and never shown.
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
    /// Owned heroes, in the order of their slots.
    std::vector<std::string> selectedHeros;
    static constexpr int MOST_SELECTED = 3;

    // ---- who is owned

    bool isMyHero(const std::string& name) const { return find(name) != nullptr; }
    /// In the order in which they joined.
    std::vector<std::string> getHeroNames() const;
    std::vector<std::string> getNotMyHeros() const;
    /// The level at which he would join now: that of the best hero who has joined during the game,
    /// but no lower than his own first and no higher than `newHeroLevel`.
    int getNewHeroLevel(const std::string& name) const;
    /// Keeps that level for him, or another one.
    void rememberLevel(const std::string& name) { rememberLevel(name, getNewHeroLevel(name)); }
    void rememberLevel(const std::string& name, int level) { offeredLevels_[name] = level; }
    /// The last one that was kept, in the same bounds, or his own first: `addHeroByName` takes it.
    int getOfferedLevel(const std::string& name) const;
    /// False if he is owned already.
    bool addHeroByName(const std::string& name);

    // ---- levels

    /// One who is not owned is at `getNewHeroLevel` and has learnt nothing.
    HeroRecord getHeroData(const std::string& name) const;
    int getHeroLevel(const std::string& name) const { return getHeroData(name).level; }
    /// What his levels add to his unit.
    Stats getHeroInfoData(const std::string& name) const;
    /// Raises as many levels as the stars pay for.
    void giveHeroStars(const std::string& name, int count);
    /// The same to a copy of his record, which a screen counts up.
    void addStars(HeroRecord& hero, int count) const;
    /// To the selected ones, or to all.
    void giveStarsToAllHeros(int count, bool allOwned);

    // ---- skills

    /// 0 if he has not learnt it.
    int getHeroCastLevel(const std::string& name, const std::string& skill) const;
    /// Level 0 makes him forget it. Whether he can afford it is the caller's to ask.
    void setHeroCastLevel(const std::string& name, const std::string& skill, int level);
    void resetHeroCasts(const std::string& name);
    /// How often that was done in this run.
    int resetCount(const std::string& name) const;
    /// Skill points: one for each of his levels, less what he has spent.
    int getHeroFreeSkills(const std::string& name) const;
    /// He has points to spend, though perhaps not yet the level that a skill asks for.
    bool isCanGrade(const std::string& name) const;

private:
    const HeroRecord* find(const std::string& name) const;
    HeroRecord* find(const std::string& name);
    void write(nlohmann::json& record) const;
    void read(const nlohmann::json& record);
    void readHero(const nlohmann::json& stored);

    std::vector<HeroRecord> heroData_;
    std::vector<std::shared_ptr<const nlohmann::json>> unknownHeroes_;
    std::map<std::string, int> offeredLevels_;
    std::map<std::string, int> resets_;
};

}  // namespace ravel
