#include "model/map/FirstChapter.h"

#include "model/Game.h"
#include "model/cards/CardDefinitions.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "services/constants/NewGame.h"
#include "services/events/ScreenEvents.h"

namespace ravel {
namespace {

constexpr int BATTLE_COUNT = 10;

bool isOnMap(const Game& game, const std::string& level) {
    const NodeData* node = game.levels.definitions.find(level);
    return node && node->type == NodeKind::level;
}

/// There are no prizes and no deck screen yet, so this lends what the wins would have brought:
/// the towers of the first stars, and half way through the chapter the second hero.
void lendRewards(const Game& game, BattleSetup& setup) {
    for (const NodeData* level : firstChapter(game)) {
        if (!game.levels.isDone(level->name)) continue;
        for (const Prize& prize : level->win.front()) {
            const std::string& name = prize.front();
            const CardDefinition* card = game.cardDefinitions.find(name);
            const bool isNew = std::ranges::count(setup.towerCards, name, &Card::name) == 0;
            if (card && card->cardType == CardKind::Defender && isNew)
                setup.towerCards.push_back({name});
        }
    }
    // The first battle's waves count on the two towers and the hero that its script will bring.
    if (setup.level == FIRST_LEVEL) setup.balance.startMoney += 250;
    if (game.levels.isDone("level5") && std::ranges::count(setup.selectedHeros, "Hero2") == 0) {
        setup.selectedHeros.emplace_back("Hero2");
    }
}

}  // namespace

std::vector<const NodeData*> firstChapter(const Game& game) {
    std::vector<const NodeData*> levels;
    for (int number = 1; number <= BATTLE_COUNT; ++number)
        levels.push_back(&game.levels.getLevelDataFile("level" + std::to_string(number)));
    return levels;
}

bool hasBattle(const Game& game, const std::string& level) {
    return isOnMap(game, level) || game.levelDefinitions.has(level);
}

void startBattle(Game& game, const std::string& level) {
    BattleSetup setup = isOnMap(game, level) ? startLevel(game, level) : playerSetup(game, level);
    lendRewards(game, setup);
    game.nextBattle = std::make_shared<BattleSetup>(std::move(setup));
    game.observer.dispatchEvent(SHOW_MENU, MENU_GAME);
}

}  // namespace ravel
