#include "model/map/PortalWaits.h"

#include "model/Game.h"
#include "model/map/NodeData.h"
#include "model/map/NodeRecord.h"
#include "services/Utils.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr Seconds FILM_PAUSE = MINUTE;

}  // namespace

Seconds portalWait(const Game& game, const NodeData& portal) {
    return game.timers.left(recordOf(game, portal).time, portal.as<node::Lock>().time);
}

int portalSkipPrice(const Game& game, const NodeData& portal) {
    return getCrystalsByTime(portalWait(game, portal));
}

void endPortalWait(Game& game, const NodeData& portal) { endWait(game, portal); }

void shortenPortalWait(Game& game, const NodeData& portal, bool isLastFilm) {
    shortenWait(game, portal, isLastFilm, FILM_PAUSE);
}

Seconds portalFilmPause(Game& game, const NodeData& portal) {
    return game.timers.get(portal.name, FILM_PAUSE);
}

}  // namespace ravel
