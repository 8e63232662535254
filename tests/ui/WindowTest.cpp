#include "support/TestGame.h"
#include "ui/Window.h"

namespace ravel {
namespace {

struct Notice final : Window {
    explicit Notice(Game& game) : Window(game, {400, 300}) { closeOnBackdropTap(); }
};

struct WindowTest : testing::Test {
    WindowTest() { game.run(30); }

    TestGame game;
    Ref<Notice> window = game.stage.add<Notice>(game);
};

TEST_F(WindowTest, AFingerLiftedBesideItClosesItAndItIsGoneWhenItSaysSo) {
    int calls = 0;
    window->closed.connect([&] {
        ++calls;
        EXPECT_TRUE(window->isRemoved());
    });
    game.tap(SCREEN_CENTRE);
    EXPECT_FALSE(window->isClosing());
    game.stage.touch(Touch::Phase::Began, 0, SCREEN_CENTRE);
    game.stage.touch(Touch::Phase::Ended, 0, SCREEN_CENTRE + Vec2{300, 0});
    game.run(30);
    EXPECT_EQ(calls, 1);
}

TEST_F(WindowTest, OnceClosingItTakesNoAnswerAndRemovedEarlyItGivesNone) {
    const auto answer = [] { ADD_FAILURE(); };
    Callback late = window->whileOpen.guard(answer);
    window->closed.connect(answer);
    window->close();
    late();
    window->removeSelf();
    game.run(30);
}

TEST_F(WindowTest, UnlockingAButtonThatIsNotLockedKeepsThePress) {
    int clicks = 0;
    const auto button = window->body->add<BtnNew>(game, Caption{}, [&] { ++clicks; });
    game.stage.touch(Touch::Phase::Began, 0, SCREEN_CENTRE);
    button->lock(false);
    game.stage.touch(Touch::Phase::Ended, 0, SCREEN_CENTRE);
    EXPECT_EQ(clicks, 1);
}

TEST_F(WindowTest, GoesWithTheScreenThatItWasOpenedOver) {
    game.screenScope.clear();
    EXPECT_TRUE(window->isRemoved());
}

}  // namespace
}  // namespace ravel
