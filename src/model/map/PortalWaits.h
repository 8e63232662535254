// How a player gets through a slow portal before its time: at once for gems, or ten minutes earlier
// for each film.
#pragma once

#include "model/map/SideBattles.h"

namespace ravel {

/// 0 once it is ready.
Seconds portalWait(Game& game, const NodeData& portal);

/// Gems for the whole wait that is left; `endWait` then ends it.
int portalSkipPrice(Game& game, const NodeData& portal);

/// After the last of some films in a row there is a pause.
void shortenPortalWait(Game& game, const NodeData& portal, bool isLastFilm);
Seconds portalFilmPause(Game& game, const NodeData& portal);
inline constexpr WaitRules PORTAL_WAIT{portalWait, portalSkipPrice, portalFilmPause,
                                       shortenPortalWait};

}  // namespace ravel
