#include "model/map/LevelBattle.h"

#include <algorithm>

#include "model/Game.h"
#include "model/levels/LevelDefinitions.h"
#include "model/levels/Loadout.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "services/events/MapEvents.h"
#include "services/events/ResultEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

int modeOf(const NodeData& data, const std::string& battle) {
    const auto& mods = data.as<node::Level>().mods;
    const auto found = std::ranges::find(mods, battle, &node::Level::Mode::name);
    return found == mods.end() ? 0 : static_cast<int>(found - mods.begin()) + 1;
}

}  // namespace

BattleSetup playerSetup(Game& game, const std::string& battle) {
    BattleSetup setup = game.levelDefinitions.setupOf(battle);
    setup.seed = game.random.next();
    setup.gameMode = game.data.gameMode;
    setup.startGoldBonus = game.data.startGoldBonus;
    fillFromCollection(setup, game);
    return setup;
}

BattleSetup startLevel(Game& game, const std::string& node, int mod) {
    const NodeData& data = game.levels.getLevelDataFile(node);
    if (data.type != NodeKind::level) throw DataError(node + " is no level");
    const auto& mods = data.as<node::Level>().mods;
    if (mod < 0 || mod > std::ssize(mods)) throw DataError(node + " has no such mode");

    BattleSetup setup = playerSetup(game, mod == 0 ? data.level : mods[mod - 1].name);
    setup.node = node;
    game.data.level = setup.level;
    game.levels.setLastPlayed(node);
    return setup;
}

int starsFor(int livesLeft, int livesAtStart) {
    const int lost = livesAtStart - livesLeft;
    return lost <= 2 ? 3 : lost <= 5 ? 2 : lost < 120 ? 1 : 0;
}

LevelWin winLevel(Game& game, const BattleSetup& setup, int stars) {
    LevelWin win{.stars = stars};
    const NodeRecord* stored = game.levels.getLevelData(setup.node);
    if (!stored || stored->type != NodeKind::level) return win;

    const SaveScope oneSave(game.saves);
    game.levels.setLastPlayed(setup.node);
    win.mod = modeOf(game.levels.getLevelDataFile(setup.node), setup.level);
    win.oldProgress = stored->progress;
    win.oldMod = stored->mod;

    NodeRecord& result = game.levels.lastPlayedLevel();
    result.mod = std::max(result.mod, win.mod);
    if (win.mod == 0) result.progress = std::max(result.progress, stars);
    win.opened = game.levels.storeLastPlayed();
    game.observer.dispatchEvent(WIN_MAP_LEVEL, {setup.node, win.mod, stars});
    for (const std::string& name : win.opened) game.observer.dispatchEvent(MAP_LEVEL_ADDED, name);
    game.saves.save();
    return win;
}

}  // namespace ravel
