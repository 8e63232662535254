/*
 * Grants what the player has won, saves it, and returns what a screen needs to show it. The gems
 * among the cards can be counted separately for the ad that doubles them.
 */
#include "model/cards/Reward.h"

#include "model/Costs.h"
#include "model/Game.h"
#include "model/cards/CardManager.h"
#include "services/saves/LoadSave.h"

namespace ravel {

Reward payReward(Game& game, std::vector<CardRecord> cards, int heroStars) {
    const SaveScope oneSave(game.saves);
    if (!cards.empty()) game.cards.grantCards(cards);
    // The cards are moved away here, so they must be granted before this line.
    Reward reward{std::move(cards)};
    for (const std::string& name : game.heroes.selectedHeros) {
        const HeroRecord hero = game.heroes.getHeroData(name);
        const bool canRise = hero.level < game.heroDefinitions.MAX_HERO_LEVEL;
        if (heroStars == 0 || !canRise) continue;
        // `hero` is a copy made before the stars are given, so the screen can start from the old
        // state.
        reward.heroes.push_back({.before = hero, .stars = heroStars});
        game.heroes.giveHeroStars(name, heroStars);
    }
    game.saves.save();
    return reward;
}

int gemsToDouble(const Game& game, const std::vector<CardRecord>& cards) {
    int gems = 0;
    for (const CardRecord& card : cards) {
        const auto* thing = std::get_if<ThingCard>(&card);
        if (thing && thing->name == Currency::THING_GEM) gems += thing->count;
    }
    // The limit itself is still allowed: if it were 10, then 10 gems would return 10, but 11 would
    // return 0.
    return gems <= game.costs.MAX_ADS_BONUS ? gems : 0;
}

}  // namespace ravel
