#include <gmock/gmock.h>

#include "app/SignIn.h"
#include "backstage/FakeNetwork.h"
#include "backstage/FakeServer.h"
#include "engine/Device.h"
#include "model/online/CloudSave.h"
#include "model/shop/CloudSales.h"
#include "services/analytics/Analytics.h"
#include "services/events/CardEvents.h"
#include "services/outside/Phone.h"
#include "services/state/GameData.h"
#include "support/ForeignSave.h"
#include "support/SlowStore.h"

namespace ravel {
namespace {

using testing::ElementsAre;
using Status = BackEndReply::Status;

constexpr const char* START = "START_GAME_EVENT2";

struct AlertPhone final : Phone {
    void presentAlert(const Alert& alert, const Answer<int>& answer) override {
        shown.push_back(alert.title + alert.text);
        answer(0);
    }
    void showRating() override { shown.emplace_back("store"); }
    std::vector<std::string> shown;
};

struct Start {
    explicit Start(bool isOffline = true) : game(platform(isOffline)) {
        device.facts.id = "this device";
        device.facts.isAndroid = true;
        game.saves.init();
        game.data.id = "mine";
        game.data.setServerTime(TEST_TIME);  // the first one only sets the two clocks side by side
        game.saves.save();
    }
    Platform platform(bool isOffline = true) {
        Platform platform = testPlatform(documents.path);
        platform.device = &device;
        platform.network = &network;
        platform.providers = {
            .phone = &phone, .store = &store, .analytics = &analytics, .backEnd = &server};
        platform.flags.isOffline = isOffline;
        return platform;
    }
    void connect(int seconds) {
        signIn.connectCloud();
        wait(seconds);
    }
    void wait(int seconds) { game.run(seconds * FRAMES_PER_SECOND); }
    int storedGems() {
        TestGame later(platform());
        later.saves.init();
        return later.data.gems();
    }

