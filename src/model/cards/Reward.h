// What a battle, a chest or a quest has paid. It is in the collection and in the save by the time
// that anybody sees it, so a screen only replays it, and may be left at any moment.
#pragma once

#include "model/cards/Prizes.h"
#include "model/heroes/HeroDataManager.h"

namespace ravel {

class Game;

struct HeroGain {
    HeroRecord before;
    int stars = 0;
};

struct Reward {
    std::vector<CardRecord> cards;
    std::vector<HeroGain> heroes{};
};

/// Grants the cards, and the stars to every hero who goes into battle and can still rise, in one
/// save.
Reward payReward(Game& game, std::vector<CardRecord> cards, int heroStars = 0);

/// For an ad that doubles the gems among the cards. 0: there are none, or too many for that.
int gemsToDouble(const Game& game, const std::vector<CardRecord>& cards);

}  // namespace ravel
