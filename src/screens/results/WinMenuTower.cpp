/*
 * Grants the prizes of a won floor and shows them. `settleTowerWin` calls `winFloor` at once and
 * returns a callback that opens the window with a copy of the win. In the window, `play` shows the
 * crystals first, then the cards and the buttons.
 */
#include "screens/results/WinMenuTower.h"

#include "battle/GameEngine.h"
#include "model/levels/BattleSetup.h"
#include "model/map/LevelsManager.h"
#include "services/Localization.h"

namespace ravel {

WinMenuTower::WinMenuTower(Game& game, const FloorWin& win)
    : RewardSequence(game, game.texts.getText("victory"), {600, 544}) {
    addVictory(-4);
    placeMarks(win.crystals, "menu/winMenu/crystal", "sndKrystal");
    addContinue("continueBig", [] {});
    addRestart([] {}, Restart::AtOnce);
    scope.start(play(win));
}

Task WinMenuTower::play(FloorWin win) {
    co_await opened();
    body->addAt<Image>({0, 186}, game.pictures.get("menu/winMenu/SundukBack"), 0.9F);
    co_await showStars(win.crystals);
    // The cards run as a task of their own, so the buttons come two seconds later even if the
    // cards aren't finished.
    scope.start(showCards(win.cards, ""));
    co_await ms(2000);
    placeButtons();
}

Callback settleTowerWin(Game& game, GameEngine& battle, const BattleResult& result) {
    const FloorWin win = winFloor(game, game.levels.getLevelDataFile(battle.setup.node),
                                  result.monstersTotal - result.lives);
    return [&game, &battle, win] { battle.mcMenuContainer->add<WinMenuTower>(game, win); };
}

}  // namespace ravel
