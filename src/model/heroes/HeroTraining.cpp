/*
 * Combines the rules for levels and skills with the player's heroes: it tells what is possible and
 * what it costs, and carries it out. Raising a level, training and resetting check their condition
 * again and do nothing if it fails, then change `game.heroes` and report the result to the
 * analytics. Hiring has no such check. Prices are only calculated here and not taken.
 */
#include "model/heroes/HeroTraining.h"

#include "model/Game.h"
#include "model/heroes/Equipment.h"
#include "model/heroes/HeroDataManager.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"

namespace ravel {
namespace {

// A hero with 12 stars whose next level needs 20 lacks 8. At the highest level the result means
// nothing, since `starsForLevel` then repeats the last entry; ask `canRaiseLevel` first.
int missingStars(const Game& game, const HeroRecord& hero) {
    return std::max(game.heroDefinitions.starsForLevel(hero.level + 1) - hero.exp, 0);
}

/// Returns the skill's number in the hero's list, counted from 1.
int numberOf(const Game& game, const std::string& hero, const std::string& skill) {
    const std::vector<std::string>& skills = game.heroDefinitions.getHeroDataFile(hero).heroCasts;
    // For a skill that the hero doesn't have, this is one more than the length of his list.
    // `costOf` then throws, because `at` finds no cost with that index.
    return static_cast<int>(std::ranges::find(skills, skill) - skills.begin()) + 1;
}

const SkillCost& costOf(const Game& game, const std::string& hero, const std::string& skill) {
    const int number = numberOf(game, hero, skill);
    return game.heroDefinitions.skillCosts.at(number - 1);
}

}  // namespace

void hireHero(Game& game, const std::string& hero, const std::string& offer) {
    const SaveScope oneSave(game.saves);
    // The hero must join before `giveSet`, which dresses only an owned hero. If he is owned
    // already, this call changes nothing, but the set is still given.
    game.heroes.addHeroByName(hero);
    giveSet(game, hero, offer);
    game.observer.dispatchEvent(BUY_HERO, hero);
    game.analytics.send(DataSender::HERO_BUY, {{"hero", hero}, {"set", offer}});
}

bool canRaiseLevel(const Game& game, const std::string& hero) {
    return game.heroes.isMyHero(hero) &&
           game.heroes.getHeroLevel(hero) < game.heroDefinitions.MAX_HERO_LEVEL;
}

int getGemsByHeroLevel(const Game& game, const std::string& hero) {
    // With 8 missing stars and a price of 3 gems for a star, the next level costs 24 gems.
    return missingStars(game, game.heroes.getHeroData(hero)) *
           game.heroDefinitions.ONE_STAR_GEMS_COST;
}

void raiseLevel(Game& game, const std::string& hero) {
    if (!canRaiseLevel(game, hero)) return;
    // Gives exactly what is missing. A hero with 12 of 20 stars gets 8, rises one level and starts
    // there with 0 stars.
    game.heroes.giveHeroStars(hero, missingStars(game, game.heroes.getHeroData(hero)));
    // The level is read after the change, so the report contains the new one.
    game.analytics.send(DataSender::HERO_LEVEL_BUY_DONE,
                        {{"hero", hero}, {"level", game.heroes.getHeroLevel(hero)}});
}

int getGradeLevel(const Game& game, const std::string& hero, const std::string& skill) {
    const int skillLevel = game.heroes.getHeroCastLevel(hero, skill);
    if (skillLevel >= MAX_SKILL_LEVEL) return 0;
    // The list starts with the requirement for skill level 1, so the current level is the index of
    // the next one: a skill at level 2 reads index 2, the requirement for level 3. The return
    // above keeps the index within the list.
    const int needed = costOf(game, hero, skill).heroLevel.at(skillLevel);
    return game.heroes.getHeroLevel(hero) < needed ? needed : 0;
}

int getSkillCost(const Game& game, const std::string& hero, const std::string& skill) {
    return costOf(game, hero, skill).points;
}

bool isCanGradeMagic(const Game& game, const std::string& hero, const std::string& skill) {
    // Ownership needs its own check, because a hero who isn't owned also has a level, and with it
    // free points.
    return game.heroes.isMyHero(hero) &&
           game.heroes.getHeroCastLevel(hero, skill) < MAX_SKILL_LEVEL &&
           game.heroes.getHeroFreeSkills(hero) >= getSkillCost(game, hero, skill) &&
           getGradeLevel(game, hero, skill) == 0;
}

void trainSkill(Game& game, const std::string& hero, const std::string& skill) {
    if (!isCanGradeMagic(game, hero, skill)) return;
    // `setHeroCastLevel` doesn't check the points, so the condition above is what prevents
    // overspending.
    const int level = game.heroes.getHeroCastLevel(hero, skill) + 1;
    game.heroes.setHeroCastLevel(hero, skill, level);
    game.analytics.send(DataSender::HERO_SKILL_UP, {{"skill", skill},
                                                    {"index", numberOf(game, hero, skill)},
                                                    {"hero", hero},
                                                    {"value", level}});
}

bool canResetSkills(const Game& game, const std::string& hero) {
    // Without learnt skills, the free points equal the level. A hero at level 10 with 7 free
    // points has spent 3, so there is something to reset.
    return game.heroes.isMyHero(hero) &&
           game.heroes.getHeroFreeSkills(hero) < game.heroes.getHeroLevel(hero);
}

void resetSkills(Game& game, const std::string& hero) {
    if (!canResetSkills(game, hero)) return;
    game.heroes.resetHeroCasts(hero);
    game.analytics.send(DataSender::HERO_SKILL_RESET, {{"hero", hero}});
}

}  // namespace ravel
