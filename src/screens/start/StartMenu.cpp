/*
 * Builds the title screen and decides where play goes from it. The start button opens the window
 * with the saved games; when a game has been loaded there, play() leads to the first battle or to
 * the map. Where the device reports isWin, buttons for the window are added too: a click on a mode
 * button changes the device, and showWindowMode() then copies the device's state to the game data
 * and the buttons.
 */
#include "screens/start/StartMenu.h"

#include "engine/Device.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "screens/start/SaveSystem.h"
#include "services/Localization.h"
#include "services/constants/NewGame.h"
#include "services/events/ScreenEvents.h"
#include "services/state/GameData.h"
#include "ui/Btn.h"
#include "ui/Edges.h"
#include "ui/SoundMenu.h"
#include "ui/WideScene.h"

namespace ravel {

StartMenu::StartMenu(Game& game, Group& parent) : Screen(game, parent) {
    addWideScene(game, *view, SCREEN_CENTRE, TITLE_SCENE);
    const auto chooseSlot = [this] {
        scope.own(this->game.stage.add<SaveSystem>(this->game, [this] { play(); }));
    };
    const auto start =
        view->addAt<Btn>({GW / 2, 712}, game, "start", game.texts.getText("b_start"), chooseSlot);
    start->sound = "sndButtonClick";
    start->setScale(1.3F);

    const ScreenGeometry& screen = game.screen;
    const Vec2 corner{screen.left() + screen.SAFE_X + 115, screen.SAFE_Y + 50};
    keepAtEdge(game, *view->addAt<SoundMenu>(corner, game), Edge::Left);
    if (game.device.facts.isWin) addWindowButtons();
}

void StartMenu::addWindowButtons() {
    const auto corner = view->addAt<Group>({game.screen.right() - game.screen.SAFE_X, 50});
    keepAtEdge(game, *corner, Edge::Right);
    // Both mode buttons stand on the same spot, since showWindowMode() leaves just one of them
    // visible.
    toFullScreen_ = corner->addAt<BtnNew>({-125, 0}, game, "buttons/fullScreen",
                                          [this] { setFullScreen(true); });
    toWindow_ = corner->addAt<BtnNew>({-125, 0}, game, "buttons/normalScreen",
                                      [this] { setFullScreen(false); });
    corner->addAt<BtnNew>({-50, 0}, game, "buttons/close", [this] { game.device.quit(); })->name =
        "quit";
    // Comes after both mode buttons are made, because it ends in showWindowMode(), which
    // dereferences them.
    setFullScreen(true);
    // The player can also change the mode with the keyboard.
    game.device.resized.connect(scope, [this] { showWindowMode(); });
}

void StartMenu::setFullScreen(bool isFull) {
    game.device.setFullScreen(isFull);
    showWindowMode();
}

void StartMenu::showWindowMode() {
    // Asks the device for its state instead of relying on a click, so a change by keyboard shows
    // the right button too.
    game.data.isFullScrin = game.device.isFullScreen();
    toFullScreen_->isVisible = !game.data.isFullScrin;
    toWindow_->isVisible = game.data.isFullScrin;
}

void StartMenu::play() {
    game.nextBattle.reset();  // it may belong to another slot
    // A slot without the first level done skips the map and goes straight into that battle.
    if (!game.levels.isDone(FIRST_LEVEL)) return startBattle(game, FIRST_LEVEL);
    game.observer.dispatchEvent(SHOW_MENU, MENU_MAP);
}

}  // namespace ravel
