// A forge on the map, which merges two equal cards into one of the next level. This takes time,
// even while the game is closed; gems or ads shorten the wait.
#pragma once

#include <vector>

#include "model/cards/Card.h"
#include "services/state/Calendar.h"

namespace ravel {

class Game;
struct NodeRecord;

enum class ForgeState { Idle, Working, Ready };
/// Returns the state of the forge. It is `Ready` as soon as the wait is over.
ForgeState stateOf(const Game& game, NodeRecord& forge);

bool canForge(const Game& game, const Card& one, const Card& other);
/// Returns two copies of each card that the player has at least twice, including cards in use.
/// Cards that have reached their highest level come last.
std::vector<Card> forgeableCards(const Game& game);
/// True if the player has two equal cards that can be merged, and at least one of them isn't in
/// use.
bool isPairWaiting(const Game& game);

/// True if the player would have no card of this tower left while the forge works.
bool isLastPair(const Game& game, const Card& card);
/// True if the forge would have to take a card that is in use: equipment of a hero, or a card
/// prepared for battle.
bool isPairUsed(const Game& game, const Card& card);

/// Puts both cards into the forge. Does nothing if they can't be merged or the forge isn't idle.
void startForging(Game& game, NodeRecord& forge, const Card& one, const Card& other);

/// Returns the price in gems for the rest of the wait.
int skipPrice(const Game& game, const NodeRecord& forge);
void finishForging(Game& game, NodeRecord& forge);

/// Returns by how many minutes an ad would shorten the wait now.
int minutesByFilm(const Game& game, const NodeRecord& forge);
/// Returns the time until another ad can shorten the wait.
Seconds filmPause(Game& game, const NodeRecord& forge);
void shortenByFilm(Game& game, NodeRecord& forge, int minutes);

/// Moves the finished card into the collection and returns it. Returns nothing if there is none.
std::optional<Card> collectCard(Game& game, NodeRecord& forge);

}  // namespace ravel
