// Events for won battles and ended tournaments. They are sent after the prizes were granted.
#pragma once

#include "services/events/Observer.h"

namespace ravel {

struct MapLevelWin {
    std::string level;  ///< the place on the map
    int mod;
    int progress;
};
struct AvanpostWin {
    int day;
};
struct PudgeWin {
    int progress;
};
struct TournamentEnd {
    int league;
    int position;
};

inline constexpr Event<MapLevelWin> WIN_MAP_LEVEL{"WIN_MAP_LEVEL"};
inline constexpr Event<AvanpostWin> WIN_AVANPOST{"WIN_AVANPOST"};
inline constexpr Event<PudgeWin> WIN_PUDGE{"WIN_PUDGE"};
inline constexpr Event<TournamentEnd> WIN_TOURNAMENT{"WIN_TOURNAMENT"};
inline constexpr Event<TournamentEnd> END_TOURNAMENT{"END_TOURNAMENT"};

Facts factsOf(const MapLevelWin& data);
Facts factsOf(const AvanpostWin& data);
Facts factsOf(const TournamentEnd& data);

}  // namespace ravel
