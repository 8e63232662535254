/*
 * Drives a card tray on the stage of a real game through touches, and checks the events it
 * reports, the cards left in its strip and those in its slots. The fixture writes the tray's
 * signals into one list of strings, so that a test can compare their order across signals. The
 * fixture's own touches are each followed by a frame, and its drags by twenty more, so that the
 * tray can react before the checks. The last test runs a lesson on top of the tray.
 */
#include <gmock/gmock.h>

#include "engine/Shape.h"
#include "support/CopyHand.h"
#include "ui/CardTray.h"
#include "ui/TrayLesson.h"

namespace ravel {
namespace {

using Phase = Touch::Phase;

const Card KNIGHT{"Knight"};
const Card ELF{"Elf"};
const Card NINJA{"Ninja"};

/// A strip with three cards at the bottom of the screen, and two empty slots above it.
struct Tray : testing::Test {
    Tray() {
        tray->setPosition({GW / 2, 650});
        for (const float x : {300.F, 500.F}) {
            const auto slot = game.stage.addAt<Group>({x, 300});
            slot->add<Shape>(Vec2{108, 138}, BLACK);
            tray->addSlot({.view = slot});
        }
        for (const Card& card : {KNIGHT, ELF, NINJA}) tray->addCard(card);
        const auto note = [this](const char* what) {
            return [this, what](const TrayItem& item) {
                // The brackets matter: they make a std::string first, whereas two character
                // pointers can't be added.
                events.push_back(what + (" " + item.card().name));
            };
        };
        const auto noteSlot = [this](const char* what) {
            return [this, what](const TrayItem& item, const TraySlot&) {
                events.push_back(what + (" " + item.card().name));
            };
        };
        tray->lifted.connect(note("lifted"));
        tray->returned.connect(note("returned"));
        tray->tapped.connect(note("tapped"));
        tray->takenOut.connect(noteSlot("taken out"));
        tray->laidIn.connect(noteSlot("laid in"));
    }

    static Vec2 slotPlace(int number) { return {number == 0 ? 300.F : 500.F, 300}; }
    // Asks for the place anew at each call, because cards shift when one leaves, returns or is
    // scrolled. A missing card fails the test but doesn't stop it.
    Vec2 placeInStrip(const Card& card) {
        for (const Ref<TrayItem>& item : tray->items()) {
            if (item->card() == card) return item->view->localToContent({});
        }
        ADD_FAILURE() << card.name << " is not in the strip";
        return {};
    }
    void touch(Phase phase, Vec2 point, int finger = 0) {
        game.stage.touch(phase, finger, point);
        game.run(1);
    }
    // Moves in ten equal steps, so a drag over 200 passes a point every 20, as a real finger
    // would, instead of jumping to its goal.
    void drag(Vec2 from, Vec2 to, Phase end = Phase::Ended) {
        touch(Phase::Began, from);
        for (int step = 1; step <= 10; ++step)
            touch(Phase::Moved, from + (to - from) * (static_cast<float>(step) / 10));
        touch(end, to);
        game.run(20);
    }
    std::vector<std::string> namesInStrip() const {
        std::vector<std::string> names;
        for (const Ref<TrayItem>& item : tray->items()) names.push_back(item->card().name);
        return names;
    }

