// What the player can do at the quest board: claim the keys for a finished quest, skip a quest, end
// a wait, and open the chest that the keys are for. The screen only shows it.
#pragma once

#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class Game;
class Quest;

enum class SlotState {
    Waiting,  ///< claimed; the next quest comes later
    Empty,    ///< claimed; there is no next quest
    Done,     ///< finished, and can be claimed
    Running,
};

SlotState stateOf(const Game& game, const Quest& quest);
/// True if there is another quest for the slot, and the current one has been there long enough.
bool canSkip(const Game& game, int level);
/// True if there is a finished quest to claim. A quest that has replaced a skipped one is ignored
/// until it could be skipped itself.
bool isAnyCalling(const Game& game);

/// Gives the player as many keys as the quest's level. Does nothing if the quest isn't finished.
void claimQuest(Game& game, int level);
/// Replaces the quest by the next one, which can't be skipped for a while.
void skipQuest(Game& game, int level);
/// Ends the wait after a claimed quest, so that the next quest comes now.
void endQuestWait(Game& game, int level);

bool isChestPaid(const Game& game);
/// Takes the keys and grants the cards in the chest. Returns these cards, or none if the player has
/// too few keys.
std::vector<CardRecord> openKeyChest(Game& game);

}  // namespace ravel
