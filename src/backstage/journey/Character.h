// The three kinds of players that can play the journey, and how each decides. They may read all of
// the game's state. `Player` carries out their decisions with one finger.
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
    int secondsPerOrder;  ///< seconds from one action to the next
    bool isThoughtful;    ///< chooses where to build and what to raise, instead of buying at random

    // between battles
    /// Plays won battles again until they have this many stars, a few times at most.
    int wantedStars;

    /// After so many defeats in a row, the player uses all that the game offers until he wins:
    /// heroes and magic in battle, other towers, and the signs on the map.
    int defeatsToLearn;

    /// Throws std::invalid_argument if there is no character of that name.
    static const Character& find(const std::string& name);
};

/// The level that a tower has now; the level in its card is the next one to buy.
int builtLevel(const Tower& tower);

/// A tower, and the name of the control in its menu that buys something.
struct Purchase {
    Tower* tower;
    std::string control;
};
/// What the player would buy now; nothing if he wants nothing or lacks the coins.
std::optional<Purchase> choosePurchase(const GameEngine& battle, const Character& who,
                                       Random& random);

/// The name of an offer that sells the hero for gems that the player has; empty if there is none.
std::string offerForGems(const Game& game, const std::string& hero);

/// The tower cards that a thoughtful player takes into this battle, at most `places`.
std::vector<Card> wantedDeck(const Game& game, const BattlePlan& battle, std::vector<Card> cards,
                             std::size_t places);

}  // namespace ravel
