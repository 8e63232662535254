// What the player has won in a battle or a chest. It is granted and saved before a screen shows it,
// so the player can leave that screen at any time.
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

/// Grants the cards, and gives the stars to each selected hero who isn't at the highest level yet.
/// Everything is saved at once.
Reward payReward(Game& game, std::vector<CardRecord> cards, int heroStars = 0);

/// Returns how many gems the cards contain, for an ad that doubles them. Returns 0 if there are
/// more gems than an ad may double.
int gemsToDouble(const Game& game, const std::vector<CardRecord>& cards);

}  // namespace ravel