    // Has to stay the first member, since the group and the tray below are created on its stage.
    TestGame game;
    Ref<Group> top = game.stage.add<Group>();
    Ref<CardTray> tray = game.stage.add<CardTray>(game, top, CardTray::Look{});
    std::vector<std::string> events;
};

using testing::ElementsAre;

TEST_F(Tray, ACardIsLiftedAtTheStripsEdgeAndReplacesTheOneInTheSlot) {
    // A sideways drag that stays within the strip lifts no card.
    drag(placeInStrip(KNIGHT), placeInStrip(KNIGHT) + Vec2{200, 0});
    EXPECT_THAT(events, ElementsAre());

    drag(placeInStrip(KNIGHT), slotPlace(0));
    drag(placeInStrip(ELF), slotPlace(0));
    // The old card leaves the slot and is back in the strip before the new one is laid in.
    EXPECT_THAT(events, ElementsAre("lifted Knight", "laid in Knight", "lifted Elf",
                                    "taken out Knight", "returned Knight", "laid in Elf"));
    EXPECT_THAT(namesInStrip(), ElementsAre("Knight", "Ninja"));
    EXPECT_EQ(tray->slots()[0].item->card(), ELF);
}

TEST_F(Tray, ACardThatMissesItsSlotOrDoesNotFitReturns) {
    // The Ninja fits only the right slot, which is closed below. So the three drags end beside the
    // slots, on a slot that doesn't fit and on one that is closed.
    tray->fits = [this](const TrayItem& item, const TraySlot& to) {
        return item.card() != NINJA || &to == &tray->slots()[1];
    };
    tray->slots()[1].isOpen = false;
    for (const Vec2 place : {Vec2{400, 450}, slotPlace(0), slotPlace(1)})
        drag(placeInStrip(NINJA), place);
    EXPECT_EQ(std::ranges::count(events, "returned Ninja"), 3);
    // A card that returns goes to the front of the strip, not to its old place.
    EXPECT_THAT(namesInStrip(), ElementsAre("Ninja", "Knight", "Elf"));
}

TEST_F(Tray, ACancelledTouchPutsTheCardBackWhereItWas) {
    drag(placeInStrip(ELF), slotPlace(0), Phase::Cancelled);
    EXPECT_FALSE(tray->slots()[0].item);
    drag(placeInStrip(ELF), slotPlace(0));
    // The same for a card that comes from a slot: it goes back to that slot, not to the strip.
    drag(slotPlace(0), slotPlace(1), Phase::Cancelled);
    EXPECT_EQ(tray->slots()[0].item->card(), ELF);
    EXPECT_FALSE(tray->slots()[1].item);
}

TEST_F(Tray, ATapOnACardIsReportedWhereverItLies) {
    game.tap(placeInStrip(ELF));
    drag(placeInStrip(KNIGHT), slotPlace(0));
    events.clear();
    game.tap(slotPlace(0));
    // Even a tap takes the card out of its slot and lays it back, and only then counts as a tap.
    EXPECT_THAT(events, ElementsAre("taken out Knight", "laid in Knight", "tapped Knight"));
}

TEST_F(Tray, ASecondFingerAndALockedCardMoveNothing) {
    // Item 1 is the Elf, so the drag in the next line must leave no event.
    tray->lock(*tray->items()[1]);
    drag(placeInStrip(ELF), slotPlace(0));
    touch(Phase::Began, placeInStrip(KNIGHT));
    // The second finger goes through a whole drag while the first still holds the Knight.
    touch(Phase::Began, placeInStrip(NINJA), 1);
    touch(Phase::Moved, slotPlace(1), 1);
    touch(Phase::Ended, slotPlace(1), 1);
    touch(Phase::Moved, slotPlace(0));
    touch(Phase::Ended, slotPlace(0));
    EXPECT_THAT(events, ElementsAre("lifted Knight", "laid in Knight"));
}

TEST_F(Tray, TheStripScrollsToACardThatIsAddedOrReturns) {
    // Makes the strip much wider than the screen, so that it has something to scroll.
    for (int card = 0; card < 20; ++card) tray->addCard({"Healer"});
    drag(placeInStrip(KNIGHT), slotPlace(0));
    const auto goToEnd = [this] {
        tray->lookAt(*tray->items().back());
        game.run(60);
        // Makes sure that the front of the strip is really out of sight; otherwise the checks
        // after it would prove nothing.
        EXPECT_LT(placeInStrip(ELF).x, game.screen.left());
    };
    goToEnd();
    // Ends beside both slots, so the Knight returns to the front of the strip.
    drag(slotPlace(0), {700, 450});
    game.run(60);
    EXPECT_TRUE(game.screen.visible().contains(placeInStrip(KNIGHT)));
    goToEnd();
    tray->addNewCard({"Shaman"});
    game.run(60);
    EXPECT_TRUE(game.screen.visible().contains(placeInStrip({"Shaman"})));
}

TEST_F(Tray, APreviewThatIsTooHighIsMadeToFit) {
    Ref<Node> help;
    tray->preview = [&](const TrayItem&) {
        const auto group = std::make_shared<Group>();
        help = group->add<Shape>(Vec2{300, GH + 60}, BLACK);
        return group;
    };
    // The finger stays down, as the preview is examined while the card is held.
    touch(Phase::Began, placeInStrip(KNIGHT));
    game.run(60);
    ASSERT_TRUE(help);
    // The small margin allows for rounding when the preview is scaled.
    EXPECT_TRUE(game.screen.visible().grown(0.1F).contains(help->contentBounds()));
}

TEST_F(Tray, FindsAMoveForTheFirstCardWithoutASlotIfAllThatFitAreFull) {
    // The slots are at x 300 and 500, so the Ninja fits only the right one and the others only the
    // left.
    tray->fits = [](const TrayItem& item, const TraySlot& place) {
        const bool isRightSlot = place.view->x > 400;
        return item.card() == NINJA ? isRightSlot : !isRightSlot;
    };
    EXPECT_EQ(tray->firstMove()->slot, tray->slots()[0].view);
    drag(placeInStrip(ELF), slotPlace(0));
    ASSERT_TRUE(tray->firstMove());
    EXPECT_EQ(tray->firstMove()->item->card(), KNIGHT);
    // With the Elf in the left slot, the Knight has nowhere to go, so his move names no slot. The
    // next move skips him for the Ninja, whose slot is free.
    EXPECT_FALSE(tray->firstMove()->slot);
    EXPECT_EQ(tray->nextMove()->item->card(), NINJA);
}

TEST_F(Tray, ALessonShowsAMoveUntilACardIsDraggedFromTheStripIntoASlot) {
    drag(placeInStrip(KNIGHT), slotPlace(0));
    // The Knight is in a slot and the Ninja fits none, which leaves the Elf as the card to show.
    tray->fits = [](const TrayItem& item, const TraySlot&) { return item.card() != NINJA; };
    HelpElements help(game, game.scope, game.stage);
    const Handle lesson = game.scope.start(showMove(game, tray, help));
    // Unlike `game.tap`, this lets a frame pass while the finger is down, so the lesson runs while
    // the card is out of its slot.
    const auto tap = [this](Vec2 place) {
        touch(Phase::Began, place);
        touch(Phase::Ended, place);
    };
    tap(slotPlace(0));
    EXPECT_EQ(events.back(), "tapped Knight");
    EXPECT_TRUE(lesson.isActive())
        << "the player has only tapped a card that was in the slot already";
    drag(slotPlace(0), slotPlace(1));
    EXPECT_TRUE(lesson.isActive()) << "the player has only moved that card to the other slot";
    drag(placeInStrip(ELF), {700, 450});
    EXPECT_TRUE(lesson.isActive()) << "the player has missed the slot";
    // None of these fits a slot, so the lesson has to stay with the Elf.
    for (int card = 0; card < 20; ++card) tray->addNewCard(NINJA);
    game.run(60);
    EXPECT_TRUE(game.screen.visible().contains(placeInStrip(ELF)))
        << "the lesson scrolls back to the card that new ones have pushed aside";
    tray->lookAt(*tray->items().front());
    game.run(60);
    EXPECT_FALSE(game.screen.visible().contains(placeInStrip(ELF)))
        << "the player looks at other cards";
    Copier(game).watch(400);
    EXPECT_FALSE(lesson.isActive());
    // The left slot was free again since the Knight moved to the right one.
    EXPECT_EQ(tray->slots()[0].item->card(), ELF);
}

}  // namespace
}  // namespace ravel
