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
    Seconds end = 0;  ///< when the rest ends, or the time in which the day must be won
};
/// Returns the state of the outpost by the game clock. It changes the record only if the clock was
/// set back and the wait has become too long.
OutpostPhase phaseOf(Game& game, const NodeData& outpost);
/// Returns the state of the outpost when the player comes to fight. If he hasn't won the day in
/// time, the run begins again at day 1.
OutpostPhase visitOutpost(Game& game, const NodeData& outpost);

struct OutpostDay {
    int day = 1;
    std::vector<PrizeSample> prizes;
};
/// Returns the prizes of the next day to be won, the four days after it and one special day later
/// on. Cards that are shown face up are stored, so they stay the same until they are won.
std::vector<OutpostDay> outpostDays(Game& game, const NodeData& outpost);

/// Returns the battle that comes next. Each start of a battle moves on to the following one.
const std::string& outpostField(const Game& game, const NodeData& outpost);
void prepareOutpost(Game& game, const NodeData& outpost);

/// Returns the price in gems for continuing from the best day; 0 if a run has already begun or
/// there is no better day.
int continuePrice(const Game& game, const NodeData& outpost);
void continueFromBestDay(Game& game, const NodeData& outpost);

inline constexpr std::size_t MOST_GUESTS = 2;
/// Adds a hero whom the player doesn't own to the battle that he prepares. This is the reward of an
/// ad.
void inviteGuest(Game& game, const std::string& hero);
/// Removes the heroes that ads have brought, when the player goes back or the first wave has come.
/// They help in one battle only.
void dismissGuests(Game& game);

SideWin winOutpost(Game& game, const NodeData& outpost);

}  // namespace ravel
