// What can be won, as data tells it, and the drawing of it. Every battle, chest and ladder pays in
// these. All names in them are sure to make a card.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class CardTypes;
class Game;
class Record;

/// Card names, of which one is drawn. If it can be several, it is shown face down.
using Prize = std::vector<std::string>;
/// All of them are granted.
using Prizes = std::vector<Prize>;

/// The player picks one of `count` that are drawn from `cards`.
struct PrizeChoice {
    std::vector<std::string> cards;
    int count = 1;
};

/// The chance of each rarity; together 1.
struct RarityShare {
    std::string rarity;
    double share = 0;
};
using Odds = std::vector<RarityShare>;

struct PrizeChest {
    std::string name;  ///< a text key
    std::string image;
    std::vector<Odds> cards;  ///< for each card in it
};
/// The list of a chest's cards in a data file.
std::vector<Odds> readChances(const Record& cards, const CardTypes& types);
/// By the number of wins in a row.
using Combo = std::map<int, PrizeChest>;

std::vector<CardRecord> drawPrizes(Game& game, const Prizes& prizes);
std::vector<CardRecord> drawChest(Game& game, const PrizeChest& chest);

/// What a window shows of a prize that is still to be won. Winning it draws anew.
struct PrizeSample {
    CardRecord card;
    bool isSecret = false;  ///< chance has a say, so it lies face down
};
std::vector<PrizeSample> samplePrizes(Game& game, const Prizes& prizes);

/// What a chest tells about itself before it is won.
struct ChestContents {
    /// Of a card that has several chances, if there is one; the most common rarity first.
    Odds chances;
    /// How many cards are sure to be of a rarity.
    std::vector<std::pair<std::string, int>> sure;
    /// All that the rarest card can be. Empty unless that is something to boast of.
    std::vector<std::string> bestCards;
};
ChestContents contentsOf(const Game& game, const PrizeChest& chest);

}  // namespace ravel
