// The goblet of a league, and in front of it the place that somebody has reached there.
#pragma once

#include "engine/Node.h"

namespace ravel {

class Game;

class LeagueBadge final : public Group {
public:
    LeagueBadge(Game& game, int league, std::optional<int> place = {});
};

/// A ribbon with the name of the league, around `place`.
void addLeagueRibbon(Game& game, Group& parent, Vec2 place, int league);

}  // namespace ravel
