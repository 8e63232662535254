#include "model/map/Arenas.h"

#include "model/Game.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/map/SideBattles.h"
#include "services/saves/LoadSave.h"

namespace ravel {

std::vector<ArenaPrize> arenaPrizes(const Game& game, const NodeData& arena, int count) {
    const int step = arena.as<node::Arena>().priceStep;
    std::vector<ArenaPrize> prizes;
    for (int i = game.levels.getLevelData(arena.name)->wave / step;
         i < std::ssize(arena.win) && std::ssize(prizes) < count; ++i) {
        if (!arena.win[i].empty()) prizes.push_back({(i + 1) * step, &arena.win[i]});
    }
    return prizes;
}

void prepareArena(Game& game, const NodeData& arena) {
    prepareSideBattle(game, arena, game.levelDefinitions.planOf(arena.name));
}

ArenaRun endArena(Game& game, const NodeData& arena, int wave, int seconds) {
    const SaveScope oneSave(game.saves);
    const NodeRecord& best = *game.levels.getLevelData(arena.name);
    std::vector<CardRecord> prizes;
    for (const auto& [paidAt, cards] :
         arenaPrizes(game, arena, static_cast<int>(arena.win.size()))) {
        if (paidAt > wave) break;
        std::ranges::copy(drawPrizes(game, *cards), std::back_inserter(prizes));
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
