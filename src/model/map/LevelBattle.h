// Starts the battle of a level on the map, and turns a win into progress and prizes.
#pragma once

#include "model/cards/Reward.h"
#include "model/levels/BattleSetup.h"

namespace ravel {

class Game;

// ---- into the battle

/// Remembers that this energy was taken for a battle, and returns the energy that was remembered
/// before. The energy is spent when the first wave comes or the player leaves the battle; if the
/// program ends earlier, its next start returns it. Call this in the same save that takes the
/// energy.
void stakeEnergy(Game& game, int energy);
/// Returns the energy when the player goes back before the battle.
void returnEnergy(Game& game);

/// The same plan with a new random seed.
BattlePlan withFreshSeed(Game& game, BattlePlan plan);
/// Plans the battle of a level on the map, or of its harder mode 1 or 2, with a new random seed.
/// The level becomes the last played one. Throws DataError if there is no such level or mode.
BattlePlan planLevel(Game& game, const std::string& node, int mod = 0);
/// Plans the battle as `planLevel` does, and makes it the next one.
void prepareLevel(Game& game, const std::string& node, int mod = 0);

/// True if there is a level of this name on the map, or else a battle of this name.
bool hasBattle(const Game& game, const std::string& level);
/// Makes this battle the next one, and asks for the battle screen.
void startBattle(Game& game, const std::string& level);

// ---- out of it

/// Returns the number of stars for a win.
int starsFor(int livesLeft, int livesAtStart);

struct LevelWin {
    int stars = 0;
    int mod = 0;  ///< the harder mode that was played; 0: none
    // The level's progress before this win.
    int oldProgress = 0;
    int oldMod = 0;
    std::vector<std::string> opened{};
    Reward reward{};
};

/// Stores the stars or the mode, pays the prizes that are new, opens the places that follow and
/// sends WIN_MAP_LEVEL, all in one save. Does nothing if the battle belongs to no open level.
LevelWin winLevel(Game& game, const BattlePlace& battle, int stars);

/// To be called before the map is shown. Other versions of the game store a win only then, so this
/// stores one that still waits, without paying for it again.
void storeWaitingWin(Game& game);

/// Prepares places that have just opened: the map will show them as new, a prize ladder becomes a
/// fast one, and a portal gets a notification.
void welcomePlaces(Game& game, const std::vector<std::string>& opened);

/// To be called when the player leaves a battle that he hasn't won. His energy is lost in any case;
/// his wins in a row are lost only if a wave has come (`hasBegun`).
void giveUpBattle(Game& game, const std::string& node, bool hasBegun = true);

}  // namespace ravel
