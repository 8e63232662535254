// What the player does at the quest board: claims a finished quest for its keys, skips one, cuts a
// wait short, and opens the chest that the keys are for. The board only shows it.
#pragma once

#include <vector>

#include "model/cards/Card.h"

namespace ravel {

class Game;
class Quest;

enum class SlotState {
    Waiting,  ///< claimed; the next quest comes later
    Empty,    ///< claimed; there is no next quest
    Done,     ///< can be claimed
    Running,
};

SlotState stateOf(const Game& game, const Quest& quest);
/// Whether another quest waits for that slot, and this one has been there long enough.
bool canSkip(const Game& game, int level);
/// Whether a finished quest calls for the player. One that took the place of a skipped quest is
/// silent for as long as it can't be skipped itself.
bool isAnyCalling(const Game& game);

/// A slot pays as many keys as its level. Does nothing unless its quest is done.
void claimQuest(Game& game, int level);
/// The next quest takes its place and can't be skipped for a while.
void skipQuest(Game& game, int level);
/// The next quest comes now.
void endQuestWait(Game& game, int level);

bool isChestPaid(const Game& game);
/// Takes the keys and grants what is in it. Answers the prizes, to be shown; none without the keys.
std::vector<CardRecord> openKeyChest(Game& game);

}  // namespace ravel
