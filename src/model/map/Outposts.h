// The outpost, held day after day. After each day it rests; then the next one must be won within a
// day and a night, or the run begins anew at day 1, and gems lead back to the best day.
#pragma once

#include "model/cards/Prizes.h"
#include "model/map/SideBattles.h"

namespace ravel {

enum class OutpostState {
    FirstDay,  ///< it waits for the player, however long
    Resting,
    Attacked,  ///< the day must be won now
};
struct OutpostPhase {
    OutpostState state = OutpostState::FirstDay;
    Seconds end = 0;  ///< of the rest, or of the time in which the day must be won
};
/// How the outpost stands by the game clock. Changes nothing but a wait that has become too long
/// because the clock was set back.
OutpostPhase phaseOf(Game& game, const NodeData& outpost);
/// How the outpost stands for a player who comes to fight: a run that was not defended in time is
/// over, and begins anew at day 1.
OutpostPhase visitOutpost(Game& game, const NodeData& outpost);

struct OutpostDay {
    int day = 1;
    std::vector<PrizeSample> prizes;
};
/// What the day to be won next, the four after it and one big day further on pay. Cards that lie
/// face up stay the same until they are won.
std::vector<OutpostDay> outpostDays(Game& game, const NodeData& outpost);

/// The battle whose turn it is. Every start moves on to the next one.
const std::string& outpostField(const Game& game, const NodeData& outpost);
void prepareOutpost(Game& game, const NodeData& outpost);

/// Gems for going on from the best day; 0 if the player is there already.
int continuePrice(const Game& game, const NodeData& outpost);
void continueFromBestDay(Game& game, const NodeData& outpost);

inline constexpr std::size_t MOST_GUESTS = 2;
/// A film has brought that hero, whom the player hasn't, for the battle that he prepares.
void inviteGuest(Game& game, const std::string& hero);
/// The player has turned back, or the first wave has come: another battle needs new ones.
void dismissGuests(Game& game);

SideWin winOutpost(Game& game, const NodeData& outpost);

}  // namespace ravel
