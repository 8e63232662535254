// A forge of the map: it makes one card of the next level out of two equal ones, and takes its time
// over it, whether the game runs or not. Gems or films shorten the wait.
#pragma once

#include <vector>

#include "model/cards/Card.h"
#include "services/state/Calendar.h"

namespace ravel {

class Game;
struct NodeRecord;

enum class ForgeState { Idle, Working, Ready };
/// A wait that has run out counts as ready.
ForgeState stateOf(const Game& game, NodeRecord& forge);

bool canForge(const Game& game, const Card& one, const Card& other);
/// Two of each card that the player has twice, worn ones too; those that can rise no further come
/// last.
std::vector<Card> forgeableCards(const Game& game);
/// Whether two cards match, of which at least one lies unused.
bool isPairWaiting(const Game& game);

/// Whether the player would be without that tower while the two are in the forge.
bool isLastPair(const Game& game, const Card& card);
/// Whether not both lie unused: the forge would also take what a hero wears, or what lies ready for
/// the battle.
bool isPairUsed(const Game& game, const Card& card);

/// Takes both cards. Does nothing unless they match and the forge is idle.
void startForging(Game& game, NodeRecord& forge, const Card& one, const Card& other);

/// Gems for the whole wait that is left.
int skipPrice(const Game& game, const NodeRecord& forge);
void finishForging(Game& game, NodeRecord& forge);

/// How many minutes a film that is offered now takes off.
int minutesByFilm(const Game& game, const NodeRecord& forge);
/// Until the next film counts.
Seconds filmPause(Game& game, const NodeRecord& forge);
void shortenByFilm(Game& game, NodeRecord& forge, int minutes);

/// Puts the finished card into the collection; none unless there is one.
std::optional<Card> collectCard(Game& game, NodeRecord& forge);

}  // namespace ravel
