#include "model/map/PortalWaits.h"

#include "model/Game.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/map/SideBattles.h"
#include "model/shop/Costs.h"
#include "services/Utils.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr Seconds FILM_PAUSE = MINUTE;

NodeRecord& recordOf(const Game& game, const NodeData& portal) {
    return *game.levels.getLevelData(portal.name);
}

}  // namespace

Seconds portalWait(const Game& game, const NodeData& portal) {
    return waitLeft(game, recordOf(game, portal).time, portal.as<node::Lock>().time);
}

int portalSkipPrice(const Game& game, const NodeData& portal) {
    return getCrystalsByTime(portalWait(game, portal));
}

void endPortalWait(Game& game, const NodeData& portal) {
    recordOf(game, portal).time = game.data.getTime();
    game.saves.save();
}

void shortenPortalWait(Game& game, const NodeData& portal, bool isLastFilm) {
    recordOf(game, portal).time -= MINUTE * game.costs.ADS_SKIP_TIME;
    if (isLastFilm) game.timers.start(portal.name, FILM_PAUSE);
    game.saves.save();
}

Seconds portalFilmPause(Game& game, const NodeData& portal) {
    return pauseLeft(game, portal.name, FILM_PAUSE);
}

}  // namespace ravel
