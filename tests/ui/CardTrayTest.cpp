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

/// /// A strip with three cards at the bottom of the screen, and two empty slots above it.
struct Tray : testing::Test {
    Tray() {
        tray->setPosition({GW / 2, 650});
        for (const float x : {300.F, 500.F}) {
            const auto seat = game.stage.addAt<Group>({x, 300});
            seat->add<Shape>(Vec2{108, 138}, BLACK);
            tray->addSlot({.view = seat});
        }
        for (const Card& card : {KNIGHT, ELF, NINJA}) tray->addCard(card);
        const auto note = [this](const char* what) {
            return [this, what](const TrayItem& item) {
                news.push_back(what + (" " + item.card().name));
            };
        };
        const auto noteSlot = [this](const char* what) {
            return [this, what](const TrayItem& item, const TraySlot&) {
                news.push_back(what + (" " + item.card().name));
            };
        };
        tray->lifted.connect(note("lifted"));
        tray->returned.connect(note("returned"));
        tray->tapped.connect(note("tapped"));
        tray->takenOut.connect(noteSlot("taken out"));
        tray->laidIn.connect(noteSlot("laid in"));
    }

    static Vec2 slot(int number) { return {number == 0 ? 300.F : 500.F, 300}; }
    Vec2 inStrip(const Card& card) {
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
    void drag(Vec2 from, Vec2 to, Phase end = Phase::Ended) {
        touch(Phase::Began, from);
        for (int step = 1; step <= 10; ++step)
            touch(Phase::Moved, from + (to - from) * (static_cast<float>(step) / 10));
        touch(end, to);
        game.run(20);
    }
    std::vector<std::string> strip() const {
        std::vector<std::string> names;
        for (const Ref<TrayItem>& item : tray->items()) names.push_back(item->card().name);
        return names;
    }

    TestGame game;
    Ref<Group> top = game.stage.add<Group>();
    Ref<CardTray> tray = game.stage.add<CardTray>(game, top, CardTray::Look{});
    std::vector<std::string> news;
};

using testing::ElementsAre;

TEST_F(Tray, ACardIsLiftedBeyondTheEdgeAndChangesPlacesWithTheOneInTheSlot) {
    drag(inStrip(KNIGHT), inStrip(KNIGHT) + Vec2{200, 0});
    EXPECT_THAT(news, ElementsAre());

    drag(inStrip(KNIGHT), slot(0));
    drag(inStrip(ELF), slot(0));
    EXPECT_THAT(news, ElementsAre("lifted Knight", "laid in Knight", "lifted Elf",
                                  "taken out Knight", "returned Knight", "laid in Elf"));
    EXPECT_THAT(strip(), ElementsAre("Knight", "Ninja"));
    EXPECT_EQ(tray->slots()[0].item->card(), ELF);
}

TEST_F(Tray, WhatMissesItsSlotOrDoesNotFitReturns) {
    tray->fits = [this](const TrayItem& item, const TraySlot& to) {
        return item.card() != NINJA || &to == &tray->slots()[1];
    };
    tray->slots()[1].isOpen = false;
    for (const Vec2 place : {Vec2{400, 450}, slot(0), slot(1)}) drag(inStrip(NINJA), place);
    EXPECT_EQ(std::ranges::count(news, "returned Ninja"), 3);
    EXPECT_THAT(strip(), ElementsAre("Ninja", "Knight", "Elf"));
}

TEST_F(Tray, ACancelledTouchPutsTheCardBackWhereItWas) {
    drag(inStrip(ELF), slot(0), Phase::Cancelled);
    EXPECT_FALSE(tray->slots()[0].item);
    drag(inStrip(ELF), slot(0));
    drag(slot(0), slot(1), Phase::Cancelled);
    EXPECT_EQ(tray->slots()[0].item->card(), ELF);
    EXPECT_FALSE(tray->slots()[1].item);
}

TEST_F(Tray, ATapTellsOfACardWhereverItLies) {
    game.tap(inStrip(ELF));
    drag(inStrip(KNIGHT), slot(0));
    news.clear();
    game.tap(slot(0));
    EXPECT_THAT(news, ElementsAre("taken out Knight", "laid in Knight", "tapped Knight"));
}

TEST_F(Tray, ASecondFingerAndALockedCardMoveNothing) {
    tray->lock(*tray->items()[1]);
    drag(inStrip(ELF), slot(0));
    touch(Phase::Began, inStrip(KNIGHT));
    touch(Phase::Began, inStrip(NINJA), 1);
    touch(Phase::Moved, slot(1), 1);
    touch(Phase::Ended, slot(1), 1);
    touch(Phase::Moved, slot(0));
    touch(Phase::Ended, slot(0));
    EXPECT_THAT(news, ElementsAre("lifted Knight", "laid in Knight"));
}

TEST_F(Tray, WhatComesOrReturnsCanBeSeen) {
    for (int card = 0; card < 20; ++card) tray->addCard({"Healer"});
    drag(inStrip(KNIGHT), slot(0));
    const auto goToEnd = [this] {
        tray->lookAt(*tray->items().back());
        game.run(60);
        EXPECT_LT(inStrip(ELF).x, game.screen.left());
    };
    goToEnd();
    drag(slot(0), {700, 450});
    game.run(60);
    EXPECT_TRUE(game.screen.visible().contains(inStrip(KNIGHT)));
    goToEnd();
    tray->addNewCard({"Shaman"});
    game.run(60);
    EXPECT_TRUE(game.screen.visible().contains(inStrip({"Shaman"})));
}

TEST_F(Tray, HelpThatIsTooHighIsMadeToFit) {
    Ref<Node> help;
    tray->preview = [&](const TrayItem&) {
        const auto group = std::make_shared<Group>();
        help = group->add<Shape>(Vec2{300, GH + 60}, BLACK);
        return group;
    };
    touch(Phase::Began, inStrip(KNIGHT));
    game.run(60);
    ASSERT_TRUE(help);
    EXPECT_TRUE(game.screen.visible().grown(0.1F).contains(help->contentBounds()));
}

TEST_F(Tray, KnowsTheFirstCardsMoveAndThatAllItsPlacesAreFull) {
    tray->fits = [](const TrayItem& item, const TraySlot& place) {
        return (item.card() == NINJA) == (place.view->x > 400);
    };
    EXPECT_EQ(tray->firstMove()->slot, tray->slots()[0].view);
    drag(inStrip(ELF), slot(0));
    ASSERT_TRUE(tray->firstMove());
    EXPECT_EQ(tray->firstMove()->item->card(), KNIGHT);
    EXPECT_FALSE(tray->firstMove()->slot);
    EXPECT_EQ(tray->nextMove()->item->card(), NINJA);
}

TEST_F(Tray, ALessonShowsItsMoveUntilACardOfTheStripLiesInASlot) {
    drag(inStrip(KNIGHT), slot(0));
    tray->fits = [](const TrayItem& item, const TraySlot&) { return item.card() != NINJA; };
    HelpElements help(game, game.scope, game.stage);
    const Handle lesson = game.scope.start(showMove(game, tray, help));
    const auto tap = [this](Vec2 place) {
        touch(Phase::Began, place);
        touch(Phase::Ended, place);
    };
    tap(slot(0));
    EXPECT_EQ(news.back(), "tapped Knight");
    EXPECT_TRUE(lesson.isActive()) << "he has only looked at what lies there already";
    drag(slot(0), slot(1));
    EXPECT_TRUE(lesson.isActive()) << "he has only moved it";
    drag(inStrip(ELF), {700, 450});
    EXPECT_TRUE(lesson.isActive()) << "he has missed the slot";
    for (int card = 0; card < 20; ++card) tray->addNewCard(NINJA);
    game.run(60);
    EXPECT_TRUE(game.screen.visible().contains(inStrip(ELF))) << "they have pushed it aside";
    tray->lookAt(*tray->items().front());
    game.run(60);
    EXPECT_FALSE(game.screen.visible().contains(inStrip(ELF))) << "he looks at others";
    Copier(game).watch(400);
    EXPECT_FALSE(lesson.isActive());
    EXPECT_EQ(tray->slots()[0].item->card(), ELF);
}

}  // namespace
}  // namespace ravel
