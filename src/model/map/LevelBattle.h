// Starts the battle of a level on the map, and turns a win into progress and prizes.
#pragma once

#include "model/cards/Reward.h"
#include "model/levels/BattleSetup.h"

namespace ravel {

class Game;

// ---- before the battle

/// Remembers that this energy was taken from the player for a battle. If other energy was
/// remembered before, the player gets that back. The energy is spent when the first wave comes or
/// when the player leaves the battle. If the program ends earlier, the player gets it back at the
/// next start. Call this in the same save that takes the energy.
void stakeEnergy(Game& game, int energy);
/// Gives the energy back when the player returns from the deck screen without a battle.
void returnEnergy(Game& game);

/// Returns the same plan with a new random seed.
BattlePlan withFreshSeed(Game& game, BattlePlan plan);
/// Plans the battle of a level on the map, or of its harder mode 1 or 2, with a new random seed.
/// The level becomes the last played one. Throws DataError if there is no such level or mode.
BattlePlan planLevel(Game& game, const std::string& node, int mod = 0);
/// Plans the battle as `planLevel` does, and makes it the next battle.
void prepareLevel(Game& game, const std::string& node, int mod = 0);

/// True if the map has a level of this name, or if there is a battle of this name.
bool hasBattle(const Game& game, const std::string& level);
/// Makes this battle the next one, and requests the battle screen.
void startBattle(Game& game, const std::string& level);

// ---- after the battle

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

/// Stores a win that is in the save but not in the level's record yet, without paying its prizes
/// again. To be called before the map is shown. Saves of other versions can contain such a win,
/// because those versions only store a win when they show the map.
void storeWaitingWin(Game& game);

/// Prepares places that have just opened. The map will show them as new. A prize ladder will grant
/// its prizes at once, and the player will get a notification when a portal is ready.
void welcomePlaces(Game& game, const std::vector<std::string>& opened);

/// To be called when the player leaves a battle that he hasn't won. The energy for the battle is
/// lost in any case. The count of his wins in a row is lost only if a wave has come (`hasBegun`).
void giveUpBattle(Game& game, const std::string& node, bool hasBegun = true);

}  // namespace ravel
