/*
 * Plays the forge window in a simulated game: cards are handed out, frames are run, named nodes
 * are tapped or dragged, and gems, the forge's record or the stage are checked afterwards. The
 * tests on prices switch help off, because the lesson makes the first forging free. ForgeLesson
 * and the fixture built on it leave help on and follow the lesson. Running frames moves the
 * window, while advancing the calendar lets the forging time go by.
 */
#include <nlohmann/json.hpp>

#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/map/Forge.h"
#include "model/map/LevelsManager.h"
#include "screens/cards/ForgeMenu.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/CopyHand.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

const Card KNIGHT{"Knight"};

/// Returns a forge that is making one knight out of two.
NodeRecord& workingForge(TestGame& game) {
    game.data.isShowHelp = false;
    for (int copy = 0; copy < 2; ++copy) game.cards.addNewCard(KNIGHT);
    NodeRecord& forge = *game.levels.addLevel("forge1");
    startForging(game, forge, KNIGHT, KNIGHT);
    return forge;
}

TEST(ForgeMenu, TakesNoGemsForACardThatGotReadyWhileTheShopWasOpen) {
    TestGame game;
    NodeRecord& forge = workingForge(game);
    game.observer.dispatchEvent(ADD_GEM, -game.data.gems());
    Callback closeShop;
    // Keeps the shop's closing callback instead of opening anything, so the test decides what
    // happens before the shop closes.
    game.shared<PayDoors>().openShop = [&](Game&, const Callback& onClosed) {
        closeShop = onClosed;
    };

    game.stage.add<ForgeMenu>(game, forge);
    game.run(15);
    game.tapOn("skip wait");
    ASSERT_TRUE(closeShop);
    game.observer.dispatchEvent(ADD_GEM, 1000);
    // The whole forging time passes while the shop is still open. Closing it resumes the purchase,
    // which must notice that the card is ready and leave all 1000 gems.
    game.calendar.advance(game.cardDefinitions.getGradeTime(KNIGHT));
    game.run(35);
    closeShop();
    EXPECT_EQ(game.data.gems(), 1000);
    EXPECT_TRUE(collectCard(game, forge));
}

TEST(ForgeMenu, ChargesThePriceThatItHasShown) {
    TestGame game;
    NodeRecord& forge = workingForge(game);
    // ADD_GEM carries a difference: with 300 gems it would be 700, which makes the balance exactly
    // 1000.
    game.observer.dispatchEvent(ADD_GEM, 1000 - game.data.gems());
    game.stage.add<ForgeMenu>(game, forge);
    const int shown = skipPrice(game, forge);
    game.calendar.advance(game.cardDefinitions.getGradeTime(KNIGHT) / 2);
    game.run(60);
    // Proves that the current price has dropped below the shown one. If both were equal, the last
    // check could not tell which of them was charged.
    EXPECT_LT(skipPrice(game, forge), shown);
    game.tapOn("skip wait");
    EXPECT_EQ(game.data.gems(), 1000 - shown);
}

TEST(ForgeMenu, ASecondTapOnItsButtonCostsNoGems) {
    TestGame game;
    game.data.isShowHelp = false;
    game.observer.dispatchEvent(ADD_GEM, 1000 - game.data.gems());
    for (int copy = 0; copy < 2; ++copy) game.cards.addNewCard(KNIGHT);
    game.stage.add<ForgeMenu>(game, *game.levels.addLevel("forge1"));
    for (const char* slot : {"left slot", "right slot"}) {
        game.run(60);
        game.drag("Knight", slot);
    }
    game.run(60);
    // Kept as a point, because the button there turns from forging to skipping the wait and the
    // later taps must hit the same place.
    const Vec2 button = game.stage.find("forge")->localToContent({});
    game.tap(button);
    // Nine taps, 10 frames apart, span 90 frames after the one that starts the forging, and none
    // may count as paying. After 60 quiet frames a tap does pay.
    for (int again = 0; again < 9; ++again) {
        game.run(10);
        game.tap(button);
    }
    EXPECT_EQ(game.data.gems(), 1000);
    game.run(60);
    game.tap(button);
    EXPECT_LT(game.data.gems(), 1000) << "by now the player has seen the price";
}

TEST(ForgeMenu, ATapDescribesACardInTheStripButNoneInASlot) {
    TestGame game;
    game.data.isShowHelp = false;
    for (int copy = 0; copy < 2; ++copy) game.cards.addNewCard(KNIGHT);
    game.stage.add<ForgeMenu>(game, *game.levels.addLevel("forge1"));
    // Counts the stage's children around the tap, since a description opens as a further window.
    // The frames before it let earlier movements finish.
    const auto opensOnTap = [&](const char* place) {
        game.run(60);
        const std::size_t windows = game.stage.children().size();
        game.tapOn(place);
        return game.stage.children().size() > windows;
    };
    game.run(60);
    game.drag("Knight", "left slot");
    EXPECT_FALSE(opensOnTap("left slot"));
    EXPECT_TRUE(opensOnTap("Knight"));
}