    TempFolder documents;
    Device device;
    FakeNetwork network;
    AlertPhone phone;
    Analytics analytics;
    SlowStore store;
    FakeServer server;
    TestGame game;
    int screens = 0;
    SignIn signIn{game, {true, [this] { ++screens; }}};
};

TEST(SignIn, AGoodReplyBringsTimeIdSaveAndGifts) {
    Start on;
    on.server.answer(
        START, {{"TIME", 2'000'000'000},
                {"ID", "given"},
                {"SAVE_DATA", foreignSave()},
                {"LIVE_OPS_DATA",
                 {{"name", "sale"}, {"item", "hat"}, {"time", 2'000'003'600}, {"cards", {"Elf"}}}},
                {"PRIZE", {"G10", "Elf"}},
                {"TEXTS", {"Hello"}}});
    on.connect(30);
    EXPECT_THAT(on.server.asked, ElementsAre("auth", START));
    EXPECT_THAT(on.server.lastFields.get<std::vector<std::string>>("HEROS"), ElementsAre("Hero1"));
    EXPECT_EQ(on.server.lastFields.get<int>("DAY"), TEST_TIME / DAY);

    const GameData& data = on.game.data;
    EXPECT_EQ(on.screens, 1);
    EXPECT_EQ(on.game.cloudSales.checkSale().size(), 1);
    EXPECT_NEAR(data.getTime(), 2'000'000'000, 31);
    EXPECT_EQ(data.id, "given");
    EXPECT_EQ(data.DEVICE_ID, "this device");
    EXPECT_TRUE(entries(member(on.game.saves.getDataToSave(), "save"), "zips").empty());
    EXPECT_GT(on.game.timers.get(SAVE_TO_SERVER, CLOUD_SAVE_TIME), 0);
    EXPECT_THAT(data.prizeArray, ElementsAre("G10", "Elf"));
    EXPECT_THAT(data.textArray, ElementsAre("Hello"));
    EXPECT_EQ(on.storedGems(), 777);
}

TEST(SignIn, NoReplyHoweverOddCostsThePlayerTheirGameOrTheirStart) {
    const std::string whole = foreignSave();
    Json older = Json::parse(whole);
    older["saveNumber"] = 1;
    const std::pair<Json, bool> cases[]{
        {{{"SAVE_DATA", older.dump()}}, false},
        {{{"SAVE_DATA", "no save at all"}}, true},
        {{{"SAVE_DATA", whole.substr(0, whole.size() / 2)}}, true},
        {{{"SAVE_DATA", R"({"progress": 1e9})"}}, true},
        {{{"SAVE_DATA", "[1]"}}, true},
        {{{"SAVE_DATA", std::string(100'000, '[')}}, true},
        {{{"SAVE_DATA", foreignSave(1)}}, false},
        {{{"SAVE_DATA_LENGTH", 1e300}}, false},
        {{{"SAVE_DATA_LENGTH", -5}}, false},
        {{{"TIME", 1e300}, {"ID", 7}, {"SAVE_DATA", 7}, {"PRIZE", {"Elf", 7}}, {"LOCK", 7}}, false},
        {{{"LIVE_OPS_DATA", {7, {{"name", 7}}}}}, false},
        {Json::array({1, 2}), false}};
    for (const auto& [reply, isReported] : cases) {
        SCOPED_TRACE(reply.dump().substr(0, 60));
        Start on;
        on.game.observer.dispatchEvent(ADD_GEM, 5);
        const int gems = on.game.data.gems();
        on.server.answer(START, reply);
        on.connect(10);
        EXPECT_EQ(on.screens, 1);
        EXPECT_EQ(on.game.data.gems(), gems);
        EXPECT_EQ(on.storedGems(), gems);
        EXPECT_EQ(on.game.data.id, "mine");
        EXPECT_NEAR(on.game.data.getTime(), TEST_TIME, 11);
        EXPECT_TRUE(on.game.data.prizeArray.empty());
        EXPECT_EQ(on.analytics.recent().back().text.ends_with("CANT DECRIPT SERVER SAVES"),
                  isReported);
    }
}

TEST(SignIn, ALongSaveComesInPartsSmallEnoughToArriveAndEndsTheReply) {
    Start on;
    on.server.storedSave = foreignSave();
    on.server.longestPart = on.server.storedSave.size() / 3 + 1;
    on.server.answer(START, {{"SAVE_DATA_LENGTH", 16'000}, {"LOCK", "Not read"}});
    on.connect(2);
    EXPECT_EQ(on.server.count("LOAD_PART_DATA"), 1 + 3);
    EXPECT_EQ(on.storedGems(), 777);
    EXPECT_EQ(on.screens, 1);
}

TEST(SignIn, ASaveThatNeverComesHoldsNobodyUp) {
    Start on;
    on.server.replies["LOAD_PART_DATA"].reset();
    on.server.answer(START, {{"SAVE_DATA_LENGTH", 16'000}});
    on.connect(35);
    EXPECT_EQ(on.screens, 1);
    on.wait(60);
    EXPECT_LE(on.server.count("LOAD_PART_DATA"), 4);
}

TEST(SignIn, AnUpdateOrALockKeepsTheScreensShut) {
    const std::pair<Json, std::vector<std::string>> cases[]{
        {{{"UPDATE", "New"}, {"LOCK", "Shut"}}, {"=^_^=New", "store"}},
        {{{"LOCK", "Shut"}}, {"=O.o=Shut"}}};
    for (const auto& [reply, shown] : cases) {
        Start on;
        on.server.answer(START, reply);
        on.connect(30);
        EXPECT_EQ(on.phone.shown, shown);
        EXPECT_EQ(on.screens, 0);
    }
}

/// The payment was made before the game was reinstalled, so the store reports it at the first
/// start, and there is no order for it.
TEST(SignIn, APaymentOfEarlierGoesToTheGameThatIsPlayedInTheEnd) {
    constexpr const char* PRODUCT = "com.tavrune.1gems";
    const std::string save = foreignSave();
    const struct {
        Status auth;
        Json reply;
        bool isFound, isPaidOut;
    } cases[]{{Status::Ok, {{"SAVE_DATA", save}}, true, true},
              {Status::Ok, {{"SAVE_DATA_LENGTH", 16'000}}, true, true},
              {Status::Ok, Json::object(), false, true},
              {Status::Absent, Json::object(), false, true},
              {Status::Failed, Json::object(), false, false},
              {Status::Ok, {{"LOCK", "Shut"}}, false, false}};
    for (const auto& test : cases) {
        SCOPED_TRACE(&test - cases);
        Start on;
        on.server.storedSave = save;
        on.server.longestPart = save.size() + 1;
        on.server.replies["auth"] = BackEndReply{test.auth};
        on.server.answer(START, test.reply);
        const int before = test.isFound ? 777 : on.game.data.gems();
        on.store.find(PRODUCT);
        on.connect(10);
        EXPECT_EQ(on.game.data.isBuyed(PRODUCT), test.isPaidOut);
        EXPECT_EQ(on.storedGems() > before, test.isPaidOut);
        EXPECT_EQ(on.store.receipts.empty(), test.isPaidOut) << "else the next start hears of it";
    }
}

TEST(SignIn, AFailureIsTriedAgainUnhurriedAndOnlyAnOnlineBuildWaitsForIt) {
    constexpr std::optional<Status> SILENT;
    const struct {
        bool isOffline;
        std::string question;
        std::optional<Status> status;
        int screensMeanwhile, timesAsked;
        bool getsSave;
    } cases[]{
        {true, "auth", Status::Absent, 1, 1, false}, {false, "auth", Status::Absent, 1, 1, false},
        {true, "auth", Status::Failed, 1, 3, false}, {false, "auth", Status::Failed, 0, 3, true},
        {true, "auth", SILENT, 1, 2, false},         {false, "auth", SILENT, 0, 3, true},
        {true, START, Status::Failed, 1, 1, false},  {false, START, Status::Failed, 0, 3, true},
        {true, START, SILENT, 1, 1, false},          {false, START, SILENT, 0, 2, true}};
    for (const auto& test : cases) {
        SCOPED_TRACE(&test - cases);
        Start on(test.isOffline);
        on.server.answer(START, {{"SAVE_DATA", foreignSave()}});
        const auto sound = std::exchange(on.server.replies[test.question], std::nullopt);
        if (test.status) on.server.replies[test.question] = BackEndReply{*test.status};
        on.connect(25);
        EXPECT_EQ(on.screens, test.screensMeanwhile);
        EXPECT_EQ(on.phone.shown.size(), test.screensMeanwhile == 0 ? 1U : 0U);
        EXPECT_EQ(on.server.count(test.question), test.timesAsked);

        on.server.replies[test.question] = sound;
        on.wait(25);
        EXPECT_EQ(on.screens, 1);
        EXPECT_EQ(on.game.data.gems() == 777, test.getsSave);
    }
}

TEST(SignIn, AnOnlineBuildSaysThatTheNetworkIsGoneUntilItIsBack) {
    Start on(false);
    on.network.state = FakeNetwork::State::Offline;
    on.server.replies["auth"].reset();
    on.connect(35);
    EXPECT_EQ(on.game.stage.children().size(), 1U);
    EXPECT_EQ(on.server.count("auth"), 1);

    on.network.state = FakeNetwork::State::Online;
    on.server.replies["auth"] = BackEndReply{Status::Ok};
    on.server.answer(START, Json::object());
    on.wait(12);
    EXPECT_TRUE(on.game.stage.children().empty());
    EXPECT_EQ(on.server.disconnections, 1);
    EXPECT_EQ(on.screens, 1);
}

}  // namespace
}  // namespace ravel
