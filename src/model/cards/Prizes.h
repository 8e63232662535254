// The prizes of battles, chests and ladders as the data defines them, and the functions that draw
// cards for them. Every card that a prize names is in the catalogue (CardTypes.h).
#pragma once

#include <map>
#include <string>
#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class CardTypes;
class Game;
class Record;

/// Names of cards, one of which is drawn. If the player can use several of them, the prize is shown
/// face down.
using Prize = std::vector<std::string>;
/// One card of each prize is granted.
using Prizes = std::vector<Prize>;

/// `count` cards are drawn from `cards`, and the player chooses one of them.
struct PrizeChoice {
    std::vector<std::string> cards;
    int count = 1;
};

/// The probability that a card has this rarity. The probabilities of all rarities add up to 1.
struct RarityShare {
    std::string rarity;
    double share = 0;
};
using Odds = std::vector<RarityShare>;

struct PrizeChest {
    std::string name;  ///< the key of its text
    std::string image;
    std::vector<Odds> cards;  ///< the probabilities for each card in the chest
};
/// Reads the probabilities for each card in a chest from a data file.
std::vector<Odds> readChances(const Record& cards, const CardTypes& types);
/// The chests for wins in a row, by the number of wins.
using Combo = std::map<int, PrizeChest>;

std::vector<CardRecord> drawPrizes(Game& game, const Prizes& prizes);
std::vector<CardRecord> drawChest(Game& game, const PrizeChest& chest);

/// A card that a window shows as an example of a prize. Another one may be drawn when the prize is
/// won.
struct PrizeSample {
    CardRecord card;
    bool isSecret = false;  ///< other cards are possible, so it is shown face down
};
std::vector<PrizeSample> samplePrizes(Game& game, const Prizes& prizes);

/// What a window tells about a chest before it is won.
struct ChestContents {
    /// The probabilities for the first card that can have several rarities, or else for the first
    /// card. The most common rarity comes first.
    Odds chances;
    /// For the name of a rarity: how many cards in the chest certainly have it.
    std::vector<std::pair<std::string, int>> sure;
    /// The cards of the highest rarity that the chest can contain, without those of no use. Empty
    /// if this is one of the three most common rarities.
    std::vector<std::string> bestCards;
};
ChestContents contentsOf(const Game& game, const PrizeChest& chest);

}  // namespace ravel
