// The rules by which the player chooses his tower cards before a battle.
#pragma once

#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class Game;
struct LevelRules;

/// Returns how many places of the deck are open. The player opens them by winning stars.
int openDeckPlaces(const Game& game);
bool isCardLocked(const Game& game, const LevelRules& rules, const Card& card);

/// Adapts the deck of the last battle to the next one. Removes cards that the level forbids, cards
/// that the player no longer has, and cards for which there is no open place. If a card was merged
/// meanwhile, the card of the next level replaces it.
void fitDeck(Game& game, const LevelRules& rules);

/// Returns the player's best card of each tower, except for cards in the deck. Cards that the level
/// forbids come last.
std::vector<Card> cardsBesideDeck(const Game& game, const LevelRules& rules);

}  // namespace ravel
