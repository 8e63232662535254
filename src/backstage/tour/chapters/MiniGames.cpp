// Plays the small games that nothing in the game opens yet, each to its end.
#include "backstage/tour/Extras.h"
#include "backstage/tour/Tour.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/minigames/ChestRoad.h"
#include "model/minigames/DuelRules.h"
#include "services/events/CardEvents.h"
#include "ui/CardTray.h"

namespace ravel::chapters {
namespace {

// Starts the tour anew in the gallery, so that a game doesn't depend on the windows that the one
// before has left open.
void openGames(Tour& tour) {
    tour.start({}, "gallery");
    tour.tap("page Games");
}

bool isShown(const Tour& tour, const char* name) { return tour.game().stage.find(name) != nullptr; }

// ---- the Chest Road

void spin(Tour& tour, const std::string& picture) {
    tour.tap("start road");
    tour.picture(picture);
    // On the first spin the position is still 0, and the x10 button is left alone. Later spins tap
    // it and take one more picture.
    if (tour.game().chestRoad.position() > 0) {
        tour.tap("x10");
        tour.picture(picture + "-times-10");
    }
    tour.tap("spin wheel");
    tour.wait(ms(5500));
    // Taken without settling time, because the wheel is still turning and is stopped by the next
    // tap.
    tour.picture(picture + "-turns", ms(0));
    tour.tap("stop");
    tour.waitFor("the wheel has left", [&] { return !isShown(tour, "wheel window"); }, ms(40'000));
}

void openChests(Tour& tour, const std::string& picture) {
    tour.wait(ms(4000));
    tour.picture(picture);
    // The chest is looked up again in each pass, since scrolling moves it and opening it changes
    // the road. The loop ends when no node has this name any more.
    while (const Ref<Node> chest = tour.game().stage.find("reached chest")) {
        // Scrolls towards the chest. The last chest can't come nearer to the middle, as it lies at
        // the road's upper end.
        const float away = std::clamp(GH / 2 - chest->localToContent({}).y, -500.F, 500.F);
        // A chest within 250 of the middle is tapped where it is. Otherwise the finger moves by
        // the distance that is missing: for 400, from 200 before the middle to 200 behind it. The
        // limit must stay wide enough for the last chest, or the scrolling would never end.
        if (std::abs(away) > 250) {
            tour.drag({80, (GH - away) / 2}, {80, (GH + away) / 2}, frames(10));
            tour.wait(ms(1000));
            continue;
        }
        tour.tap("reached chest");
        tour.picture(picture + "-opened", ms(1600));
        tour.pressBack();
        tour.wait(ms(600));
    }
}

void walkTheRoad(Tour& tour) {
    openGames(tour);
    Game& game = tour.game();
    game.observer.dispatchEvent(ADD_GEM, 10'000);
    tour.tap("Chest road");
    tour.picture("road");
    tour.tap("dayGameChest1");
    tour.picture("chest-contents", ms(1500));
    tour.pressBack();
    tour.wait(ms(600));

    // Counted before the first spin, so that the check at the end covers the chests of all walks.
    const std::size_t cards = game.cards.cards().size();
    spin(tour, "wheel");
    openChests(tour, "first-walk");
    while (game.chestRoad.position() < game.chestRoad.length()) {
        spin(tour, "paid-wheel");
        openChests(tour, "next-walk");
    }
    tour.expect(game.cards.cards().size() > cards, "the chests have paid");
    tour.expect(!isShown(tour, "start road"), "nothing is left to walk");
    tour.tap("buttons/close");
    tour.wait(ms(600));
    tour.expect(!isShown(tour, "chest road"), "the road can be left");
}

// ---- the card duel

void layOutDeck(Tour& tour) {
    // The tray itself names the next card and its slot, so nothing here depends on the layout. It
    // is asked again after each drag, and the move is checked before its card and slot are used.
    for (int place = 1; place <= DuelDeck::SIZE; ++place) {
        const auto tray = std::dynamic_pointer_cast<CardTray>(tour.waitFor("duel tray"));
        const auto move = tray->nextMove();
        tour.expect(move.has_value(), "there are cards left");
        tour.drag(move->item->view->localToContent({}), move->slot->localToContent({}));
        tour.wait(ms(600));
    }
}

void playDuel(Tour& tour) {
    Game& game = tour.game();
    // The player doesn't have to lay his last card himself.
    for (int turn = 1; turn < DuelDeck::SIZE; ++turn) {
        tour.waitFor("my turn", ms(30'000));
        const Ref<Node> card = game.stage.find("card " + std::to_string(turn));
        // A cell that can't be found under its name counts as taken. If cells 1 and 2 are gone,
        // the card goes to cell 3. The break keeps it to one card per turn.
        for (int cell = 1; cell <= DuelRules::CELLS; ++cell) {
            const Ref<Node> free = game.stage.find("cell " + std::to_string(cell));
            if (!free) continue;
            tour.drag(card->localToContent({}), free->localToContent({}));
            break;
        }
        if (turn == 2) tour.picture("duel", ms(300));
        // Without this wait, the next pass could still find the old "my turn" and drag a card too
        // early.
        tour.waitFor("the move counts", [&] { return !isShown(tour, "my turn"); });
    }
    tour.waitFor("duel over", ms(30'000));
    tour.picture("duel-over", ms(1000));
}

void playCards(Tour& tour) {
    openGames(tour);
    // Grants one card for each place in the deck, so that layOutDeck doesn't run out of cards.
    for (int copy = 0; copy < DuelDeck::SIZE; ++copy)
        tour.game().cards.grantCards(tour.game().cardTypes.getCards({"Knight"}));
    tour.tap("Card duel");
    tour.waitFor("start duel");
    tour.picture("duel-deck", ms(2500));
    layOutDeck(tour);
    tour.picture("duel-deck-full");
    tour.tap("start duel");
    tour.waitFor("card 1");
    tour.picture("duel-begins", ms(900));
    playDuel(tour);
    tour.tap("yes");
    tour.waitFor("start duel");
}

void turnCardsOver(Tour& tour) {
    openGames(tour);
    tour.tap("Card won");
    tour.picture("face-down");
    tour.tap("face down 2");
    tour.picture("card-won", ms(3300));
    tour.wait(ms(4000));
    tour.tap("Card lost");
    tour.picture("card-lost", ms(4500));
    tour.wait(ms(4000));
    // Both medals are asked for before the first picture, so the second one is pictured after the
    // first has had its time.
    for (int medal = 0; medal < 2; ++medal) tour.tap("Medal");
    tour.picture("medal", ms(1500));
    tour.picture("next-medal", ms(4500));
}

// ---- the tank

void sendTank(Tour& tour) {
    openGames(tour);
    tour.tap("Tank");
    // The first tap only shows which enemies will come; the second calls them.
    for (int taps = 0; taps < 2; ++taps) tour.tap("wave 1");
    const Ref<Node> tank = tour.waitFor("tank");
    // The centre is worked out from the tank's present position, so the picture follows the tank
    // as it drives.
    tour.film("tank-comes", {.centre = [tank] { return tank->localToContent({0, -30}); },
                             .shots = 12,
                             .framesApart = 10});
    GameEngine& battle = tour.battle();
    // Puts five orcs on the road, at the points 30, 36, 42, 48 and 54. The last man in the array
    // then serves as the sign of a hit, as soon as his health is below its maximum.
    for (int point = 30; point < 60; point += 6) putOnRoad(battle, SMALL_ORC, point);
    const GameUnit& last = *battle.manArray().back();
    tour.waitFor("the tank hits", [&] { return last.hp < last.maxHp; }, ms(20'000));
    tour.picture("tank-hits", ms(0));
    tour.waitFor("the tank has left", [&] { return !isShown(tour, "tank"); }, ms(20'000));
}

void miniGames(Tour& tour) {
    walkTheRoad(tour);
    playCards(tour);
    turnCardsOver(tour);
    sendTank(tour);
}

const TourChapter CHAPTER{"mini-games", miniGames};

}  // namespace
}  // namespace ravel::chapters
