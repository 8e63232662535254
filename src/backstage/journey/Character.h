// The three who play the journey, and how each of them thinks. They may know whatever the game
// knows, but here is only what they want: `Player` does it, with one finger.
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

    // in battle
    int pause;          ///< seconds between two orders
    bool isThoughtful;  ///< where to build, what to raise

    // between battles
    int wantedStars;  ///< plays a battle again for them, while they seem within reach

    /// Defeats in a row, until he wins again, after which he uses all that the game offers: heroes
    /// and magic in battle, other towers, and what the map's signs lead to.
    int defeatsToLearn;

    /// Throws std::invalid_argument if there is none of that name.
    static const Character& find(const std::string& name);
};

/// The level at which a tower stands, whose card names the next one to buy.
int builtLevel(const Tower& tower);

/// A control of a tower's ring.
struct Purchase {
    Tower* tower;
    std::string control;
};
/// What he would buy now; nothing if he lacks the coins for it, or has no wish.
std::optional<Purchase> nextPurchase(const GameEngine& battle, const Character& who,
                                     Random& random);

/// The offer by which a hero joins for the gems that the player has; empty if there is none.
std::string offerForGems(const Game& game, const std::string& hero);

/// Those of the tower cards that a thoughtful player takes along.
std::vector<Card> wantedDeck(const Game& game, const BattlePlan& battle, std::vector<Card> cards,
                             std::size_t places);

}  // namespace ravel
