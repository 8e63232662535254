/*
 * Tells how long a portal still keeps the player waiting and what the rest of the wait costs, and
 * shortens it after an ad. The price follows from the time left at the moment of the call.
 */
#include "model/map/PortalWaits.h"

#include "model/Costs.h"
#include "model/Game.h"
#include "model/map/NodeData.h"
#include "model/map/NodeRecord.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr Seconds FILM_PAUSE = MINUTE;

}  // namespace

Seconds portalWait(Game& game, const NodeData& portal) {
    return game.timers.waitLeft(recordOf(game, portal).time, portal.as<node::Lock>().time);
}

int portalSkipPrice(Game& game, const NodeData& portal) {
    return getCrystalsByTime(game.costs, portalWait(game, portal));
}

void shortenPortalWait(Game& game, const NodeData& portal, bool isLastFilm) {
    shortenWait(game, portal, isLastFilm, FILM_PAUSE);
}

Seconds portalFilmPause(Game& game, const NodeData& portal) {
    // The pause is looked up by the portal's name, so each portal has its own.
    return game.timers.get(portal.name, FILM_PAUSE);
}

}  // namespace ravel
