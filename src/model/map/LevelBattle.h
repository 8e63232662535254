// The way from a level on the map into its battle, and from a win back into the player's progress.
#pragma once

#include "model/levels/BattleSetup.h"

namespace ravel {

class Game;

/// A battle of data/levels/rules.json, with a fresh seed and what the player brings along.
BattleSetup playerSetup(Game& game, const std::string& battle);
/// The same for a level of the map, or for its harder mode 1 or 2. The
/// level becomes the last played one. Throws DataError if there is no such level or mode.
BattleSetup startLevel(Game& game, const std::string& node, int mod = 0);

/// The stars for a win with so many lives left.
int starsFor(int livesLeft, int livesAtStart);

struct LevelWin {
    int stars = 0;
    int mod = 0;  ///< the mode that was played
    // What the level had before, and so which of its prizes are due.
    int oldProgress = 0;
    int oldMod = 0;
    std::vector<std::string> opened{};
};

/// Stores the stars or the mode, opens the places that follow and sends WIN_MAP_LEVEL and
/// MAP_LEVEL_ADDED, all in one save. A battle that belongs to no open level changes nothing.
LevelWin winLevel(Game& game, const BattleSetup& setup, int stars);

}  // namespace ravel
