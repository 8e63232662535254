// Some portals on the map let the player pass only after a wait. Gems can end the wait at once, and
// each ad can shorten it by ADS_SKIP_TIME minutes, but nothing offers that yet.
#pragma once

#include "model/map/SideBattles.h"

namespace ravel {

/// Returns the time until the portal is ready. Returns 0 if it is ready now.
Seconds portalWait(Game& game, const NodeData& portal);

/// Returns the price in gems for the rest of the wait. `endWait` ends it after the payment.
int portalSkipPrice(Game& game, const NodeData& portal);

/// Shortens the wait after an ad. `isLastFilm` is true for the last ad that the player may watch in
/// a row; a pause begins after it.
void shortenPortalWait(Game& game, const NodeData& portal, bool isLastFilm);
Seconds portalFilmPause(Game& game, const NodeData& portal);
inline constexpr WaitRules PORTAL_WAIT{portalWait, portalSkipPrice, portalFilmPause,
                                       shortenPortalWait};

}  // namespace ravel
