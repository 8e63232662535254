// The arenas: one battle of 200 waves, in which the player lasts as long as he can. His best wave
// and his best time stay, and every few waves a prize waits that is paid once.
#pragma once

#include "model/cards/Reward.h"

namespace ravel {

struct NodeData;

struct ArenaPrize {
    int wave = 0;
    const Prizes* cards;
};
/// Those that he hasn't reached yet, `count` at most.
std::vector<ArenaPrize> arenaPrizes(const Game& game, const NodeData& arena, int count);

void prepareArena(Game& game, const NodeData& arena);

struct ArenaRun {
    int wave = 0;
    int seconds = 0;
    int bestSeconds = 0;  ///< before this run
    Reward reward{};
};
/// However it has ended: pays the prizes up to that wave, keeps what is better than before, and
/// saves all of it at once.
ArenaRun endArena(Game& game, const NodeData& arena, int wave, int seconds);

}  // namespace ravel
