// The outpost, which the player defends day after day. After each day it rests; then the next day
// must be won in time, or the run begins again at day 1. Gems let the player continue from his best
// day.
#pragma once

#include "model/cards/Prizes.h"
#include "model/map/SideBattles.h"

namespace ravel {

enum class OutpostState {
    FirstDay,  ///< waits for the player without a time limit
    Resting,
    Attacked,  ///< the day must be won now
};
struct OutpostPhase {
    OutpostState state = OutpostState::FirstDay;
    Seconds end = 0;  ///< when the player can fight again, or when the time to win the day is over
};
/// Returns the state of the outpost at this moment. This changes the record only if the clock was
/// set back, so that the player would have to wait too long.
OutpostPhase phaseOf(Game& game, const NodeData& outpost);
/// Returns the state of the outpost when the player comes to fight. If he hasn't won the day in
/// time, this starts the run again at day 1.
OutpostPhase visitOutpost(Game& game, const NodeData& outpost);

struct OutpostDay {
    int day = 1;
    std::vector<PrizeSample> prizes;
};
/// Returns the prizes of the next day that the player has to win, of the four days after it and of
/// one special day later on. Cards that are shown face up are stored, so they stay the same until
/// the player wins them.
std::vector<OutpostDay> updateOutpostDays(Game& game, const NodeData& outpost);

/// Returns the name of the battle that comes next. Each time a battle is started, the following one
/// becomes the next.
const std::string& outpostField(const Game& game, const NodeData& outpost);
void prepareOutpost(Game& game, const NodeData& outpost);

/// Returns the price in gems for continuing from the best day. Returns 0 if a run has already
/// begun, or if the player has no better day.
int continuePrice(const Game& game, const NodeData& outpost);
void continueFromBestDay(Game& game, const NodeData& outpost);

inline constexpr std::size_t MOST_GUESTS = 2;
/// Lets a hero whom the player doesn't own help in the battle that the player prepares. This is the
/// reward for an ad.
void inviteGuest(Game& game, const std::string& hero);
/// Removes all lent heroes from the planned battle, because an ad lends a hero for one battle only.
/// To be called when the player goes back, or when the first wave has come.
void dismissGuests(Game& game);

SideWin winOutpost(Game& game, const NodeData& outpost);

}  // namespace ravel
