#include "app/BattleScreen.h"

#include "engine/Blur.h"
#include "engine/Device.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "screens/map/NodeKinds.h"
#include "screens/results/BattleMenus.h"
#include "screens/results/Wasted.h"
#include "ui/Pay.h"

namespace ravel {

BattleScreen::BattleScreen(Game& game, Group& parent)
    : Screen(game, parent), battle(game, *view, *game.nextBattle, *this) {
    game.device.suspended.connect(scope, [this] { pause(); });
    game.stage.onBack(scope, [this] { pause(); });
}

void BattleScreen::onCurtain(Curtain curtain) {
    if (curtain == Curtain::Closing) hidden_ = battle.pauseGame();
    if (curtain != Curtain::Gone) return;
    hidden_.reset();
    if (std::exchange(hasTurnedAway_, false)) pause();
}

void BattleScreen::pause() {
    hasTurnedAway_ = hidden_ != nullptr;
    if (!battle.isPause() && !battle.isGameOwer()) battle.showPauseMenu();
}

BattleMusic BattleScreen::music() const {
    BattleMusic music;
    // First asked while `battle` is still being made.
    if (const NodeData* node = game.levels.definitions.find(game.nextBattle->node)) {
        music.start = node->START_MUSIC.value_or(music.start);
        music.game = node->GAME_MUSIC.value_or(music.game);
        music.last = node->LAST_MUSIC.value_or(music.last);
    }
    return music;
}

void BattleScreen::showPauseMenu(GameEngine& paused, const Token& pause) {
    const auto menu = paused.mcMenuContainer->add<PauseMenu>(game, stateOf(paused), pause);
    if (game.flags.isTest) snapshots_.showMenu(*menu->body, Vec2{50, 70} - SCREEN_CENTRE);
}

Callback BattleScreen::settleResult(GameEngine& ended, const BattleResult& result) {
    const Callback show = ravel::settleResult(game, ended, result);
    return [this, &ended, show] {
        const auto blur = ended.mcMenuContainer->add<Blur>(ended.subBackModel);
        blur->toBack();
        scope.tweenFrom(blur, ms(400), {.alpha = 0});
        show();
    };
}

void BattleScreen::showGemShop(GameEngine&, const Callback& closed) { openGemShop(game, closed); }

void BattleScreen::showWasted(GameEngine& ended, const Callback& done) {
    ravel::showWasted(ended, done);
}

}  // namespace ravel
