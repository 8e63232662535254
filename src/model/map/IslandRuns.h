// The islands on the map. Each has a row of battles, its stages, which the player wins one after
// another. After each win an island is closed for a while, and longer after every ten stages; gems
// or ads shorten this wait. Wins in a row bring chests.
#pragma once

#include "model/map/SideBattles.h"

namespace ravel {

bool isIslandWon(const Game& game, const NodeData& island);
/// Returns the time until the next stage can be fought.
Seconds islandWait(Game& game, const NodeData& island);

/// Returns how many battles the player has won in a row. After the win that brings the last chest,
/// the count begins at 0 again.
int islandStreak(const Game& game, const NodeData& island);

void prepareIsland(Game& game, const NodeData& island);

/// Returns the price in gems for the rest of the wait. `endWait` ends it after the payment.
int islandSkipPrice(Game& game, const NodeData& island);

/// Shortens the wait by ADS_SKIP_TIME minutes after an ad. `isLastFilm` is true for the last ad
/// that the player may watch in a row; a pause begins after it.
void shortenIslandWait(Game& game, const NodeData& island, bool isLastFilm);
/// Returns the time until another ad can shorten the wait.
Seconds islandFilmPause(Game& game, const NodeData& island);
inline constexpr WaitRules ISLAND_WAIT{islandWait, islandSkipPrice, islandFilmPause,
                                       shortenIslandWait};

SideWin winIsland(Game& game, const NodeData& island);

}  // namespace ravel
