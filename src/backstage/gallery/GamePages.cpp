// A page of the gallery with the tank, and with small games that nothing in the game opens yet.
#include "backstage/DuelOpponent.h"
#include "backstage/gallery/Gallery.h"
#include "model/levels/LevelDefinitions.h"
#include "model/minigames/Medals.h"
#include "screens/minigames/DayGameMenu.h"
#include "screens/minigames/DuelPrize.h"
#include "screens/minigames/LuckyWheel.h"
#include "services/Localization.h"
#include "services/events/CardEvents.h"
#include "services/state/GameData.h"

namespace ravel::gallery {
namespace {

// The card passed last is also the first of the list, so both results are shown with the same five
// cards.
void prize(GalleryPage& page, DuelPrize::Result result) {
    const std::vector<Card> cards{{"Knight"}, {"Elf"}, {"Ninja"}, {"Healer"}, {"Shaman"}};
    page.top->add<DuelPrize>(page.game, result, cards, cards.front());
}

// Changes a BattlePlan of its own, made from that of "level2". `nextBattle` has to be set before
// the event, so that whoever answers it finds the plan.
void playWithTank(Game& game) {
    auto plan = std::make_shared<BattlePlan>(game.levelDefinitions.planOf("level2"));
    plan->rules.Elements = {"Tank"};
    game.nextBattle = plan;
    game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_GAME);
}

}  // namespace

// The buttons keep references to the page and the game. That works because the buttons are part of
// the page and go with it.
void games(GalleryPage& page) {
    page.setGrid(4, 6);
    Game& game = page.game;
    DuelOpponent::install(game);
    // The time is read at the tap, not when the page is filled, so the hour starts with each
    // opening.
    page.button("Chest road",
                [&page, &game] { page.top->add<DayGameMenu>(game, game.data.getTime() + HOUR); });
    page.button("New road", [&game] { game.chestRoad.resetData(); });
    page.button("Gems", [&game] { game.observer.dispatchEvent(ADD_GEM, 1000); });
    page.button("Wheel", [&page, &game] {
        page.top->add<LuckyWheel>(game, [](const WheelSpin&) {}, game.data.getTime() + HOUR);
    });
    page.button("Card duel",
                [&game] { game.observer.dispatchEvent(SHOW_MENU, MENU_CARD_GAME_SELECT); });
    page.button("Card won", [&page] { prize(page, DuelPrize::Result::Won); });
    page.button("Card lost", [&page] { prize(page, DuelPrize::Result::Lost); });
    // The number depends on how many medals are open: with none it is 1, with two it is 15.
    page.button("Medal", [&game] { game.medals.addMedal(game.medals.medalsOpened() * 7 + 1); });
    page.button("Tank", [&game] { playWithTank(game); });
    // Nine buttons come before this stand, so in four columns it gets row 2, column 1.
    const std::vector<int>& values = game.chestRoad.wheel.multipliers;
    page.stand("NumCounter").add<NumCounter>(game, values, [](int) {});
}

}  // namespace ravel::gallery
