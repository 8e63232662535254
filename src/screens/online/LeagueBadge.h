// The goblet that stands for a league of the tournament. If `place` is given, a medal in front of
// the goblet shows this rank.
#pragma once

#include "engine/Node.h"

namespace ravel {

class Game;

class LeagueBadge final : public Group {
public:
    LeagueBadge(Game& game, int league, std::optional<int> place = {});
};

/// Adds a ribbon with the name of the league, centred at `place`.
void addLeagueRibbon(Game& game, Group& parent, Vec2 place, int league);

}  // namespace ravel
