/*
 * Puts SDL events into the queue, lets `Input` poll them and checks what reaches the game as
 * touches, rotation, Back or a change of focus. The tests share one hidden window and one game,
 * and each event is handled before the next is sent, so the order of the calls is the order in
 * which the game sees them. The last test needs no events and checks only how `Display` maps
 * window points to game points.
 */
#include <SDL.h>
#include <gmock/gmock.h>

#include "backend/Display.h"
#include "backend/Input.h"
#include "engine/Shape.h"
#include "support/TestGame.h"
#include "ui/Rotator.h"

namespace ravel {
namespace {

using Phase = Touch::Phase;

struct Events : testing::Test {
    // SDL copies the event into its queue, so the address of a local one is enough. Polling at
    // once makes the effect visible when this returns.
    void send(SDL_Event event) {
        SDL_PushEvent(&event);
        input.poll();
    }
    // `x` is a fraction of the window's width from 0 to 1, as SDL reports fingers, and the height
    // is fixed at the middle.
    void sendFinger(Uint32 type, int id, float x) {
        send({.tfinger = {type, 0, 1, id, x, 0.5F, 0, 0, 1, 0}});
    }
    void sendEscape(Uint32 type) {
        SDL_Event event{.type = type};
        event.key.keysym.sym = SDLK_ESCAPE;
        send(event);
    }
    void sendWindowEvent(Uint8 what) {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = what;
        send(event);
    }

    // `input` is built from the other two, so it has to be declared after them.
    Display display{512, 384, true};
    TestGame game;
    Input input{display, game};
};

TEST_F(Events, FlippingThePhoneTurnsARotatorForAMoment) {
    const auto follower = game.stage.add<Rotator>(game);
    const auto flip = [this](SDL_DisplayOrientation way) {
        SDL_Event event{.type = SDL_DISPLAYEVENT};
        event.display.event = SDL_DISPLAYEVENT_ORIENTATION;
        event.display.data1 = way;
        send(event);
    };
    // The rotation is the one right after the flip, and a second later it is back at 0. Portrait
    // is no flip and doesn't replace the last landscape way, so the flipped landscape after it
    // changes nothing, and only the normal one turns by -180.
    const struct {
        SDL_DisplayOrientation way;
        float rotation;
    } cases[]{{SDL_ORIENTATION_LANDSCAPE, 0},
              {SDL_ORIENTATION_LANDSCAPE_FLIPPED, 180},
              {SDL_ORIENTATION_PORTRAIT, 0},
              {SDL_ORIENTATION_LANDSCAPE_FLIPPED, 0},
              {SDL_ORIENTATION_LANDSCAPE, -180}};
    for (const auto& [way, rotation] : cases) {
        flip(way);
        EXPECT_EQ(follower->rotation, rotation);
        game.run(FRAMES_PER_SECOND);
        EXPECT_EQ(follower->rotation, 0);
    }
}

TEST_F(Events, LosingTheFocusCancelsAllTouchesAndIsReportedOnce) {
    std::vector<std::pair<Phase, float>> touches;
    game.stage.touched.connect(
        [&](const Touch& touch) { touches.emplace_back(touch.phase, touch.point.x); });
    std::string reported;
    game.device.suspended.connect([&] { reported += "away "; });
    game.device.resumed.connect([&] { reported += "back "; });

    // The focus wasn't lost before, so this reports nothing. Later, minimizing after the lost
    // focus adds no second "away", and lifting a finger whose touch was cancelled adds no touch.
    sendWindowEvent(SDL_WINDOWEVENT_FOCUS_GAINED);
    sendFinger(SDL_FINGERDOWN, 1, 0.25F);
    sendFinger(SDL_FINGERDOWN, 2, 0.75F);
    sendWindowEvent(SDL_WINDOWEVENT_FOCUS_LOST);
    sendWindowEvent(SDL_WINDOWEVENT_MINIMIZED);
    sendFinger(SDL_FINGERUP, 1, 0.25F);
    sendWindowEvent(SDL_WINDOWEVENT_FOCUS_GAINED);

    using testing::Pair;
    // Touches arrive in game units: 0.25 of a width of 1024 is 256 and 0.75 is 768, though the
    // window is only 512 wide.
    EXPECT_THAT(touches,
                testing::ElementsAre(Pair(Phase::Began, 256), Pair(Phase::Began, 768),
                                     Pair(Phase::Cancelled, 256), Pair(Phase::Cancelled, 768)));
    EXPECT_EQ(reported, "away back ");
}

TEST_F(Events, WithoutTheFocusOnlyChangedFramesAreDrawn) {
    const auto shape = game.stage.add<Shape>(40.F, WHITE);
    const auto isDrawn = [&] { return display.show(game.stage); };
    // Drawn twice, because the first frame would be new anyway and only the second shows that an
    // unchanged one is drawn too.
    EXPECT_TRUE(isDrawn() && isDrawn());
    sendWindowEvent(SDL_WINDOWEVENT_FOCUS_LOST);
    EXPECT_TRUE(isDrawn());
    EXPECT_FALSE(isDrawn());
    shape->x += 1;
    EXPECT_TRUE(isDrawn());
    EXPECT_FALSE(isDrawn());
    // The picture hasn't changed, but the window may have lost its content, so one frame is due.
    sendWindowEvent(SDL_WINDOWEVENT_EXPOSED);
    EXPECT_TRUE(isDrawn());
    EXPECT_FALSE(isDrawn());
    sendWindowEvent(SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_TRUE(isDrawn() && isDrawn());
}

TEST_F(Events, EscWorksOnceForEachPressThatBeganInThisWindow) {
    std::string heard;
    game.stage.onBack([&] { heard += "screen "; });
    const auto window = game.stage.add<Group>();
    window->onBack([&] {
        // Once the window is gone, the next press reaches the screen behind it.
        window->removeSelf();
        heard += "window ";
    });
    const auto press = [&] {
        sendEscape(SDL_KEYDOWN);
        sendEscape(SDL_KEYUP);
    };
    // A release without a press, as when Esc went down in another window, must do nothing.
    sendEscape(SDL_KEYUP);
    Token curtain = game.stage.lockTouches();
    // A press under the lock is dropped and not kept for later: after the lock ends, two presses
    // give exactly two answers.
    press();
    EXPECT_EQ(heard, "");
    curtain.reset();
    press();
    press();
    EXPECT_EQ(heard, "window screen ");
}

TEST(Display, LeavesBarsBesideTheGameInAWindowOfAnotherShape) {
    // The picture's shape stays between 4:3 and 12:5. A window of 400 by 500 gets a picture 300
    // high, with (500 - 300) / 2 = 100 left above it, and one of 1080 by 400 a picture 960 wide,
    // with 60 at each side. A window of 800 by 450 lies between the limits and is filled.
    const struct {
        int width, height;
        Vec2 corner;  // of the game's picture in the window
    } cases[]{{800, 450, {0, 0}}, {400, 500, {0, 100}}, {1080, 400, {60, 0}}};
    for (const auto& [width, height, corner] : cases) {
        const Display display(width, height, true);
        EXPECT_NEAR(display.toScreen(corner).x, display.geometry().left(), 0.5) << width;
        EXPECT_NEAR(display.toScreen(corner).y, 0, 0.01) << width;
    }
}

}  // namespace
}  // namespace ravel
