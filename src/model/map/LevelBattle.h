// The way from a level on the map into its battle, and from a win back into the player's progress.
#pragma once

#include "model/cards/Reward.h"
#include "model/levels/BattleSetup.h"

namespace ravel {

class Game;

// ---- into the battle

/// Notes that this energy was taken for a battle, and gives back what was noted before. It is spent
/// once the first wave comes or the player leaves that battle; if the program ends earlier, its
/// next start gives it back. To be called in the same save that takes the energy.
void stakeEnergy(Game& game, int energy);
/// The player turns back before the battle.
void returnEnergy(Game& game);

/// The same battle with other chances.
BattlePlan withFreshSeed(Game& game, BattlePlan plan);
/// Plans the battle of a level of the map, or of its harder mode 1 or 2, with a fresh seed. The
/// level becomes the last played one. Throws DataError if there is no such level or mode.
BattlePlan planLevel(Game& game, const std::string& node, int mod = 0);
/// Makes the battle of that level or mode the next one.
void prepareLevel(Game& game, const std::string& node, int mod = 0);

/// Whether there is such a level of the map, or else a battle of that name.
bool hasBattle(const Game& game, const std::string& level);
/// Asks for the battle screen with it.
void startBattle(Game& game, const std::string& level);

// ---- out of it

/// The stars for a win with `livesLeft` lives left.
int starsFor(int livesLeft, int livesAtStart);

struct LevelWin {
    int stars = 0;
    int mod = 0;  ///< the mode that was played
    // What the level had before.
    int oldProgress = 0;
    int oldMod = 0;
    std::vector<std::string> opened{};
    Reward reward{};
};

/// Stores the stars or the mode, pays for those that are new, opens the places that follow and
/// sends WIN_MAP_LEVEL, all in one save. A battle that belongs to no open level changes nothing.
LevelWin winLevel(Game& game, const BattlePlace& battle, int stars);

/// Before the map is shown: other versions of the game leave a win in the last played level until
/// then. It is stored like any other, without a second reward.
void storeWaitingWin(Game& game);

/// These have just opened: what begins with that begins, and the map is left to show them.
void welcomePlaces(Game& game, const std::vector<std::string>& opened);

/// The player leaves a battle that he hasn't won. What he has paid for it is lost in any case; his
/// wins in a row are lost only if a wave has come (`hasBegun`).
void giveUpBattle(Game& game, const std::string& node, bool hasBegun = true);

}  // namespace ravel
