/*
 * Carries a battle from its plan to its result. `planLevel` makes the level the last played one,
 * and `winLevel` collects the result in the level manager's copy of that record before `storeWin`
 * transfers it to the real record and opens the places that follow. Prizes depend on the
 * difference between the old and the new result, so the old values must be read between these
 * steps. The energy for a battle is held in `energyAtStake` until it is returned or given up.
 */
#include "model/map/LevelBattle.h"

#include <algorithm>
#include <utility>

#include "model/Game.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "model/map/PrizeLadder.h"
#include "services/events/CardEvents.h"
#include "services/events/ResultEvents.h"
#include "services/events/ScreenEvents.h"
#include "services/outside/Notifications.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

/// Returns the number of the level's harder mode that plays this battle; 0 if none does.
int modeOf(const NodeData& data, const std::string& battle) {
    // Modes count from 1, so the first entry of `mods` gives 1. The level's main battle isn't in
    // this list and gives 0.
    const auto& mods = data.as<node::Level>().mods;
    const auto found = std::ranges::find(mods, battle, &node::Level::Mode::name);
    if (found == mods.end()) return 0;
    return static_cast<int>(found - mods.begin()) + 1;
}

// Asks the definitions and not the records, so a level that isn't open yet counts too.
bool isOnMap(const Game& game, const std::string& level) {
    const NodeData* node = game.levels.definitions.find(level);
    return node && node->type == NodeKind::level;
}

/// Returns the prizes of the stars or the mode that were won for the first time.
Prizes newPrizes(const NodeData& data, const LevelWin& win) {
    const bool isNewMode = win.mod > win.oldMod;
    if (isNewMode) return data.as<node::Level>().mods[win.mod - 1].win;
    const bool isRepeatedMode = win.mod > 0;
    if (isRepeatedMode) return {};
    Prizes prizes;
    // Each star has its own prizes, and the index is the number of stars before it: going from 1
    // star to 3 pays `win[1]` and `win[2]`. With no more stars than before, the loop doesn't run.
    for (int star = win.oldProgress; star < win.stars; ++star) {
        prizes.insert(prizes.end(), data.win[star].begin(), data.win[star].end());
    }
    return prizes;
}

/// Stores the win that waits in the last played level, and returns the places that it opens. The
/// record keeps what the map has shown before, so the map shows several wins of one level as one.
std::vector<std::string> storeWin(LevelsManager& levels) {
    NodeRecord* record = levels.getLevelData(levels.lastPlayedLevel().name);
    if (!record) return {};
    // `record` points to the live record, which `storeLastPlayed` changes, so the old values are
    // copied first. The pointer stays valid while new places open, because records are appended to
    // a deque.
    const ShownWins before{record->progress, record->mod};
    std::vector<std::string> opened = levels.storeLastPlayed();
    const bool isBetter = record->progress > before.progress || record->mod > before.mod;
    // Only the first of several wins sets `shown`. After a win from 0 to 1 star and another from 1
    // to 3, it still holds 0.
    if (isBetter && !record->shown) record->shown = before;
    return opened;
}

}  // namespace

// ---- into the battle

void stakeEnergy(Game& game, int energy) {
    // The old amount is read before it is overwritten, and the event is sent last, so its handlers
    // already see the new stake. With nothing at stake, no event is sent.
    const int returned = game.data.energyAtStake;
    game.data.energyAtStake = energy;
    if (returned > 0) game.observer.dispatchEvent(ADD_ENERGY, returned);
}

void returnEnergy(Game& game) { stakeEnergy(game, 0); }

BattlePlan withFreshSeed(Game& game, BattlePlan plan) {
    plan.seed = game.random.next();
    return plan;
}

BattlePlan planLevel(Game& game, const std::string& node, int mod) {
    const NodeData& data = game.levels.getLevelDataFile(node);
    // Both checks come before any change, so a wrong name or mode leaves the last played level as
    // it was.
    if (data.type != NodeKind::level) throw DataError(node + " is no level");
    const auto& mods = data.as<node::Level>().mods;
    if (mod < 0 || mod > std::ssize(mods)) throw DataError(node + " has no such mode");

    const std::string& level = mod == 0 ? data.level : mods[mod - 1].name;
    BattlePlan plan = withFreshSeed(game, game.levelDefinitions.planOf(level));
    // A mode's battle has a name of its own. `node` keeps the place on the map to which the result
    // belongs.
    plan.node = node;
    game.data.level = plan.level;
    game.levels.setLastPlayed(node);
    return plan;
}

