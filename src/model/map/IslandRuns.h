// The islands that are fought for stage by stage. After each win the way there is shut for a while,
// longer after every ten stages; gems or films shorten that. Wins in a row bring chests.
#pragma once

#include "model/map/SideBattles.h"

namespace ravel {

bool isIslandWon(const Game& game, const NodeData& island);
/// Until the way is free.
Seconds islandWait(Game& game, const NodeData& island);

/// Wins in a row since the last chest of the row was reached: from there on they count anew.
int islandStreak(const Game& game, const NodeData& island);

void prepareIsland(Game& game, const NodeData& island);

/// Gems for the whole wait that is left; `endWait` then ends it.
int islandSkipPrice(Game& game, const NodeData& island);

/// One film takes ADS_SKIP_TIME minutes off. After the last that the player may watch in a row
/// there is a pause.
void shortenIslandWait(Game& game, const NodeData& island, bool isLastFilm);
/// Until the next film counts.
Seconds islandFilmPause(Game& game, const NodeData& island);
inline constexpr WaitRules ISLAND_WAIT{islandWait, islandSkipPrice, islandFilmPause,
                                       shortenIslandWait};

SideWin winIsland(Game& game, const NodeData& island);

}  // namespace ravel
