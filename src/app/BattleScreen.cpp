#include "app/BattleScreen.h"

#include "engine/Blur.h"
#include "engine/Device.h"
#include "model/map/LevelsManager.h"
#include "screens/results/BattleMenus.h"
#include "services/LoadSave.h"

namespace ravel {

BattleScreen::BattleScreen(Game& game, Group& parent)
    : Screen(game, parent), battle(game, *view, *game.nextBattle, *this) {
    const auto pause = [this] {
        if (!battle.isPause() && !battle.isGameOwer()) battle.showPauseMenu();
    };
    game.device.suspended.connect(scope, pause);
    game.stage.onBack(scope, pause);
}

void BattleScreen::showPauseMenu(GameEngine& paused, const Token& pause) {
    paused.mcMenuContainer->add<PauseMenu>(game, pause);
}

void BattleScreen::showResult(GameEngine& ended, const BattleResult& result) {
    const auto blur = ended.mcMenuContainer->add<Blur>(ended.subBackModel);
    blur->toBack();
    scope.tweenFrom(blur, ms(400), {.alpha = 0});
    if (!result.isWon) {
        ended.mcMenuContainer->add<LoseMenu>(game);
        return;
    }
    const int stars = starsFor(result.lives, result.monstersTotal);
    {
        // Stored before it is shown, together with whatever the news of it brings.
        const SaveScope oneSave(game.saves);
        NodeRecord& node = game.levels.addLevel(ended.setup.node);
        node.progress = std::max(node.progress, stars);
        game.observer.dispatchEvent(WIN_MAP_LEVEL, {node.name, 0, stars});
        game.saves.save();
    }
    ended.mcMenuContainer->add<WinMenu>(game, stars);
}

}  // namespace ravel
