/*
 * Runs the sign-in against a fake server, network, store and phone, and checks which save the
 * player ends up with and whether the game starts. A test sets the server's replies first, then
 * connects and lets the game run for some seconds of frames. The sign-in asks "auth" and then
 * START, and may load a long save in parts. Its callback counts the starts in `screens`, while a
 * second game on the same folder shows what was really stored.
 */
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
constexpr int FOREIGN_GEMS = 777;  // in the save of `foreignSave`

// Notes what the player would see and answers each alert at once with 0, so no test has to wait
// for a tap. Title and text are joined without a space, which is why the expected strings look
// like "=^_^=New".
struct AlertPhone final : Phone {
    void presentAlert(const Alert& alert, const Answer<int>& answer) override {
        shown.push_back(alert.title + alert.text);
        answer(0);
    }
    void showRating() override { shown.emplace_back("store"); }
    std::vector<std::string> shown;
};

// The order of the members matters. The platform holds pointers to the device, network, phone,
// store, analytics and server, so these are declared before the game that uses them, and `signIn`
// comes last because it needs the game and `screens`. They are destroyed in the reverse order.
struct SignInSetup {
    explicit SignInSetup(bool isOffline = true) : game(platform(isOffline)) {
        device.facts.id = "this device";
        device.facts.isAndroid = true;
        game.saves.init();
        game.data.id = "mine";
        game.data.setServerTime(TEST_TIME);  // the first call doesn't change the time
        // Puts the player's own id into the save, so there is something to lose when a reply is
        // bad.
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
    // Opens another game on the same folder and loads its save. Gems that exist only in the memory
    // of `game` don't show up here, so this tells a stored change from one that a restart would
    // lose.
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
    SignInSetup setup;
    // The sale's time is 3600 seconds after TIME, so it is still listed when the 30 seconds of
    // this test have passed.
    setup.server.answer(
        START, {{"TIME", 2'000'000'000},
                {"ID", "given"},
                {"SAVE_DATA", foreignSave()},
                {"LIVE_OPS_DATA",
                 {{"name", "sale"}, {"item", "hat"}, {"time", 2'000'003'600}, {"cards", {"Elf"}}}},
                {"PRIZE", {"G10", "Elf"}},
                {"TEXTS", {"Hello"}}});
    setup.connect(30);
    EXPECT_THAT(setup.server.asked, ElementsAre("auth", START));
    EXPECT_THAT(setup.server.lastFields.get<std::vector<std::string>>("HEROS"),
                ElementsAre("Hero1"));
    EXPECT_EQ(setup.server.lastFields.get<int>("DAY"), TEST_TIME / DAY);

    const GameData& data = setup.game.data;
    EXPECT_EQ(setup.screens, 1);
    EXPECT_EQ(setup.game.cloudSales.checkSale().size(), 1);
    // The clock runs on from the server's time during the 30 seconds of `connect`, and one more
    // second is left for rounding.
    EXPECT_NEAR(data.getTime(), 2'000'000'000, 31);
    EXPECT_EQ(data.id, "given");
    EXPECT_EQ(data.DEVICE_ID, "this device");
    EXPECT_TRUE(entries(member(setup.game.saves.getDataToSave(), "save"), "zips").empty());
    EXPECT_GT(setup.game.timers.get(SAVE_TO_SERVER, CLOUD_SAVE_TIME), 0);
    EXPECT_THAT(data.prizeArray, ElementsAre("G10", "Elf"));
    EXPECT_THAT(data.textArray, ElementsAre("Hello"));
    // The foreign save has to be written to the folder as well as loaded, or it would be gone
    // after a restart.
    EXPECT_EQ(setup.storedGems(), FOREIGN_GEMS);
}

TEST(SignIn, NoBadReplyCostsThePlayerTheSaveOrPreventsTheStart) {
    const std::string whole = foreignSave();
    Json older = Json::parse(whole);
    // The save stays whole and readable, but its low number makes it older than the player's own.
    // It is refused without a report, unlike the broken ones.
    older["saveNumber"] = 1;
    // The flag tells whether the save counts as unreadable and is reported to analytics. Half a
    // save, a bare list and 100'000 open brackets do. Wrong types in the other fields and lengths
    // such as 1e300 or -5 are passed over silently, and the start goes on in every case.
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
        SignInSetup setup;
        // The extra gems set this player apart from a new one, so a fresh save put in place of the
        // old one would show in the count.
        setup.game.observer.dispatchEvent(ADD_GEM, 5);
        const int gems = setup.game.data.gems();
        setup.server.answer(START, reply);
        setup.connect(10);
        EXPECT_EQ(setup.screens, 1);
        EXPECT_EQ(setup.game.data.gems(), gems);
        EXPECT_EQ(setup.storedGems(), gems);
        EXPECT_EQ(setup.game.data.id, "mine");
        // Ten seconds of running and one for rounding. A TIME of 1e300 must not move the clock.
        EXPECT_NEAR(setup.game.data.getTime(), TEST_TIME, 11);
        EXPECT_TRUE(setup.game.data.prizeArray.empty());
        EXPECT_EQ(setup.analytics.recent().back().text.ends_with("CANT DECRIPT SERVER SAVES"),
                  isReported);
    }
}

TEST(SignIn, ALongSaveIsLoadedInPartsAndTheRestOfTheReplyIsIgnored) {
    SignInSetup setup;
    setup.server.storedSave = foreignSave();
    // Rounded up so that three parts are enough: 100 characters give a limit of 34 and parts of
    // 34, 34 and 32. A limit of 33 would leave a fourth part with one character. The count below
    // expects one request more than there are parts.
    setup.server.longestPart = setup.server.storedSave.size() / 3 + 1;
    setup.server.answer(START, {{"SAVE_DATA_LENGTH", 16'000}, {"LOCK", "Not read"}});
    setup.connect(2);
    EXPECT_EQ(setup.server.count("LOAD_PART_DATA"), 1 + 3);
    EXPECT_EQ(setup.storedGems(), FOREIGN_GEMS);
    EXPECT_EQ(setup.screens, 1);
}

TEST(SignIn, ASaveThatNeverArrivesDoesNotPreventTheStart) {
    SignInSetup setup;
    // An empty reply stands for a server that stays silent, as opposed to one that reports a
    // failure.
    setup.server.replies["LOAD_PART_DATA"].reset();
    setup.server.answer(START, {{"SAVE_DATA_LENGTH", 16'000}});
    setup.connect(35);
    EXPECT_EQ(setup.screens, 1);
    // After the start the requests must come to an end: even 95 seconds in all may bring no more
    // than four.
    setup.wait(60);
    EXPECT_LE(setup.server.count("LOAD_PART_DATA"), 4);
}

TEST(SignIn, AnUpdateOrALockPreventsTheStart) {
    // When both fields are present, UPDATE wins: its alert is shown, the store follows, and the
    // text of LOCK doesn't appear. LOCK alone shows just its alert.
    const std::pair<Json, std::vector<std::string>> cases[]{
        {{{"UPDATE", "New"}, {"LOCK", "Shut"}}, {"=^_^=New", "store"}},
        {{{"LOCK", "Shut"}}, {"=O.o=Shut"}}};
    for (const auto& [reply, shown] : cases) {
        SignInSetup setup;
        setup.server.answer(START, reply);
        setup.connect(30);
        EXPECT_EQ(setup.phone.shown, shown);
        EXPECT_EQ(setup.screens, 0);
    }
}

/// The payment was made before the game was reinstalled, so the store reports it at the first
/// start, and there is no order for it.
TEST(SignIn, AnEarlierPaymentGoesToTheSaveThatTheSignInChooses) {
    constexpr const char* PRODUCT = "com.tavrune.1gems";
    const std::string save = foreignSave();
    // `isFound` tells whether the server's save replaces the player's own, and `isPaidOut` whether
    // the payment may be booked. It has to wait while it is open which save will be kept, as after
    // a failed "auth" or a lock.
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
        SignInSetup setup;
        setup.server.storedSave = save;
        // Longer than the whole save, so one part is enough to carry it.
        setup.server.longestPart = save.size() + 1;
        setup.server.replies["auth"] = BackEndReply{test.auth};
        setup.server.answer(START, test.reply);
        // The payment must come on top of the save that was chosen. Had it been booked on the old
        // save first, loading the foreign one would leave exactly 777 gems and the check would
        // fail.
        const int before = test.isFound ? FOREIGN_GEMS : setup.game.data.gems();
        setup.store.find(PRODUCT);
        setup.connect(10);
        EXPECT_EQ(setup.game.data.isBuyed(PRODUCT), test.isPaidOut);
        EXPECT_EQ(setup.storedGems() > before, test.isPaidOut);
        EXPECT_EQ(setup.store.receipts.empty(), test.isPaidOut)
            << "a payment that isn't paid out is reported again at the next start";
    }
}

TEST(SignIn, AFailedRequestIsRepeatedAndOnlyAnOnlineBuildWaitsForIt) {
    // Has no value, which means that the server doesn't answer at all.
    constexpr std::optional<Status> SILENT;
    // `screensMeanwhile` and `timesAsked` hold for the first 25 seconds, while the server is in
    // trouble, and `getsSave` for the end, when it has been well for 25 more. With a failed
    // "auth", both builds ask three times, but the offline one has started by then and keeps its
    // own save, while the online one waits and gets the foreign one.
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
        SignInSetup setup(test.isOffline);
        setup.server.answer(START, {{"SAVE_DATA", foreignSave()}});
        // Kept aside before the reply is emptied, because the same reply is put back later to let
        // the server recover.
        const auto goodReply = setup.server.replies[test.question];
        setup.server.replies[test.question].reset();
        if (test.status) setup.server.replies[test.question] = BackEndReply{*test.status};
        setup.connect(25);
        EXPECT_EQ(setup.screens, test.screensMeanwhile);
        // A build that is kept waiting tells the player so, and with a single alert in spite of
        // the repeated requests.
        EXPECT_EQ(setup.phone.shown.size(), test.screensMeanwhile == 0 ? 1U : 0U);
        EXPECT_EQ(setup.server.count(test.question), test.timesAsked);

        setup.server.replies[test.question] = goodReply;
        setup.wait(25);
        // A game that started without the server must not be started again when the good reply
        // becomes available.
        EXPECT_EQ(setup.screens, 1);
        EXPECT_EQ(setup.game.data.gems() == FOREIGN_GEMS, test.getsSave);
    }
}

TEST(SignIn, AnOnlineBuildShowsAMessageUntilTheNetworkIsBack) {
    SignInSetup setup(false);
    setup.network.state = FakeNetwork::State::Offline;
    setup.server.replies["auth"].reset();
    setup.connect(35);
    EXPECT_EQ(setup.game.stage.children().size(), 1U);
    // While the network is away, the request isn't repeated, though 35 seconds would be enough for
    // several attempts.
    EXPECT_EQ(setup.server.count("auth"), 1);

    setup.network.state = FakeNetwork::State::Online;
    setup.server.replies["auth"] = BackEndReply{Status::Ok};
    setup.server.answer(START, Json::object());
    // With network and server back, the sign-in goes on by itself: the message leaves the stage,
    // the old connection is dropped once and the game starts once.
    setup.wait(12);
    EXPECT_TRUE(setup.game.stage.children().empty());
    EXPECT_EQ(setup.server.disconnections, 1);
    EXPECT_EQ(setup.screens, 1);
}

}  // namespace
}  // namespace ravel
