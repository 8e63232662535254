#include "screens/results/SideWinMenu.h"

#include "battle/GameEngine.h"
#include "model/levels/BattleSetup.h"
#include "model/map/LevelsManager.h"
#include "screens/cards/ShowCardsMenu.h"
#include "services/Localization.h"

namespace ravel {

SideWinMenu::SideWinMenu(Game& game, const SideWin& win, SelectOne::OnPick onPick)
    : RewardSequence(game, game.texts.getText("victory"), {600, win.stars > 0 ? 544.F : 400.F}) {
    addVictory(win.stars > 0 ? -4 : 8);
    addStarSlots(win.stars);
    addContinue("continueBig", [] {});
    scope.start(play(win, std::move(onPick)));
}

Task SideWinMenu::play(SideWin win, SelectOne::OnPick onPick) {
    co_await opened();
    // If the player can pick a prize, the next window covers the star, so it is shown for longer.
    if (win.stars > 0) co_await showStars(win.stars, win.offer.empty() ? 500 : 1000);
    co_await showHeroes(win.reward.heroes);
    co_await showCards(win.reward.cards);
    if (!win.reward.cards.empty()) co_await ms(500);  // time to look at them
    offerDoubling(win.reward.cards);
    co_await showChoice(win.offer, std::move(onPick));
    co_await cardsShown(game, win.chest);
    growButtons();
}

Callback settleSideWin(Game& game, GameEngine& battle, SideRule settle, SidePick pick) {
    // A tester may fight at a place that isn't open; then nothing is won.
    SideWin win;
    if (game.levels.getLevelData(battle.setup.node))
        win = settle(game, game.levels.getLevelDataFile(battle.setup.node));
    return [&game, &battle, win, pick] {
        battle.mcMenuContainer->add<SideWinMenu>(
            game, win, [&game, pick, place = battle.setup.node](const auto& card) {
                if (pick) pick(game, game.levels.getLevelDataFile(place), card);
            });
    };
}

}  // namespace ravel
