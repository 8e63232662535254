// The rules by which the player chooses his tower cards before a battle.
#pragma once

#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class Game;
struct LevelRules;

/// Returns how many places of the deck the player has opened with his stars.
int openDeckPlaces(const Game& game);
bool isCardLocked(const Game& game, const LevelRules& rules, const Card& card);

/// Adapts the last battle's deck to the next battle. Removes cards that the level forbids, that the
/// player no longer has or that have no place. If a card was merged since then, the card of the
/// next level takes its place.
void fitDeck(Game& game, const LevelRules& rules);

/// Returns the player's best card of each tower, except those in the deck. Cards that the level
/// forbids come last.
std::vector<Card> cardsBesideDeck(const Game& game, const LevelRules& rules);

}  // namespace ravel
