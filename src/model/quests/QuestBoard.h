// What the player can do at the quest board: claim the keys for a finished quest, skip a quest, end
// a wait, and open the chest that the keys are for. The board's screen calls these functions.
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
/// True if there is another quest for this slot, and the present quest has been there long enough
/// to be skipped.
bool canSkip(const Game& game, int level);
/// True if the player can claim a finished quest. A quest that has replaced a skipped one doesn't
/// count until it can be skipped itself.
bool isAnyCalling(const Game& game);

/// Gives the player keys for a finished quest: as many as the quest's level. Does nothing if the
/// quest isn't finished.
void claimQuest(Game& game, int level);
/// Replaces the quest by the next one. The player can't skip that one for a while.
void skipQuest(Game& game, int level);
/// Ends the wait that follows a claimed quest, so that the next quest comes now.
void endQuestWait(Game& game, int level);

bool isChestPaid(const Game& game);
/// Takes the player's keys and grants the cards in the chest. Returns these cards. If the player
/// has too few keys, it does nothing and returns no cards.
std::vector<CardRecord> openKeyChest(Game& game);

}  // namespace ravel