void prepareLevel(Game& game, const std::string& node, int mod) {
    game.nextBattle = std::make_shared<BattlePlan>(planLevel(game, node, mod));
}

bool hasBattle(const Game& game, const std::string& level) {
    return isOnMap(game, level) || game.levelDefinitions.has(level);
}

void startBattle(Game& game, const std::string& level) {
    // A battle that isn't on the map gets a plan without a place here, and the last played level
    // stays the same.
    if (isOnMap(game, level)) {
        prepareLevel(game, level);
    } else {
        BattlePlan plan = withFreshSeed(game, game.levelDefinitions.planOf(level));
        game.nextBattle = std::make_shared<BattlePlan>(std::move(plan));
    }
    game.observer.dispatchEvent(SHOW_MENU, MENU_GAME);
}

// ---- out of it

int starsFor(int livesLeft, int livesAtStart) {
    // Of 20 lives, 18 left give 3 stars, 15 give 2 and 14 give 1. A loss of 120 or more gives 0.
    const int livesLost = livesAtStart - livesLeft;
    if (livesLost <= 2) return 3;
    if (livesLost <= 5) return 2;
    return livesLost <= 119 ? 1 : 0;
}

LevelWin winLevel(Game& game, const BattlePlace& battle, int stars) {
    LevelWin win{.stars = stars};
    const NodeRecord* stored = game.levels.getLevelData(battle.node);
    if (!stored || stored->type != NodeKind::level) return win;

    const SaveScope oneSave(game.saves);
    // Stores any earlier result first and then takes a fresh copy of this level's record. The old
    // values are read after this, so prizes for that earlier result don't count as new here.
    game.levels.setLastPlayed(battle.node);
    const NodeData& data = game.levels.getLevelDataFile(battle.node);
    win.mod = modeOf(data, battle.level);
    // These must be read before `storeWin` changes them.
    win.oldProgress = stored->progress;
    win.oldMod = stored->mod;

    NodeRecord& pending = game.levels.lastPlayedLevel();
    pending.mod = std::max(pending.mod, win.mod);
    // A win in a harder mode leaves the stars alone, whatever `stars` says.
    if (win.mod == 0) pending.progress = std::max(pending.progress, stars);
    win.opened = storeWin(game.levels);
    // Harder modes don't bring the comic; a repeated win of the main battle does.
    const bool isMainBattle = data.level == battle.level;
    if (isMainBattle && !data.comix.after.empty()) game.levels.comicAfter = data.name;

    // With 1 star before and 3 now, 2 are new. A mode counts as one star when it is higher than
    // the best mode so far, and otherwise as none.
    int newStars = std::max(stars - win.oldProgress, 0);
    if (win.mod > 0) newStars = win.mod > win.oldMod ? 1 : 0;
    win.reward = payReward(game, drawPrizes(game, newPrizes(data, win)), newStars);
    game.observer.dispatchEvent(WIN_MAP_LEVEL, {battle.node, win.mod, stars});
    welcomePlaces(game, win.opened);
    return win;
}

// Repeating this call opens nothing more, because places that are already open aren't returned
// again.
void storeWaitingWin(Game& game) { welcomePlaces(game, storeWin(game.levels)); }

void welcomePlaces(Game& game, const std::vector<std::string>& opened) {
    for (const std::string& name : opened) {
        const NodeData& place = game.levels.getLevelDataFile(name);
        // Every name must belong to an open place, since the record is used without a check.
        // `storeWin` only returns names whose record was just added.
        game.levels.getLevelData(name)->isUnseen = true;
        if (place.type == NodeKind::kazanova) makeLadderFast(game, place);
        if (place.type == NodeKind::bridge)
            game.notifications.update(name, "notification_bridge", place.as<node::Lock>().time);
    }
}

void giveUpBattle(Game& game, const std::string& node, bool hasBegun) {
    // Unlike `returnEnergy`, this clears the stake without an ADD_ENERGY event, so the player gets
    // nothing back.
    game.data.energyAtStake = 0;
    NodeRecord* stored = game.levels.getLevelData(node);
    if (stored && hasBegun) stored->winCount = 0;
}

}  // namespace ravel
