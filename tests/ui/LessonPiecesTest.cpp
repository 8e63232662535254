/*
 * Plays the pieces that lessons are built from: story scenes that wait for their turn, and a
 * helper whose words, pointing hand and touch barriers guide the player. Scenes and lessons run as
 * tasks in a scope and go on only when frames pass and taps arrive, so the tests alternate `run`
 * and `tap`. Barriers and hands last as long as the token returned for them, which is why several
 * tests drop tokens or end scopes and then check that the game is free again.
 */
#include "support/TestGame.h"
#include "ui/Attention.h"
#include "ui/HelpElements.h"
#include "ui/StoryShower.h"

namespace ravel {
namespace {

Story linesOf(const std::string& scene, int count) {
    Story story;
    for (int line = 1; line <= count; ++line)
        story.push_back({.text = scene + std::to_string(line)});
    return story;
}

struct Scenes : testing::Test {
    TestGame game;
    Ref<Group> layer = game.stage.add<Group>();
    std::string told;

    Handle show(const std::string& name, int lines) {
        Telling how{.isSimpleText = true};
        // Writes down each finished line, for example "a1 a2 " for a scene of two. `name` is
        // captured by value because the steps run after `show` has returned.
        how.stepCallBack = [this, name](int line) { told += name + std::to_string(line) + " "; };
        return game.scope.start(showStory(game, layer, linesOf(name, lines), how));
    }
    /// Waits until the line can have been read, then taps.
    void tapOn() {
        game.run(31);
        game.tap(SCREEN_CENTRE);
    }
};

TEST_F(Scenes, AreShownInTurnAndEachLineStaysUntilItCanBeRead) {
    show("a", 2);
    show("b", 1);
    // No frame has passed since the line appeared, so this tap is ignored and nothing is noted.
    game.tap(SCREEN_CENTRE);
    EXPECT_EQ(told, "");
    // Three taps are enough for both scenes: "b" starts by itself once the last line of "a" is
    // done.
    for (int line = 0; line < 3; ++line) tapOn();
    EXPECT_EQ(told, "a1 a2 b1 ");
    EXPECT_TRUE(isCanShow(game));
    EXPECT_TRUE(layer->children().empty());
}

TEST_F(Scenes, LetTheNextBeginHoweverTheyAreCancelled) {
    const Handle first = show("a", 1);
    const Handle waiting = show("b", 1);
    show("c", 1);
    // The scene in the middle of the queue goes first, then the one on show. Neither may keep its
    // place, or "c" would never get its turn.
    waiting.cancel();
    first.cancel();
    tapOn();
    EXPECT_EQ(told, "c1 ");
    show("d", 1);
    // Here the scene loses the layer it is drawn on instead of being cancelled, and that too must
    // free the queue.
    layer->removeSelf();
    EXPECT_TRUE(isCanShow(game));
}

TEST(HelpElements, AllowsTouchesInOnePlaceOnlyUntilTheTokenIsDropped) {
    TestGame game;
    int taps = 0;
    const auto button = game.stage.add<TouchArea>(Rect{0, 0, GW, GH});
    button->onTap([&] { ++taps; });
    HelpElements help(game, game.scope, game.stage);
    Rect place = Rect::around({100, 100}, {50, 50});
    // The place is passed as a function and asked for again later, so the hole follows `place`
    // when it is changed below.
    Token hole = help.addRect([&] { return place; });
    game.tap({100, 100});
    game.tap({300, 100});
    EXPECT_EQ(taps, 1);
    place = Rect::around({300, 100}, {50, 50});
    game.tap({100, 100});
    game.tap({300, 100});
    EXPECT_EQ(taps, 2);
    {
        // This barrier has no hole and outweighs the one that has. It goes when its token leaves
        // the block.
        const Token everything = help.addBackRect();
        game.tap({300, 100});
        EXPECT_EQ(taps, 2);
    }
    // With the last token gone, the barrier disappears as well, and a tap outside the former hole
    // counts again.
    hole.reset();
    game.tap({100, 100});
    EXPECT_EQ(taps, 3);
}

Task teach(HelpElements& help, int& taps) {
    co_await help.addClickBack();
    // Marks that the player has tapped the words away, and drops whatever was counted until then.
    taps = 0;
}

TEST(HelpElements, KeepsASecondTapOnTheLastWordsFromReachingWhatIsBelow) {
    TestGame game;
    // Starts at -1, so that the 0 asserted below can come only from `teach` having run to its end,
    // with the tap itself not counted by the area.
    int taps = -1;
    game.stage.add<TouchArea>(Rect{0, 0, GW, GH})->onTap([&] { ++taps; });
    HelpElements help(game, game.scope, game.stage);
    game.scope.start(teach(help, taps));
    game.run(31);
    game.tap(SCREEN_CENTRE);
    ASSERT_EQ(taps, 0);
    // Nine frames after the words have gone, a tap is still swallowed as a hasty second one; after
    // another twenty it gets through.
    game.run(9);
    game.tap(SCREEN_CENTRE);
    EXPECT_EQ(taps, 0);
    game.run(20);
    game.tap(SCREEN_CENTRE);
    EXPECT_EQ(taps, 1);
}

TEST(HelpElements, PassesATapOnToTheButtonThatTheHelperAsksFor) {
    TestGame game;
    int taps = 0;
    const auto add = [&](Vec2 place) {
        const auto button = game.stage.addAt<TouchArea>(place, Rect::around({}, {80, 80}));
        button->onTap([&] { ++taps; });
        // The button takes the focus, as the map does.
        button->onTouch([&game, button = button.get()](const Touch& touch) {
            if (touch.isBegan()) game.stage.setFocus(touch.id, button->shared_from_this());
            return true;
        });
        return button;
    };
    const auto wanted = add({300, 300}), other = add({700, 300});
    HelpElements help(game, game.scope, game.stage);
    // A coroutine that captures nothing: captures would live in the lambda object, whereas the
    // parameter `button` is moved into the coroutine's own frame and lasts as long as the lesson.
    const auto ask = [](HelpElements& help, LiveRect button) -> Task {
        co_await help.addClickBack(std::move(button));
    };
    // Either tap ends the lesson, but only the one on the button that was asked for is handed on
    // to it.
    for (const auto& [button, expected] : {std::pair{wanted, 1}, {other, 0}}) {
        const Handle lesson = game.scope.start(ask(help, liveRectOf(wanted)));
        game.tap(button->position());
        EXPECT_TRUE(lesson.isActive()) << "nobody can have read the words yet";
        game.run(50);
        taps = 0;
        game.tap(button->position());
        EXPECT_EQ(taps, expected);
        EXPECT_FALSE(lesson.isActive());
        // Lets the time pass in which a second tap is swallowed, so that the next round starts
        // afresh.
        game.run(50);
    }
}

TEST(HelpElements, CancelsATouchThatHasBegunBeforeTheHelperSpeaks) {
    TestGame game;
    int orders = 0;
    const auto field = game.stage.add<TouchArea>();
    field->onTouch([&, field = field.get()](const Touch& touch) {
        // The field holds the finger from here on. Without a cancellation it would also receive
        // the lift and count an order, although the helper has started to speak in between.
        if (touch.isBegan()) game.stage.setFocus(touch.id, field->shared_from_this());
        if (touch.isEnded()) ++orders;
        return true;
    });
    HelpElements help(game, game.scope, game.stage);
    game.stage.touch(Touch::Phase::Began, 0, SCREEN_CENTRE);
    int taps = 0;
    const Handle words = game.scope.start(teach(help, taps));
    game.stage.touch(Touch::Phase::Ended, 0, SCREEN_CENTRE);
    EXPECT_EQ(orders, 0);
}

/// The screen may change its shape while the helper speaks: a phone is unfolded, or the window
/// resized.
TEST(HelpElements, KeepsTheHelperAndHisWordsOnAScreenOfAnyShape) {
    TestGame game;
    for (const bool isInRoom : {false, true}) {
        for (const bool isLeft : {false, true}) {
            HelpElements help(game, game.scope, game.stage);
            help.isInRoom = isInRoom;
            int taps = 0;
            const Handle lesson = game.scope.start(teach(help, taps));
            // From wide to narrow and back, so the same helper has to move both inwards and
            // outwards.
            for (const auto& [width, height] : {std::pair{1600, 720}, {1024, 768}, {1600, 720}}) {
                // He is normally placed only in the first round, before the resize. The later
                // rounds thus check that a helper already on the screen is moved, not that a new
                // one is placed well.
                if (!help.isKnightShown()) {
                    help.showKnight({.isLeft = isLeft});
                    help.showText("Here your heroes learn new tricks.");
                }
                game.resize(ScreenGeometry::of(width, height));
                game.run(50);
                const Rect helper = game.stage.find("helper")->contentBounds();
                const Rect words = game.stage.find("help")->contentBounds();
                EXPECT_GE(std::min(helper.left, words.left), game.screen.left()) << width;
                EXPECT_LE(std::max(helper.right, words.right), game.screen.right()) << width;
                const float fromEdge =
                    isLeft ? helper.left - game.screen.left() : game.screen.right() - helper.right;
                // Only in a room is he tied to his side, so the distance is not checked elsewhere.
                EXPECT_TRUE(!isInRoom || fromEdge < 150) << "the helper stays at his edge";
            }
            lesson.cancel();
        }
    }
}

TEST(HelpElements, NeverCoversWhatTheHandPointsAt) {
    TestGame game;
    HelpElements help(game, game.scope, game.stage);
    help.showKnight();
    help.showText("Tap here. It becomes a tower. I was surprised, too.");
    Vec2 place{150, 650};
    const Token hand = help.getFinger([&] { return Rect::around(place, {60, 60}); });
    // Each new place is given to the hand already on show. Helper and words get 40 frames to move
    // out of its way.
    for (const Vec2 next : {place, Vec2{GW / 2, 650}, Vec2{GW - 150, 700}, Vec2{300, 600}}) {
        place = next;
        game.run(40);
        for (const char* name : {"helper", "help"}) {
            const Rect box = game.stage.find(name)->contentBounds();
            EXPECT_TRUE(box.intersected(Rect::around(place, {60, 60})).isEmpty())
                << name << " at " << place.x;
        }
    }
}

TEST(HelpElements, KeepsTheWholeHandOnTheScreen) {
    TestGame game;
    HelpElements help(game, game.scope, game.stage);
    const Rect screen = game.screen.visible();
    for (const Vec2 place : {SCREEN_CENTRE, Vec2{SCREEN_CENTRE.x, 40}, Vec2{screen.right - 40, 300},
                             Vec2{screen.right - 40, 40}, Vec2{screen.left + 40, GH - 30}}) {
        const Rect button = Rect::around(place, {80, 60});
        const Token hand = help.getFinger([button] { return button; }, {.isTapping = false});
        const auto picture = std::static_pointer_cast<Group>(game.stage.find("hand"));
        const Rect shown = picture->children().front()->contentBounds();
        // The origin of the hand is the point that it shows, so it has to lie on the button
        // however the picture is turned or shifted.
        EXPECT_TRUE(button.contains(picture->localToContent({})));
        // A rectangle that needs no shift to fit into the screen is wholly inside it already.
        EXPECT_TRUE(shown.shiftInto(screen) == Vec2{}) << place.x << ", " << place.y;
    }
}

TEST(HelpElements, NeverCoversWhatAnotherHelperOfTheSameScreenPointsAt) {
    TestGame game;
    const auto room = game.stage.add<Group>();
    const auto other = game.stage.add<Group>();
    HelpElements teacher(game, game.scope, *room);
    const Rect place = Rect::around({150, 650}, {60, 60});
    const Token hand = teacher.getFinger([&] { return place; });
    for (const Ref<Group>& screen : {room, other}) {
        HelpElements speaker(game, game.scope, *screen);
        speaker.showKnight();
        game.run(40);
        const Rect box = screen->find("helper")->contentBounds();
        // The second round expects an overlap on purpose. It proves that the helper would normally
        // stand on this place, so in the first round he really has moved aside for the other one's
        // hand.
        EXPECT_EQ(box.intersected(place).isEmpty(), screen == room);
    }
}

TEST(Lessons, KeepThePlayerBusyWhileSomebodySpeaksOrPoints) {
    TestGame game;
    const auto tip = game.stage.add<Group>();
    // A foreign object that merely has the name of the helper's words must not make the player
    // count as busy.
    tip->name = "help";
    EXPECT_TRUE(isPlayerFree(game));
    Scope room(game.scope);
    HelpElements help(game, room, game.stage);
    help.showText("Here your heroes learn new tricks.");
    EXPECT_FALSE(isPlayerFree(game));
    help.hideText();
    EXPECT_TRUE(isPlayerFree(game));
    Token hand = help.getFinger([] { return Rect::around(SCREEN_CENTRE, {60, 60}); });
    EXPECT_FALSE(isPlayerFree(game));
    hand.reset();
    EXPECT_TRUE(isPlayerFree(game));
    help.showKnight();
    EXPECT_FALSE(isPlayerFree(game));
    // `help` itself still exists here; the end of its scope alone has to take the helper away.
    room.end();
    EXPECT_TRUE(isPlayerFree(game)) << "the helper has gone with his room";
}

TEST(HelpElements, MovesTheWordsOffAButtonThatAppearsBelowThem) {
    TestGame game;
    const auto room = game.stage.add<Group>();
    HelpElements help(game, game.scope, *room);
    help.isInRoom = true;
    help.showKnight();
    help.showText("Here your heroes learn new tricks.");
    game.run(30);
    const auto words = [&] { return room->find("help")->contentBounds(); };
    const Rect first = words();
    // The button gets exactly the bounds of the words and lies behind them. Nobody tells the
    // helper about it, so he has to notice it by himself within the 40 frames.
    const auto button = room->add<TouchArea>(first);
    button->toBack();
    game.run(40);
    EXPECT_TRUE(words().intersected(first).isEmpty());
}

}  // namespace
}  // namespace ravel
