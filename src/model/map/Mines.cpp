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

/// A clock that was set back since then must not stop the work for years.
Seconds workingSince(Game& game, const NodeData& mine) {
    Seconds& since = game.levels.getLevelData(mine.name)->time;
    return since = std::min(since, game.data.getTime());
}

}  // namespace

int gemsReady(Game& game, const NodeData& mine) {
    const auto& settings = mine.as<node::Mine>();
    const Seconds gems =
        (game.data.getTime() - workingSince(game, mine)) / std::max<Seconds>(1, settings.GEM_TIME);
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
    game.notifications.update(mine.name, "notification_mind",
                              settings.totalGems * settings.GEM_TIME);
    game.observer.dispatchEvent(ADD_GEM, count);
    return count;
}

}  // namespace ravel
