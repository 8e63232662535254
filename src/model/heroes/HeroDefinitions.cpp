/*
 * Reads the heroes' levels, skills and starting equipment places from the data folder, and
 * compares the parts with each other while loading, so that lists which belong together by
 * position have matching lengths. The constructor must read the levels and skills before the
 * heroes, because the check of each hero uses both. Later calls only look things up: by name, by
 * unit type, by figure, or by level.
 */
#include "model/heroes/HeroDefinitions.h"

#include <algorithm>

#include "model/units/Roster.h"

namespace ravel {
namespace {

using Texts = std::vector<std::string>;

HeroDataFile readHero(const std::string& name, const Record& record, const Record& places,
                      const Roster& roster) {
    HeroDataFile hero;
    hero.name = name;
    hero.skin = record.get<int>("skin");
    hero.figure = roster.getData(hero.skin).skin;
    hero.type = record.get<std::string>("type");
    // The places depend on the type alone, so all heroes of one type can wear equipment in the
    // same places.
    hero.places = places.get<Texts>(hero.type);
    hero.level = record.get<int>("level");
    hero.perLevel[Stat::damage] = record.get<double>("damageUp");
    hero.perLevel[Stat::maxHp] = record.get<double>("hpUp");
    hero.perLevel[Stat::hpRegen] = record.get<double>("hpRegenUp");
    hero.heroCasts = record.get<Texts>("heroCasts");
    record.expectNoMoreKeys();
    return hero;
}

std::vector<LearntSkill> readLearnt(const Record& list, const HeroDataFile& hero) {
    std::vector<LearntSkill> casts;
    for (const Record& cast : list.items()) {
        casts.push_back({cast.get<std::string>("name"), cast.get<int>("level")});
        // HeroDataManager copies this list straight into the hero's record, without the check in
        // `setHeroCastLevel`. A wrong name must therefore be found here.
        if (std::ranges::count(hero.heroCasts, casts.back().name) == 0) {
            cast.fail("he has no such skill");
        }
        cast.expectNoMoreKeys();
    }
    return casts;
}

}  // namespace

HeroDefinitions::HeroDefinitions(const std::string& dataFolder, const Roster& roster) {
    readLevels(Record::load(dataFolder + "/heroes/levels.json"));
    // Only the key `getData` is read from these records; EffectDefinitions reads the others.
    // `expectNoMoreKeys` isn't called, since it would report those others as unknown.
    for (auto& [name, skill] :
         Record::load(dataFolder + "/heroes/skills.json")["spells"].members()) {
        skills_.emplace(name, std::move(skill));
    }
    // Must come last: `readHeroes` compares the number of skills with `skillCosts` and looks up
    // each skill in `skills_`.
    readHeroes(Record::load(dataFolder + "/heroes/heroes.json"), roster);
}

void HeroDefinitions::readLevels(const Record& file) {
    MAX_HERO_LEVEL = file.get<int>("MAX_HERO_LEVEL");
    ONE_STAR_GEMS_COST = file.get<int>("ONE_STAR_GEMS_COST");
    RESET_SKILLS_GEMS = file.get<int>("RESET_SKILLS_GEMS");
    newHeroLevel = file.get<int>("newHeroLevel");
    starsCount_ = file.get<std::vector<int>>("HERO_LEVEL_STARS_COUNT");
    // The list has an entry for level 1, too, so the stars for a level are at the index `level -
    // 1`.
    if (std::ssize(starsCount_) != MAX_HERO_LEVEL) file.fail("every level needs its stars");
    for (const Record& cost : file["skills"].items()) {
        skillCosts.push_back({.points = cost.get<int>("points"),
                              .heroLevel = cost.get<std::vector<int>>("heroLevel")});
        // `getGradeLevel` uses the skill's current level as an index into this list, so there must
        // be an entry for each step from 0 to `MAX_SKILL_LEVEL - 1`.
        if (skillCosts.back().heroLevel.size() != MAX_SKILL_LEVEL) {
            cost.fail("every skill level needs its hero level");
        }
        cost.expectNoMoreKeys();
    }
    file.expectNoMoreKeys();
}

void HeroDefinitions::readHeroes(const Record& file, const Roster& roster) {
    HERO_NAMES = file.get<Texts>("HERO_NAMES");
    const Record heroes = file["heroes"];
    const Record newGame = file["newGame"];
    for (const std::string& name : HERO_NAMES) {
        HeroDataFile& hero = heroes_[name];
        hero = readHero(name, heroes[name], file["places"], roster);
        // A hero's first skill has the first cost, and so on. HeroDataManager uses the same index
        // for both lists without checking it.
        if (hero.heroCasts.size() != skillCosts.size()) heroes[name].fail("wrong number of skills");
        // The values aren't needed yet. They are read now so that an error in them is found at the
        // start and not in the hero room.
        for (const std::string& skill : hero.heroCasts) getSpellData(skill, MAX_SKILL_LEVEL);
        // A hero who isn't listed under `newGame` keeps an empty optional and must be hired. A
        // hero with an empty list is there from the start, but without skills.
        if (const auto learnt = newGame.find(name)) hero.startCasts = readLearnt(*learnt, hero);
    }
    // Finds heroes who have an entry but are missing from `HERO_NAMES`.
    heroes.expectNoMoreKeys();
    newGame.expectNoMoreKeys();
    file.expectNoMoreKeys();
}

const HeroDataFile& HeroDefinitions::getHeroDataFile(const std::string& name) const {
    if (!has(name)) throw DataError("There is no hero " + name);
    return heroes_.at(name);
}

const HeroDataFile* HeroDefinitions::getHeroByUnit(int type) const {
    // The map is sorted by name, so if two heroes shared a unit type, the first name in the
    // alphabet would win.
    for (const auto& [name, hero] : heroes_) {
        if (hero.skin == type) return &hero;
    }
    return nullptr;
}

const HeroDataFile* HeroDefinitions::getHeroBySkin(std::string_view figure) const {
    for (const auto& [name, hero] : heroes_) {
        if (hero.figure == figure) return &hero;
    }
    return nullptr;
}

int HeroDefinitions::starsForLevel(int level) const {
    // Levels outside the list get the nearest entry. With 30 levels, 31 gives the stars of level
    // 30; this happens when someone asks for the next level of a hero at the top.
    return starsCount_[std::clamp(level, 1, MAX_HERO_LEVEL) - 1];
}

std::vector<ShownValue> HeroDefinitions::getSpellData(const std::string& skill, int level) const {
    if (!skills_.contains(skill)) throw DataError("There is no hero skill " + skill);
    const Record& numbers = skills_.at(skill);
    const std::optional<Record> shown = numbers.find("getData");
    // A skill without `getData` is valid and has no values to show.
    return shown ? readShownValues(*shown, numbers, level) : std::vector<ShownValue>{};
}

}  // namespace ravel
