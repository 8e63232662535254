#include "model/map/LevelBattle.h"

#include <algorithm>
#include <utility>

#include "model/Game.h"
#include "model/cards/CardManager.h"
#include "model/levels/LevelDefinitions.h"
#include "model/levels/Loadout.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "services/events/CardEvents.h"
#include "services/events/MapEvents.h"
#include "services/events/ResultEvents.h"
#include "services/events/ScreenEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

int modeOf(const NodeData& data, const std::string& battle) {
    const auto& mods = data.as<node::Level>().mods;
    const auto found = std::ranges::find(mods, battle, &node::Level::Mode::name);
    return found == mods.end() ? 0 : static_cast<int>(found - mods.begin()) + 1;
}

bool isOnMap(const Game& game, const std::string& level) {
    const NodeData* node = game.levels.definitions.find(level);
    return node && node->type == NodeKind::level;
}

/// The prizes that are due for the first time.
Prizes newPrizes(const NodeData& data, const LevelWin& win) {
    if (win.mod > win.oldMod) return data.as<node::Level>().mods[win.mod - 1].win;
    Prizes prizes;
    for (int star = win.oldProgress; win.mod == 0 && star < win.stars; ++star) {
        prizes.insert(prizes.end(), data.win[star].begin(), data.win[star].end());
    }
    return prizes;
}

/// Until the map is shown, several wins of one level are one piece of news.
void tellMap(LevelsManager& levels, const std::string& node, const LevelWin& win) {
    std::optional<LevelsManager::News>& news = levels.news;
    if (!news || news->name != node) news = {node, win.oldProgress, win.oldMod};
    news->opened.insert(news->opened.end(), win.opened.begin(), win.opened.end());
}

}  // namespace

// ---- into the battle

void stakeEnergy(Game& game, int energy) {
    const int before = std::exchange(game.data.energyAtStake, energy);
    if (before > 0) game.observer.dispatchEvent(ADD_ENERGY, before);
}

void returnEnergy(Game& game) {
    stakeEnergy(game, 0);
    game.saves.save();
}

BattleSetup playerSetup(Game& game, const std::string& battle) {
    return playerSetup(game, game.levelDefinitions.setupOf(battle));
}

BattleSetup playerSetup(Game& game, BattleSetup setup) {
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

void prepareLevel(Game& game, const std::string& node, int mod) {
    BattleSetup setup = startLevel(game, node, mod);
    // The first battles begin without the deck screen: all towers that the player has come along.
    for (const Card& card : game.cards.getCardsByType(CardKind::Defender)) {
        if (std::ranges::count(setup.towerCards, card.name, &Card::name) == 0)
            setup.towerCards.push_back(card);
    }
    game.nextBattle = std::make_shared<BattleSetup>(std::move(setup));
}

bool hasBattle(const Game& game, const std::string& level) {
    return isOnMap(game, level) || game.levelDefinitions.has(level);
}

void startBattle(Game& game, const std::string& level) {
    if (isOnMap(game, level)) {
        prepareLevel(game, level);
    } else {
        game.nextBattle = std::make_shared<BattleSetup>(playerSetup(game, level));
    }
    game.observer.dispatchEvent(SHOW_MENU, MENU_GAME);
}

// ---- out of it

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
    const NodeData& data = game.levels.getLevelDataFile(setup.node);
    win.mod = modeOf(data, setup.level);
    win.oldProgress = stored->progress;
    win.oldMod = stored->mod;

    NodeRecord& result = game.levels.lastPlayedLevel();
    result.mod = std::max(result.mod, win.mod);
    if (win.mod == 0) result.progress = std::max(result.progress, stars);
    win.opened = game.levels.storeLastPlayed();
    tellMap(game.levels, setup.node, win);

    const int newStars = win.mod == 0 ? stars - win.oldProgress : win.mod > win.oldMod ? 1 : 0;
    win.reward = payReward(game, drawPrizes(game.random, game.cardTypes, newPrizes(data, win)),
                           std::max(newStars, 0));
    game.observer.dispatchEvent(WIN_MAP_LEVEL, {setup.node, win.mod, stars});
    for (const std::string& name : win.opened) game.observer.dispatchEvent(MAP_LEVEL_ADDED, name);
    game.saves.save();
    return win;
}

void giveUpBattle(Game& game, const std::string& node, bool hasBegun) {
    game.data.energyAtStake = 0;
    NodeRecord* stored = game.levels.getLevelData(node);
    if (stored && hasBegun) stored->winCount = 0;
    game.saves.save();
}

}  // namespace ravel
