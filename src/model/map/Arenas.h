// The arenas: battles of 200 waves, in which the player holds out as long as he can. His best wave
// and his best time are saved. Every few waves there is a prize, which is paid once.
#pragma once

#include "model/cards/Reward.h"

namespace ravel {

struct NodeData;

struct ArenaPrize {
    int wave = 0;
    const Prizes* cards;
};
/// Returns the next prizes that the player hasn't won yet, at most `count`.
std::vector<ArenaPrize> arenaPrizes(const Game& game, const NodeData& arena, int count);

void prepareArena(Game& game, const NodeData& arena);

struct ArenaRun {
    int wave = 0;
    int seconds = 0;
    int bestSeconds = 0;  ///< the best time before this run
    Reward reward{};
};
/// Ends a run, whether it was won or lost. Pays the new prizes up to this wave and stores what is
/// better than before, all in one save.
ArenaRun endArena(Game& game, const NodeData& arena, int wave, int seconds);

}  // namespace ravel
