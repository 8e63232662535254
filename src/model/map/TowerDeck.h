// Which tower cards may come along into a battle: the rules of the screen on which the player
// chooses them.
#pragma once

#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class Game;
struct LevelRules;

/// How many places of the deck the player's stars have opened so far.
int openDeckPlaces(const Game& game);
bool isCardLocked(const Game& game, const LevelRules& rules, const Card& card);

/// Fits the deck of the last battle to what the next one allows: without cards that the level
/// refuses, that are gone or that have no place. One that was merged since is followed to its next
/// level.
void fitDeck(Game& game, const LevelRules& rules);

/// The cards that could still be taken, each at its highest level; those that the level refuses
/// stand at the end.
std::vector<Card> cardsBesideDeck(const Game& game, const LevelRules& rules);

}  // namespace ravel
