/*
 * Runs the arena around one saved record, the best wave and time so far. `arenaPrizes` derives the
 * open prizes from the saved wave, so no list of paid prizes is needed. `endArena` must therefore
 * collect the prizes before it stores the new result.
 */
#include "model/map/Arenas.h"

#include "model/Game.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/map/SideBattles.h"
#include "services/saves/LoadSave.h"

namespace ravel {

std::vector<ArenaPrize> arenaPrizes(const Game& game, const NodeData& arena, int count) {
    const int wavesPerPrize = arena.as<node::Arena>().priceStep;
    // Entry `i` of `win` belongs to wave (i + 1) * `priceStep`. With a step of 5 and a best wave
    // of 12, two prizes are won, and the search starts at index 2, which is wave 15.
    const int wonBefore = game.levels.getLevelData(arena.name)->wave / wavesPerPrize;
    std::vector<ArenaPrize> prizes;
    for (int i = wonBefore; i < std::ssize(arena.win); ++i) {
        if (std::ssize(prizes) >= count) break;
        const Prizes& cards = arena.win[i];
        // Empty entries don't count towards `count`. `cards` points into `arena.win`, so the arena
        // must outlive the result.
        if (!cards.empty()) prizes.push_back({.wave = (i + 1) * wavesPerPrize, .cards = &cards});
    }
    return prizes;
}

void prepareArena(Game& game, const NodeData& arena) {
    prepareSideBattle(game, arena, game.levelDefinitions.planOf(arena.name));
}

ArenaRun endArena(Game& game, const NodeData& arena, int wave, int seconds) {
    const SaveScope oneSave(game.saves);
    const NodeRecord& best = *game.levels.getLevelData(arena.name);
    const int all = static_cast<int>(arena.win.size());
    std::vector<CardRecord> prizes;
    for (const ArenaPrize& prize : arenaPrizes(game, arena, all)) {
        const bool isReached = prize.wave <= wave;
        // Prizes come in rising order of waves, so the first one out of reach ends the search.
        if (!isReached) break;
        std::ranges::copy(drawPrizes(game, *prize.cards), std::back_inserter(prizes));
    }
    const ArenaRun run{.wave = wave,
                       .seconds = seconds,
                       .bestSeconds = best.score,
                       .reward = payReward(game, std::move(prizes))};
    NodeRecord result = best;
    result.wave = wave;
    result.score = seconds;
    game.levels.setLevelProgress(result);
    return run;
}

}  // namespace ravel
