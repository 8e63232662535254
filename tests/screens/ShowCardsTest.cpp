/*
 * Checks how card windows treat taps while cards and windows are still moving, and whether a
 * card's description fits above the shelf. Frames are run in small steps, so that taps fall at
 * many moments of an arrival or a turn. Nodes are found by name, except the description, for which
 * infoIn searches the tree by type.
 */
#include "model/cards/CardTypes.h"
#include "screens/cards/CardInfoMenu.h"
#include "screens/cards/ChangeMenu.h"
#include "screens/cards/SelectOne.h"
#include "screens/cards/ShowCardsMenu.h"
#include "support/TestGame.h"
#include "ui/Shelf.h"

namespace ravel {
namespace {

// Searches depth first and returns the first description, or nullptr if there is none. A child
// that is no Group becomes a null inner and is passed over. The tree keeps ownership of the
// result.
const CardInfoMenu* infoIn(const Group& group) {
    for (const Ref<Node>& child : group.children()) {
        const auto* inner = dynamic_cast<const Group*>(child.get());
        if (const auto* info = dynamic_cast<const CardInfoMenu*>(inner)) return info;
        if (const CardInfoMenu* found = inner ? infoIn(*inner) : nullptr) return found;
    }
    return nullptr;
}

/// This must also be true while a card turns over and its window replaces the last one.
TEST(ShowCards, IsClosedOnceByItsCrossAndTheRoomBelowIsNot) {
    TestGame game;
    const auto room = game.stage.add<ChangeMenu>(game);
    game.run(60);
    // Taken from the room before the card window opens, so the later taps fall where the room
    // itself could be closed.
    const Vec2 cross = game.stage.find("buttons/close")->localToContent({});
    // Moves the first tap through 100 different moments, from frame 20 to frame 119 of the window.
    for (int frame = 20; frame < 120; ++frame) {
        int ends = 0;
        game.stage.add<ShowCardsMenu>(game, game.cardTypes.getCards({"Knight", "Elf"}),
                                      [&ends] { ++ends; });
        game.run(frame);
        // The taps go on after the window has closed; the room below must not take the remaining
        // ones for its own.
        for (int tap = 0; tap < 5; ++tap) {
            game.tap(cross);
            game.run(6);
        }
        EXPECT_EQ(ends, 1) << frame;
        EXPECT_FALSE(room->isClosing()) << frame;
        game.run(60);
    }
}

TEST(ShowCards, DescribesACardAboveTheShelfOnEveryScreen) {
    TestGame game;
    game.stage.add<ShowCardsMenu>(game, game.cardTypes.getCards({"Knight"}));
    game.run(150);
    // The first size comes again at the end, so the layout must also recover from the narrower
    // screen.
    for (const auto& [width, height] : {std::pair{1600, 720}, {1024, 768}, {1600, 720}}) {
        game.resize(ScreenGeometry::of(width, height));
        const CardInfoMenu* info = infoIn(game.stage);
        ASSERT_TRUE(info);
        const Rect parchment = info->body->contentBounds();
        EXPECT_GE(parchment.top, 0) << width;
        EXPECT_LE(parchment.bottom, SHELF_Y - 75) << width;
    }
}

TEST(SelectOne, IgnoresTapsWhereACardIsStillArriving) {
    TestGame game;
    int picks = 0;
    game.stage.add<SelectOne>(game, Deck{"Knight", "Elf", "Ninja"}, [&](const auto&) { ++picks; });
    const Vec2 first{GW / 4, GH / 2};
    int framesInPlace = 0;
    waitFor(game, "a card that can be picked", [&] {
        const Ref<Node> card = game.stage.find("Knight");
        const bool isThere = card && dist2(card->localToContent({}), first) < 9;
        // Counts successive frames in place and starts again at 0 when the card is elsewhere, so
        // at the pick it tells how long the card had been at rest.
        framesInPlace = isThere ? framesInPlace + 1 : 0;
        game.tap(first);
        return picks > 0;
    });
    EXPECT_GE(framesInPlace, Taps::NOTICE);
}

}  // namespace
}  // namespace ravel
