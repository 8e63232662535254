#include "model/map/Mines.h"

#include "model/Game.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/outside/Notifications.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

/// Returns when the mine began to work. If the clock was set back since then, the mine begins again
/// now; else it would stand still until the clock has caught up.
Seconds workingSince(Game& game, const NodeData& mine) {
    Seconds& since = game.levels.getLevelData(mine.name)->time;
    since = std::min(since, game.data.getTime());
    return since;
}

}  // namespace

int gemsReady(Game& game, const NodeData& mine) {
    const auto& settings = mine.as<node::Mine>();
    const Seconds workTime = game.data.getTime() - workingSince(game, mine);
    const Seconds gems = workTime / std::max<Seconds>(1, settings.GEM_TIME);
    return static_cast<int>(std::min<Seconds>(gems, settings.totalGems));
}

Seconds nextGemTime(Game& game, const NodeData& mine) {
    return workingSince(game, mine) + mine.as<node::Mine>().GEM_TIME;
}

int takeGems(Game& game, const NodeData& mine) {
    const int count = gemsReady(game, mine);
    if (count == 0) return 0;
    const SaveScope oneSave(game.saves);
    const auto& settings = mine.as<node::Mine>();
    game.analytics.addGems(count, DataSender::type_free, "mine");
    game.levels.getLevelData(mine.name)->time = game.data.getTime();
    const Seconds untilFull = settings.totalGems * settings.GEM_TIME;
    game.notifications.update(mine.name, "notification_mind", untilFull);
    game.observer.dispatchEvent(ADD_GEM, count);
    return count;
}

}  // namespace ravel
