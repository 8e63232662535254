/*
 * Runs the online services against fake networks, servers and game services, which are put into
 * the Platform before the TestGame is built from it. Answers arrive through callbacks while the
 * game runs its frames, so a test asks, runs some seconds and then counts what came back. The main
 * rule is that a question gets one answer even if the other side stays silent. Uploading a save,
 * choosing between two saves and reconnecting after a pause are checked in the same way.
 */
#include "backstage/FakeNetwork.h"
#include "backstage/FakeServer.h"
#include "engine/Device.h"
#include "model/online/BackEndWatch.h"
#include "model/online/CloudSave.h"
#include "services/constants/NewGame.h"
#include "services/events/BattleEvents.h"
#include "services/events/CardEvents.h"
#include "services/online/BackEndClient.h"
#include "services/online/CloudManager.h"
#include "services/outside/GamesService.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

TEST(Online, TheNetworkQuestionIsAnsweredOnceWithinASecond) {
    for (const bool isOn : {false, true}) {
        FakeNetwork network{isOn ? FakeNetwork::State::Online : FakeNetwork::State::Silent};
        Platform platform = testPlatform();
        platform.network = &network;
        TestGame game(platform);
        std::vector<bool> answers;
        game.cloud.checkIsNetworkOn(game.scope, [&](bool answer) { answers.push_back(answer); });
        // The silent network never replies, so the answer false has to come from a time limit. The
        // second run below would reveal a further answer.
        game.run(FRAMES_PER_SECOND);
        EXPECT_EQ(answers.size(), 1U);
        game.run(FRAMES_PER_SECOND);
        EXPECT_EQ(answers, std::vector{isOn});
    }
}

TEST(Online, APollCallsBackOnceWhenTheNetworkReturnsUnlessItsScopeHasEnded) {
    FakeNetwork network{FakeNetwork::State::Silent};
    Platform platform = testPlatform();
    platform.network = &network;
    TestGame game(platform);
    // A scope inside that of the game, like that of a screen which closes while its poll is still
    // waiting.
    Scope screen(game.scope);
    int calls = 0;
    game.cloud.checkInternet(game.scope, [&] { ++calls; });
    game.cloud.checkInternet(screen, [] { ADD_FAILURE(); });
    game.run(30 * FRAMES_PER_SECOND);
    EXPECT_EQ(calls, 0);

    // Must end before the network returns, or its poll would be answered and fail the test.
    screen.end();
    network.state = FakeNetwork::State::Online;
    game.run(30 * FRAMES_PER_SECOND);
    EXPECT_EQ(calls, 1);
}

TEST(Online, AMissingServerAndASilentOneBothLeadToAnAnswer) {
    struct SilentServer final : BackEndClient {
        void request(Question, std::string_view, const Record&, const OnReply& answer) override {
            // Keeps the callback instead of calling it, so that the test can answer after the time
            // limit.
            late = answer;
        }
        OnReply late;
    } silent;
    using enum BackEndReply::Status;
    TestGame game;
    std::vector<BackEndReply::Status> answers;
    const auto note = [&](const BackEndReply& reply) { answers.push_back(reply.status); };
    silent.publishEvent(game.scope, "TOURNAMENT_CHECK", {}, note);
    game.backEnd.publishEvent(game.scope, "TOURNAMENT_CHECK", {}, note);
    // Neither call may answer at once; even the missing server replies during a later frame.
    EXPECT_TRUE(answers.empty());

    game.run(BackEndClient::TIME_LIMIT.steps());
    // The question has already been answered with Failed, so this reply must not reach the
    // callback.
    silent.late({Ok});
    game.run(2);
    // The silent server was asked first but answers last, because its failure has to wait for the
    // time limit.
    EXPECT_EQ(answers, (std::vector{Absent, Failed}));
}

TEST(Online, ScoresWaitForASignInAndAchievementsDoNot) {
    struct Service final : GamesService {
        bool isConnected() const override { return isSignedIn; }
        void signIn(const Answer<bool>& answer) override {
            // A refused sign-in still gets an answer, which is then false.
            isSignedIn = isWilling;
            answer(isSignedIn);
        }
        void storeScore(int score, const std::string&) override {
            stored.push_back(std::to_string(score));
        }
        void storeAchievement(const std::string& quest) override { stored.push_back(quest); }
        bool isWilling = false;
        bool isSignedIn = false;
        std::vector<std::string> stored;
    } service;
    Platform platform = testPlatform();
    platform.providers.gamesService = &service;
    TestGame game(platform);
    service.submitScore(1);
    service.submitScore(2);
    service.unlock("stun50");
    service.isWilling = true;
    service.login(game.scope);
    service.unlock("survival_3");
    service.unlock("poisonOrks");
    // Both scores were kept until the login and arrive in their order. The achievement stun50 came
    // before the login and is lost, and poisonOrks isn't stored even after it.
    EXPECT_EQ(service.stored, (std::vector<std::string>{"1", "2", "survival_3"}));
}