// A player in the lesson, with two knights and two healers, so that both a wrong and a right pair
// can be laid. The members are initialised before the constructor's body runs, and forge takes its
// record from game, so game has to be declared before it.
struct ForgeLesson : testing::Test {
    ForgeLesson() {
        for (const char* tower : {"Knight", "Healer"}) {
            for (int copy = 0; copy < 2; ++copy) game.cards.addNewCard({tower});
        }
        menu = game.stage.add<ForgeMenu>(game, forge);
        tapOn("tap to go on");
    }
    void tapOn(const char* name) {
        game.run(60);
        game.tapOn(name);
    }
    void dragCard(const char* card, const char* slot) {
        game.run(60);
        game.drag(card, slot);
    }
    /// True if the lesson's hand points at the object with that name.
    bool isShown(const char* name) {
        game.run(60);
        const Ref<Node> hand = game.stage.find("hand");
        return hand && game.stage.find(name)->contentBounds().contains(hand->localToContent({}));
    }

    TestGame game;
    NodeRecord& forge = *game.levels.addLevel("forge1");
    Ref<ForgeMenu> menu;
};

TEST_F(ForgeLesson, AcceptsTwoCardsThatDontMatchAndGoesOnWithTheRightOne) {
    // A slot is larger than a card, and also takes cards that are dropped on its frame.
    const Vec2 frame = game.stage.find("left slot")->localToContent({}) + Vec2{62, 80};
    game.run(60);
    game.drag(game.stage.find("Knight")->localToContent({}), frame);
    dragCard("Healer", "right slot");
    EXPECT_TRUE(isShown("forge"));
    game.tapOn("forge");
    EXPECT_FALSE(forge.card);

    const Vec2 slot = game.stage.find("right slot")->localToContent({});
    const auto takeOut = [&] {
        // The finger stays down after this, so the card is still held when takeOut returns. The
        // place of the Ended touch then decides whether it goes back or leaves the slot.
        game.stage.touch(Touch::Phase::Began, 0, slot);
        game.run(30);
        EXPECT_FALSE(game.stage.find("hand")) << "the player has to drop the card first";
    };
    takeOut();
    game.stage.touch(Touch::Phase::Ended, 0, slot);
    EXPECT_TRUE(isShown("forge")) << "the card is back in its slot";
    takeOut();
    game.stage.touch(Touch::Phase::Ended, 0, SCREEN_CENTRE);
    game.run(20);
    EXPECT_TRUE(game.stage.find("hand"));
    dragCard("Knight", "right slot");
    EXPECT_TRUE(isShown("forge"));
    tapOn("forge");
    EXPECT_EQ(forge.card, (Card{"Knight", CardKind::Defender, 2}));
}

TEST_F(ForgeLesson, ShowsAPlayerWhoFollowsTheHandWhichCardWasWrong) {
    dragCard("Knight", "left slot");
    dragCard("Healer", "right slot");
    const auto isOver = [this] {
        // HELP_FORGE is already recorded once forging has begun, so the lesson is over only when
        // its helper is gone as well.
        return game.data.hasSeen("HELP_FORGE") && !game.stage.find("helper");
    };
    Copier copier(game);
    // Stops after 60 rounds of a second each, so a lesson that gets stuck fails the test rather
    // than running forever.
    for (int second = 0; second < 60 && !isOver(); ++second) copier.watch(FRAMES_PER_SECOND);
    EXPECT_TRUE(isOver());
    EXPECT_FALSE(forge.card) << "the player has taken the new card";
    EXPECT_EQ(std::ranges::count(game.cards.cards(), Card{"Knight", CardKind::Defender, 2}), 1);
}

struct FirstCard : ForgeLesson {
    /// Forges the first card as the lesson asks.
    FirstCard() {
        for (const char* slot : {"left slot", "right slot"}) dragCard("Knight", slot);
        tapOn("forge");
    }
};

TEST_F(FirstCard, CostsNothingButIsReportedLikeAnyOther) {
    std::vector<int> changes;
    game.observer.addEventListener(game.scope, ADD_GEM, [&](int gems) { changes.push_back(gems); });
    tapOn("skip wait");
    // One event with the value 0, not an empty list: the free skip still sends ADD_GEM, so its
    // listeners hear of it.
    EXPECT_EQ(changes, std::vector{0});
    tapOn("take");
    EXPECT_FALSE(forge.card);
}

TEST_F(FirstCard, CannotBeLeftAndIsFreeOnlyInTheLesson) {
    EXPECT_TRUE(game.data.hasSeen("HELP_FORGE"));
    game.run(60);
    game.stage.key({Key::Name::Back, false});
    EXPECT_FALSE(menu->isClosing());

    // Only the end of the program can interrupt the lesson. Afterwards the wait costs gems as
    // usual.
    menu->removeSelf();
    menu = game.stage.add<ForgeMenu>(game, forge);
    const int gems = game.data.gems();
    tapOn("skip wait");
    EXPECT_LT(game.data.gems(), gems);
    tapOn("take");
    game.stage.key({Key::Name::Back, false});
    EXPECT_TRUE(menu->isClosing());
}

TEST(ForgeMenu, IsRemovedWhenAnotherGameIsLoaded) {
    TestGame game;
    NodeRecord& forge = *game.levels.addLevel("forge1");
    forge.card = Card{"Knight", CardKind::Defender, 2};
    forge.time = game.data.getTime() + 1;
    const auto menu = game.stage.add<ForgeMenu>(game, forge);
    game.run(2);
    EXPECT_TRUE(game.saves.loadThisData(TestGame().saves.getDataToSave()));
    EXPECT_TRUE(menu->isRemoved());
}

}  // namespace
}  // namespace ravel
