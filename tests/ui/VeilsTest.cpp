/*
 * Tests the two covers that the game puts over the screen: the offline message, which lets touches
 * through, and the dimming of getRect(), which stops them.
 */
#include "backstage/FakeNetwork.h"
#include "support/TestGame.h"
#include "ui/Veils.h"

namespace ravel {
namespace {

TEST(Veils, TheOfflineMessageStaysUntilTheNetworkReturnsAndOnlyTheDimmedScreenStopsTouches) {
    FakeNetwork network{FakeNetwork::State::Silent};
    Platform platform = testPlatform();
    platform.network = &network;
    TestGame game(platform);
    int taps = 0;
    game.stage.add<TouchArea>()->onTap([&] { ++taps; });
    int calls = 0;
    checkInternetWithMessage(game, game.scope, [&] { ++calls; });
    game.run(30 * FRAMES_PER_SECOND);
    // The touch area and the message.
    EXPECT_EQ(game.stage.children().size(), 2);
    game.tap(SCREEN_CENTRE);
    EXPECT_EQ(taps, 1);

    network.state = FakeNetwork::State::Online;
    // The check repeats by itself, so the callback comes without any tap.
    game.run(12 * FRAMES_PER_SECOND);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(game.stage.children().size(), 1);

    getRect(game);
    game.tap({game.screen.left() + 1, 1});
    EXPECT_EQ(taps, 1);
}

}  // namespace
}  // namespace ravel
