/*
 * Prepares single battles by changing the game it gets in place. Within `prepare`, the heroes are
 * settled first, then the battle is planned, and the deck comes last, because the plan's rules
 * decide which cards are locked. The deck is chosen from the cards owned at that moment, so
 * `enrich` only has an effect on it if it runs earlier.
 */
#include "backstage/journey/SingleBattles.h"

#include "backstage/journey/Character.h"
#include "model/Game.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/heroes/HeroDataManager.h"
#include "model/heroes/HeroTraining.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "model/map/TowerDeck.h"

namespace ravel {
namespace {

void raiseToBest(Game& game, const std::string& hero) {
    // With heroes at levels 3 and 7, the target is 7. With no heroes at all, it stays 1.
    int bestLevel = 1;
    for (const std::string& other : game.heroes.getHeroNames())
        bestLevel = std::max(bestLevel, game.heroes.getHeroLevel(other));
    game.heroes.addHeroByName(hero);
    while (game.heroes.getHeroLevel(hero) < bestLevel) raiseLevel(game, hero);
    // `worn` has to refer to the live slots: the loop ends because each cleared slot vanishes from
    // it.
    const Slots& worn = game.cards.getHeroCardsByName(hero);
    while (!worn.empty()) game.cards.clearHeroSlot(hero, worn.begin()->first);
    const auto& skills = game.heroDefinitions.getHeroDataFile(hero).heroCasts;
    const auto findTrainable = [&] {
        return std::ranges::find_if(
            skills, [&](const std::string& skill) { return isCanGradeMagic(game, hero, skill); });
    };
    // The search starts again from the first skill after each training, so a skill with several
    // grades is trained until no grade is left that the hero can get.
    for (auto skill = findTrainable(); skill != skills.end(); skill = findTrainable())
        trainSkill(game, hero, *skill);
}

}  // namespace

std::vector<std::string> SingleBattles::allModes(const Game& game) {
    std::vector<std::string> battles;
    for (const NodeRecord* place : game.levels.getLevelsByLevelType(NodeKind::level)) {
        // Progress 0 means that the level hasn't been won, so its modes don't count.
        if (place->progress == 0) continue;
        for (const auto& mode : game.levels.getLevelDataFile(place->name).as<node::Level>().mods)
            battles.push_back(mode.name);
    }
    return battles;
}

void SingleBattles::enrich(Game& game) {
    std::vector<CardRecord> treasure;
    for (Card card : game.cardTypes.getAllCards()) {
        card.level = game.cardDefinitions.getCardData(card).maxLevel;
        treasure.insert(treasure.end(), HeroDataManager::MOST_SELECTED, card);
    }
    game.cards.grantCards(treasure);
}

BattlePlan SingleBattles::prepare(Game& game, const std::string& battle) const {
    if (heroes) {
        for (const std::string& hero : *heroes) raiseToBest(game, hero);
        game.heroes.selectedHeros = *heroes;
    }
    const NodeData* place = game.levels.definitions.find(battle);
    // Only a place of the kind `level` is planned from the map. Any other name is looked up among
    // the level definitions.
    BattlePlan plan = place && place->type == NodeKind::level
                          ? planLevel(game, battle)
                          : withFreshSeed(game, game.levelDefinitions.planOf(battle));
    std::vector<Card> cards = game.cards.getCardsByType(CardKind::Defender);
    std::erase_if(cards, [&](const Card& card) {
        const bool isLineAllowed = lines.empty() || std::ranges::count(lines, card.name) > 0;
        return isCardLocked(game, plan.rules, card) || !isLineAllowed;
    });
    plan.deck = wantedDeck(game, plan, cards, openDeckPlaces(game));
    return plan;
}

}  // namespace ravel
