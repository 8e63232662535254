/*
 * Fills the one BattleKinds that the game shares, from which battles take scripts by name, and
 * then starts the StoryManager with the data folder and the saves. It has to run before the first
 * battle that names one of these scripts.
 */
#include "levels/Levels.h"

#include "battle/BattleKinds.h"
#include "levels/Stories.h"
#include "levels/StoryManager.h"
#include "levels/arenas/Arenas.h"
#include "levels/badlands/Badlands.h"
#include "levels/darkislands/DarkIslands.h"
#include "levels/islands/Islands.h"
#include "levels/magicforest/MagicForest.h"
#include "levels/meadows/Meadows.h"
#include "levels/sidebattles/SideBattles.h"
#include "levels/spiderwoods/SpiderWoods.h"
#include "model/Game.h"

namespace ravel::levels {

void registerAll(Game& game) {
    auto& kinds = game.shared<BattleKinds>();
    addStories(game);
    addMeadows(kinds);
    addBadlands(kinds);
    addIslands(kinds);
    addMagicForest(kinds);
    addSideBattles(kinds);
    addSpiderWoods(kinds);
    addArenas(kinds);
    addDarkIslands(kinds);
    game.shared<StoryManager>().begin(game.folders.data, game.saves);
}

}  // namespace ravel::levels
