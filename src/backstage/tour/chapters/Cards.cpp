// Shows cards in the gallery, then lets a player fill his deck.
#include "backstage/tour/Tour.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/heroes/HeroDataManager.h"
#include "model/map/LevelBattle.h"
#include "services/events/ScreenEvents.h"
#include "services/state/GameData.h"

namespace ravel::chapters {
namespace {

// Needs the gallery to be open. Each card's window is closed before the next one opens, and
// `Knight` is also shown at another level and with a spell.
void lookAtCards(Tour& tour) {
    tour.tap("page Cards");
    for (const std::string card : {"Knight", "KnightHead", "RabitFall", "G50"}) {
        tour.tap("show " + card);
        tour.picture(card);
        if (card == "Knight") {
            tour.tap("level 7");
            tour.tap("KnightStunSpell");
            tour.picture("Knight 7");
        }
        tour.tap("buttons/close");
        tour.wait(ms(600));
    }
    tour.tap("Gems or film");
    tour.picture("gems or film");
    tour.tap("buttons/close");
    tour.wait(ms(900));
    tour.tap("Chest");
    tour.picture("chest contents", ms(1500));
    const Vec2 rare = tour.waitFor("chance MYSTYCAL")->localToContent({});
    // Holds the finger down while the picture is taken. A tap would lift it before that.
    tour.game().stage.touch(Touch::Phase::Began, 0, rare);
    tour.picture("rarity");
    tour.game().stage.touch(Touch::Phase::Ended, 0, rare);
    tour.tap("buttons/close");
    tour.wait(ms(600));
    tour.tap("Pick one");
    // The settling times add up: this picture comes 900 ms after the tap, and the next one 3000 ms
    // after this.
    tour.picture("cards fall in", ms(900));
    tour.picture("pick one", ms(3000));
    tour.tap("Knight");
    tour.picture("picked", ms(1300));
    tour.wait(ms(3000));
    // Three pictures of one animation, each taken later in its course. The last window is left
    // open.
    tour.tap("Reveal");
    tour.picture("flying", ms(800));
    tour.picture("turned", ms(900));
    tour.picture("all there", ms(10'000));
}

void dragIntoSlot(Tour& tour) {
    tour.tap("page Tray");
    tour.picture("tray");
    const Vec2 head = tour.waitFor("slot head")->localToContent({});
    tour.drag(tour.waitFor("RedHead")->localToContent({}), head);
    tour.picture("equipped");
}

// Wins four battles so that `level5` is next, then grants the cards and a second hero before the
// deck opens, so that there is something to drag.
void layOutDeck(Tour& tour) {
    tour.startAtMap();
    Game& game = tour.game();
    tour.winRoad(4);
    game.cards.grantCards(
        game.cardTypes.getCards({"Knight", "Healer", "Shaman", "FatMan", "Naruto", "DarkElf"}));
    game.heroes.addHeroByName("Hero2");
    prepareLevel(game, "level5");
    // Set directly, because the game is already running. The deck must open with it to give the
    // lesson.
    game.data.isShowHelp = true;
    game.observer.dispatchEvent(SHOW_MENU, MENU_CARDS);
    tour.waitFor("slot 1");
    tour.picture("first lesson", ms(3500));
    tour.tap(SCREEN_CENTRE);
    tour.picture("shown how", ms(1500));

    // Looks the node up again at each call, because a drag can change the layout and an old
    // position would miss.
    const auto middleOf = [&](const char* name) { return tour.waitFor(name)->localToContent({}); };
    tour.drag(middleOf("Healer"), middleOf("slot 1"));
    tour.drag(middleOf("Hero2"), middleOf("hero slot 2"));
    tour.picture("other deck", ms(5000));
    // Checks both drags: `Healer` must be in the deck, and `Hero2` must have joined the first
    // hero, which makes two.
    tour.expect(game.cards.isTowerCard({"Healer"}) && game.heroes.selectedHeros.size() == 2,
                "the cards and heroes in the deck come along");
    game.data.isShowHelp = false;
    // During the lesson, the deck leads only into the battle. Opened again, it has buttons to other
    // rooms.
    game.observer.dispatchEvent(SHOW_MENU, MENU_CARDS);
    tour.waitFor("grade");
    tour.wait(ms(2000));
    for (const char* held : {"Shaman", "hero slot 1"}) {
        game.stage.touch(Touch::Phase::Began, 0, middleOf(held));
        tour.picture(std::string("places for ") + held, ms(500));
        // Cancelled and not ended, so that letting go counts neither as a tap nor as a drop, and
        // the deck stays as it is for the next card.
        game.stage.touch(Touch::Phase::Cancelled, 0, middleOf(held));
    }
    tour.tap("grade");
    tour.picture("training on the way");
    tour.tap("buttons/close");
    tour.wait(ms(500));
    // The deck still has free slots, so the game asks before it goes on, and `yes` confirms.
    tour.tap("start");
    tour.picture("room for more");
    tour.tap("yes");
    // Compares the plan of the coming battle with the deck that was laid out, so a card lost on
    // the way would show here.
    tour.waitFor("the battle has the deck",
                 [&] { return game.nextBattle->deck == game.cards.towerTypes(); });
}

void cards(Tour& tour) {
    tour.start({}, "gallery");
    lookAtCards(tour);
    // The first part ends with a window still open, so the gallery is started afresh for the tray.
    tour.start({}, "gallery");
    dragIntoSlot(tour);
    layOutDeck(tour);
}

const TourChapter CHAPTER{"cards", cards};

}  // namespace
}  // namespace ravel::chapters