TEST(Online, ASaveIsUploadedInSmallPartsOrNotAtAll) {
    FakeServer server;
    Platform platform = testPlatform();
    platform.providers.backEnd = &server;
    TestGame game(platform);
    game.data.displayName = "Жанна";  // no part may end inside a character
    const std::size_t length = Saver::getString(game.saves.getDataToSave()).size();
    // The limits are the whole length, a third and a twentieth. For a save of 6000 bytes these are
    // 6000, 2000 and 300, and the last is below the 400 at which the upload is refused.
    for (const std::size_t longest : {length, length / 3, length / 20}) {
        server.longestPart = longest;
        // Stays empty until the callback runs, so a missing answer matches neither true nor false.
        std::optional<bool> hasArrived;
        saveGameProgress(game, game.scope, [&](bool isSo) { hasArrived = isSo; });
        game.run(10 * FRAMES_PER_SECOND);
        EXPECT_EQ(hasArrived, longest > length / 15);
        if (longest <= length / 15) break;
        std::string text;
        for (const std::string& part : server.uploaded) {
            // Bytes of a character outside ASCII are negative in a signed char. Without such bytes
            // a part can be cut anywhere.
            EXPECT_TRUE(std::ranges::all_of(part, [](char byte) { return byte > 0; }));
            text += part;
        }
        EXPECT_EQ(Json::parse(text), game.saves.getDataToSave());
    }
}

TEST(Online, OfTwoDevicesWithTheSameCardsTheLaterSaveWins) {
    const TempFolder pocket, table;
    TestGame phone(testPlatform(pocket.path)), tablet(testPlatform(table.path));
    for (TestGame* game : {&phone, &tablet}) game->saves.init();
    // The phone has now saved more often than the tablet, with the same cards on both.
    for (int times = 0; times < 9; ++times) phone.saves.save();
    const std::string early = phone.saves.getDataToSave().dump();
    EXPECT_EQ(restoreSave(tablet, early), Restoring::Done);

    tablet.observer.dispatchEvent(ADD_GEM, 5);
    const std::string late = tablet.saves.getDataToSave().dump();
    // The gems make the tablet's state the later one, so the phone's early save is no longer
    // accepted there, while the phone accepts the tablet's.
    EXPECT_EQ(restoreSave(tablet, early), Restoring::Behind);
    EXPECT_EQ(restoreSave(phone, late), Restoring::Done);
    EXPECT_EQ(phone.data.gems(), START_GEMS_COUNT + 5);
}

TEST(Online, ReturningToTheGameAsksForTheTimeAndReconnectsWithoutAnAnswer) {
    FakeServer server;
    FakeNetwork network;
    Device device;
    Platform platform = testPlatform();
    platform.providers.backEnd = &server;
    platform.network = &network;
    platform.device = &device;
    TestGame game(platform);
    watchBackEnd(game);
    const auto comeBack = [&](int seconds) {
        game.suspend();
        game.resume();
        game.run(seconds * FRAMES_PER_SECOND);
    };
    server.answer("TIME_GET", {{"TIME", 2'000'000'000}});
    comeBack(1);
    EXPECT_EQ(server.disconnections, 0);
    EXPECT_EQ(server.count("TIME_GET"), 1);

    // From here on the server leaves this question without a reply.
    server.replies["TIME_GET"].reset();
    comeBack(20);
    EXPECT_EQ(server.disconnections, 1) << "it reconnects only once";
    EXPECT_EQ(server.count("auth"), 1);
    // One question came from the first return. The second return adds two: one that stays
    // unanswered and one after reconnecting.
    EXPECT_EQ(server.count("TIME_GET"), 3);

    for (const char* node : {"level2", "level3"})
        game.observer.dispatchEvent(START_GAME, {"any", node});
    // Two battles begin, but they cause just one more disconnection.
    EXPECT_EQ(server.disconnections, 2);
}

}  // namespace
}  // namespace ravel
