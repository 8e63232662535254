#include "model/map/Arenas.h"

#include "model/Game.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/map/SideBattles.h"
#include "services/saves/LoadSave.h"

namespace ravel {
namespace {

/// A long run pays gems many times over: they are one heap.
void addPrizes(std::vector<CardRecord>& all, const std::vector<CardRecord>& more) {
    for (const CardRecord& prize : more) {
        const auto* thing = std::get_if<ThingCard>(&prize);
        const auto same = std::ranges::find_if(all, [thing](const CardRecord& record) {
            const auto* other = std::get_if<ThingCard>(&record);
            return thing && other && other->name == thing->name;
        });
        if (same == all.end()) {
            all.push_back(prize);
        } else {
            std::get<ThingCard>(*same).count += thing->count;
        }
    }
}

}  // namespace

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
        addPrizes(prizes, drawPrizes(game.random, game.cardTypes, *cards));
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
