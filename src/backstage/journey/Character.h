// The three kinds of automatic players, and how each of them decides. Their decisions may use
// everything that the game knows. `Player` carries them out by touches.
#pragma once

#include <optional>
#include <vector>

#include "engine/Random.h"
#include "model/cards/Card.h"

namespace ravel {

class Game;
class GameEngine;
class Tower;
struct BattlePlan;

struct Character {
    std::string name;

    int secondsPerOrder;  ///< seconds from one action in a battle to the next
    bool isThoughtful;    ///< chooses where to build and what to raise, instead of buying at random

    /// The player repeats won battles until they have this many stars, a few times at most.
    int wantedStars;

    /// After this many defeats in a row, the player uses everything that can help him until he
    /// wins: heroes and magic in battle, other towers, and the signs on the map.
    int defeatsToLearn;

    /// Throws std::invalid_argument if there is no character of that name.
    static const Character& find(const std::string& name);
};

/// The level that the tower has now. The level in its card is the next one to buy.
int builtLevel(const Tower& tower);

/// A purchase at a tower. `control` is the name of the button in the tower's menu.
struct Purchase {
    Tower* tower;
    std::string control;
};
/// What the player would buy now; nothing if he wants nothing or lacks the coins.
std::optional<Purchase> choosePurchase(const GameEngine& battle, const Character& who,
                                       Random& random);

/// The name of an offer for this hero that the player can pay for with his gems; empty if there is
/// none.
std::string offerForGems(const Game& game, const std::string& hero);

/// The tower cards that a thoughtful player takes into this battle, at most `places` of them.
std::vector<Card> wantedDeck(const Game& game, const BattlePlan& battle, std::vector<Card> cards,
                             std::size_t places);

}  // namespace ravel
