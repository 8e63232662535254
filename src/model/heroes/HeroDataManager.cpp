/*
 * Keeps the owned heroes in one list, which most functions here search by name. Loading empties
 * that list, fills it from the save, adds the missing starting heroes and only then restores the
 * selection, because each step asks who is already owned. A new game takes the same path with an
 * empty record. Levels rise through `addStars` and skills change through `setHeroCastLevel`. Free
 * skill points aren't stored: they are calculated from the level and the learnt skills whenever
 * someone asks.
 */
#include "model/heroes/HeroDataManager.h"

#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"

namespace ravel {

HeroDataManager::HeroDataManager(LoadSave& saves, const HeroDefinitions& definitions)
    : definitions(definitions) {
    // The callbacks hold `this`, so the object must stay at its address for as long as `saves` can
    // call them.
    saves.addSection({.write = [this](Json& record) { write(record); },
                      .read = [this](const Json& record) { read(record); },
                      .newGame = [this] { read({}); }});
}

// The pointer leads into `heroData_`. It is invalid as soon as a hero is added or a save is read,
// so don't keep it.
const HeroRecord* HeroDataManager::find(const std::string& name) const {
    const auto found = std::ranges::find(heroData_, name, &HeroRecord::name);
    return found == heroData_.end() ? nullptr : &*found;
}

HeroRecord* HeroDataManager::find(const std::string& name) {
    const auto found = std::ranges::find(heroData_, name, &HeroRecord::name);
    return found == heroData_.end() ? nullptr : &*found;
}

// ---- who is owned

std::vector<std::string> HeroDataManager::getHeroNames() const {
    std::vector<std::string> names;
    for (const HeroRecord& hero : heroData_) names.push_back(hero.name);
    return names;
}

std::vector<std::string> HeroDataManager::getNotMyHeros() const {
    // Starts from the definitions and not from the save, so the result keeps the order of
    // `HERO_NAMES`.
    std::vector<std::string> names = definitions.HERO_NAMES;
    std::erase_if(names, [this](const std::string& name) { return isMyHero(name); });
    return names;
}

int HeroDataManager::getNewHeroLevel(const std::string& name) const {
    int level = definitions.getHeroDataFile(name).level;
    for (const HeroRecord& hero : heroData_) {
        // Starting heroes don't count, however high they are. Example: the new hero's first level
        // is 3, a starting hero has 9, a hired one has 6, and `newHeroLevel` is 5. The level goes
        // from 3 to 6, and the limit below makes it 5.
        const bool isThereFromStart = definitions.getHeroDataFile(hero.name).startCasts.has_value();
        if (!isThereFromStart) level = std::max(level, hero.level);
    }
    return std::min(level, definitions.newHeroLevel);
}

int HeroDataManager::getOfferedLevel(const std::string& name) const {
    const int lowest = definitions.getHeroDataFile(name).level;
    const auto remembered = offeredLevels_.find(name);
    const int level = remembered == offeredLevels_.end() ? lowest : remembered->second;
    // `rememberLevel` stores any number, so the limits are applied here. With a first level of 3
    // and a `newHeroLevel` of 5, a remembered 8 becomes 5 and a remembered 1 becomes 3.
    return std::max(lowest, std::min(level, definitions.newHeroLevel));
}

bool HeroDataManager::addHeroByName(const std::string& name) {
    if (isMyHero(name)) return false;
    heroData_.push_back({name, getOfferedLevel(name)});
    return true;
}

// ---- levels

HeroRecord HeroDataManager::getHeroData(const std::string& name) const {
    const HeroRecord* hero = find(name);
    // For a hero who isn't owned, this record is a temporary one. It isn't added to the list, so
    // changes to it are lost.
    return hero ? *hero : HeroRecord{name, getNewHeroLevel(name)};
}

Stats HeroDataManager::getHeroInfoData(const std::string& name) const {
    Stats stats = definitions.getHeroDataFile(name).perLevel;
    const int level = getHeroLevel(name);
    // The first level counts, too: a hero with 2.5 damage per level gets 2.5 at level 1 and 10 at
    // level 4.
    for (const Stat stat : ALL_STATS) stats[stat] *= level;
    return stats;
}

void HeroDataManager::giveHeroStars(const std::string& name, int count) {
    if (HeroRecord* hero = find(name)) addStars(*hero, count);
}

void HeroDataManager::addStars(HeroRecord& hero, int count) const {
    hero.exp += count;
    // One gift can pay for several levels. Example: level 2 needs 10 stars and level 3 needs 20. A
    // hero at level 1 with 5 stars gets 30, which makes 35; 10 are taken for level 2 and 20 for
    // level 3, and 5 remain. At the highest level the loop stops, and further stars just add up in
    // `exp`.
    while (hero.level < definitions.MAX_HERO_LEVEL) {
        const int needed = definitions.starsForLevel(hero.level + 1);
        if (hero.exp < needed) break;
        hero.exp -= needed;
        ++hero.level;
    }
}

void HeroDataManager::giveStarsToAllHeros(int count, bool allOwned) {
    // Both cases yield a temporary list of names, so the loop doesn't depend on `selectedHeros`
    // itself.
    for (const std::string& name : allOwned ? getHeroNames() : selectedHeros) {
        giveHeroStars(name, count);
    }
}

// ---- skills

int HeroDataManager::getHeroCastLevel(const std::string& name, const std::string& skill) const {
    const HeroRecord* hero = find(name);
    if (!hero) return 0;
    const auto cast = std::ranges::find(hero->casts, skill, &LearntSkill::name);
    return cast == hero->casts.end() ? 0 : cast->level;
}

void HeroDataManager::setHeroCastLevel(const std::string& name, const std::string& skill,
                                       int level) {
    HeroRecord* hero = find(name);
    if (!hero) return;
    const std::vector<std::string>& skills = definitions.getHeroDataFile(name).heroCasts;
    const bool hasSkill = std::ranges::count(skills, skill) > 0;
    // A skill that isn't in the hero's own list is ignored, which also filters what `readHero`
    // takes from a save.
    if (!hasSkill) return;

    // A skill at level 0 is removed and not stored, so `casts` contains only learnt skills.
    if (level < 1) {
        std::erase_if(hero->casts, [&](const LearntSkill& cast) { return cast.name == skill; });
        return;
    }
    auto cast = std::ranges::find(hero->casts, skill, &LearntSkill::name);
    // Inserting at the end keeps the order of learning. The insertion can move the elements, so
    // `cast` must be replaced by the iterator that it returns.
    if (cast == hero->casts.end()) cast = hero->casts.insert(cast, {skill});
    cast->level = std::min(level, MAX_SKILL_LEVEL);
}

void HeroDataManager::resetHeroCasts(const std::string& name) {
    if (HeroRecord* hero = find(name)) hero->casts.clear();
    // Loading a save doesn't clear this count, unlike the offered levels.
    ++resets_[name];
}

int HeroDataManager::resetCount(const std::string& name) const {
    const auto found = resets_.find(name);
    return found == resets_.end() ? 0 : found->second;
}

int HeroDataManager::getHeroFreeSkills(const std::string& name) const {
    const std::vector<std::string>& skills = definitions.getHeroDataFile(name).heroCasts;
    int points = getHeroLevel(name);
    for (std::size_t i = 0; i < skills.size(); ++i) {
        // Skills and costs are matched by position; HeroDefinitions checks that both lists have
        // the same length. Example: a hero at level 10 has one skill at level 3 for 1 point each
        // and one at level 2 for 2 points each. He has 10 - 3 - 4 = 3 points left.
        points -= definitions.skillCosts[i].points * getHeroCastLevel(name, skills[i]);
    }
    return points;
}

bool HeroDataManager::isCanGrade(const std::string& name) const {
    const std::vector<std::string>& skills = definitions.getHeroDataFile(name).heroCasts;
    const int points = getHeroFreeSkills(name);
    for (std::size_t i = 0; i < skills.size(); ++i) {
        const bool isAffordable = points >= definitions.skillCosts[i].points;
        if (isAffordable && getHeroCastLevel(name, skills[i]) < MAX_SKILL_LEVEL) return true;
    }
    return false;
}

// ---- the save

void HeroDataManager::write(Json& record) const {
    record["selectedHeros"] = selectedHeros;
    Json& heroes = record["heroData"];
    // Without this, a player without heroes would get a null in the save in place of an empty
    // list.
    heroes = Json::array();
    for (const HeroRecord& hero : heroData_) {
        Json casts = Json::array();
        for (const LearntSkill& cast : hero.casts) {
            casts.push_back({{"name", cast.name}, {"level", cast.level}});
        }
        // Nothing uses energy and items, but they are part of the save's format.
        heroes.push_back({{"name", hero.name},
                          {"level", hero.level},
                          {"exp", hero.exp},
                          {"energy", 100},
                          {"casts", std::move(casts)},
                          {"items", Json::array()}});
    }
    // These entries go back as they were read, so loading and saving doesn't lose them. They move
    // behind the known heroes.
    for (const auto& unknown : unknownHeroes_) heroes.push_back(*unknown);
}

void HeroDataManager::read(const Json& record) {
    heroData_.clear();
    unknownHeroes_.clear();
    selectedHeros.clear();
    offeredLevels_.clear();
    for (const Json& stored : entries(record, "heroData")) readHero(stored);
    for (const std::string& name : definitions.HERO_NAMES) {
        const HeroDataFile& hero = definitions.getHeroDataFile(name);
        // In a new game this adds all starting heroes. With a save it adds just those that the
        // save lacks, and leaves the others with their saved progress.
        if (hero.startCasts && !isMyHero(name)) {
            heroData_.push_back({.name = name, .level = hero.level, .casts = *hero.startCasts});
        }
    }

    for (const std::string& name : textsAt(record, "selectedHeros")) {
        const bool isSelected = std::ranges::count(selectedHeros, name) > 0;
        const bool hasRoom = std::ssize(selectedHeros) < MOST_SELECTED;
        // Drops heroes who aren't owned, repeated names, and whatever exceeds `MOST_SELECTED`. If
        // five owned heroes are stored and the first two entries are the same, the first, third
        // and fourth entries remain.
        if (isMyHero(name) && !isSelected && hasRoom) selectedHeros.push_back(name);
    }
    // The player may have chosen to take no hero along.
    const bool isEmptyByChoice = isEmptyList(record, "selectedHeros");
    if (selectedHeros.empty() && !isEmptyByChoice && !heroData_.empty())
        selectedHeros = {heroData_.front().name};
}

void HeroDataManager::readHero(const Json& stored) {
    const auto name = valueOr<std::string>(stored, "name", "");
    if (!definitions.has(name)) {
        // An entry without a name is dropped, while one with an unknown name is kept whole for
        // `write`.
        if (!name.empty()) unknownHeroes_.push_back(std::make_shared<const Json>(stored));
        return;
    }
    // If a hero is stored twice, the first entry counts.
    if (isMyHero(name)) return;
    const int level = valueOr(stored, "level", 1);
    heroData_.push_back({.name = name,
                         .level = std::clamp(level, 1, definitions.MAX_HERO_LEVEL),
                         .exp = std::max(valueOr(stored, "exp", 0), 0)});
    // The hero must be in the list before this loop, since `setHeroCastLevel` looks him up there
    // and ignores heroes who aren't owned. An entry without a level counts as 0, so that skill
    // stays unlearnt.
    for (const Json& cast : entries(stored, "casts")) {
        setHeroCastLevel(name, valueOr<std::string>(cast, "name", ""), valueOr(cast, "level", 0));
    }
}

}  // namespace ravel
