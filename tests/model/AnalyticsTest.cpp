/*
 * Checks which events of a game go to the analytics service and which stay in the log.
 * ReportingGame connects a real Analytics object to a test game on a device that claims to be
 * Android. The tests then trigger events and compare the ids that the service has received, in
 * their order, with the text of the debug log. Some tests go through saves, uncaught errors or
 * purchases to reach the same reports.
 */
#include "engine/Device.h"
#include "engine/Record.h"
#include "model/shop/Purchase.h"
#include "services/Debuger.h"
#include "services/analytics/Analytics.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using Ids = std::vector<std::string>;

// The service and the device are declared before the game because withAnalytics() hands out their
// addresses while the game is being built. Members are destroyed in reverse order, so both also
// outlive the game. Moving `game` up would break this.
struct ReportingGame {
    explicit ReportingGame(Platform platform = testPlatform())
        : game(withAnalytics(std::move(platform))) {}

    Platform withAnalytics(Platform platform) {
        platform.providers.analytics = &service;
        device.facts.isAndroid = true;
        platform.device = &device;
        return platform;
    }
    // Keeps the order of the reports, so a comparison with a list also checks which came first and
    // that there are no others.
    Ids ids() const {
        Ids all;
        for (const Analytics::Report& report : service.recent()) all.push_back(report.id);
        return all;
    }
    bool hasLogged(const std::string& text) const {
        return game.debuger.getLog().find(text) != std::string::npos;
    }

    Analytics service;
    Device device;
    TestGame game;
};

// The service is connected here as well, but the device is left as testPlatform() gives it. An
// empty list thus shows that the platform decides, while the log is written all the same.
TEST(Analytics, NothingIsSentToTheServiceExceptOnAndroid) {
    Analytics service;
    Platform platform = testPlatform();
    platform.providers.analytics = &service;
    TestGame game(platform);
    game.analytics.progressEvent("1_s_level");
    game.analytics.logError("Error", "a fault");
    game.analytics.removeGems(20, DataSender::type_hero, "level_up");
    EXPECT_TRUE(service.recent().empty());
    EXPECT_NE(game.debuger.getLog().find("GEMS_OUT_DATA"), std::string::npos);
}

TEST(Analytics, TutorialStepsAreReportedOnceAndOnlyAfterTheFirst) {
    ReportingGame run;
    // The second step comes before the first one and is dropped. The first then opens the way for
    // the third, and the repeats add nothing.
    for (const char* step : {"2_show_help", "1_s_level", "1_s_level", "3_click_1", "3_click_1"}) {
        run.game.analytics.progressEvent(step);
    }
    run.game.analytics.sendUniqueDesignEvent(DataSender::START_GAME, "13_Gate");
    run.game.analytics.sendUniqueDesignEvent(DataSender::START_GAME, "13_Gate");
    EXPECT_EQ(run.ids(), (Ids{"progress:1_s_level", "progress:3_click_1", "START_GAME:13_Gate"}));
}

TEST(Analytics, OnlyAdsAndGemsAreReportedBeyondTheLog) {
    ReportingGame run;
    run.game.observer.dispatchEvent(ADD_GEM, -20);
    run.game.analytics.removeGems(20, DataSender::type_hero, "level_up");
    // Without data an ad gives no report. The next call, with type, placement and status, gives
    // the single `ad:` id expected below.
    run.game.analytics.send(DataSender::AD);
    run.game.analytics.send(DataSender::AD,
                            {{"Type", "Rew"}, {"Status", 1}, {"Placement", "Rew_BuyGems"}});
    EXPECT_EQ(run.ids(), (Ids{"Sink:gems:type_hero:level_up", "ad:Rew:Rew_BuyGems:1"}));
    EXPECT_TRUE(run.hasLogged("GEMS_OUT: count = 20, gems = 30,"));
}

TEST(Analytics, StartingCardsAndGemsAreReportedOnlyForANewGame) {
    // Both rounds use this folder. The first finds it empty and saves a new game there, the second
    // loads that game and must not report the starting gifts again.
    const TempFolder documents;
    for (const Ids& expected : {Ids{"Source:gems:type_free:start_boost"}, Ids{}}) {
        ReportingGame run(testPlatform(documents.path));
        run.game.saves.init();
        run.game.saves.save();
        EXPECT_EQ(run.ids(), expected);
        // The cards are looked for in the log only, as the list of ids above has no entry for
        // them.
        for (const char* card : {"CARD_ADD: card = Ninja_1", "TOWER_CARD_ADD: card = Elf_1"})
            EXPECT_EQ(run.hasLogged(card), !expected.empty());
    }
}

TEST(Analytics, TheFirstUncaughtErrorIsReportedWithTheLog) {
    Platform platform = testPlatform();
    platform.logSink = {};
    ReportingGame run(platform);
    for (const char* problem : {"first", "second"}) {
        // Both timers are due in the one frame that is run below, so the second error is thrown
        // too but must not lead to a second report.
        run.game.scope.after(frames(0), [problem] { throw std::runtime_error(problem); });
    }
    run.game.log.info("all was well");
    run.game.run(1);
    ASSERT_EQ(run.ids(), Ids{"Info"});
    for (const char* line : {"all was well", "first"})
        EXPECT_NE(run.service.recent()[0].text.find(line), std::string::npos) << line;
    EXPECT_TRUE(
        run.hasLogged("ERROR_EVENT: level = level1, errorMessage = first, "
                      "stackTrace = Uncaught in a timer, time = 0,"));
}

TEST(Analytics, APaymentIsReportedWithThePriceThatTheShopShows) {
    ReportingGame run;
    const std::string product = "com.tavrune.1gems";
    giveBoughtGems(run.game, product, 5);
    EXPECT_TRUE(run.hasLogged("Hard_Pack: currency = USD, item = " + product + ", HardValue = 5,"));
    // Before this the price comes from the shop's own data. A price entered here takes its place
    // in the next report.
    run.game.data.prices[product] = 12.5;
    giveBoughtGems(run.game, product, 5);
    EXPECT_TRUE(run.hasLogged("amount = 12.5,"));
}

TEST(Analytics, PricesKnowTheIdsOfSplitTests) {
    const TestGame game;
    // The expected prices are read from the shipped file, so a new price there doesn't break the
    // test.
    const Record shipped = Record::load(game.folders.data + "/shop/products.json");
    const auto price = shipped["products"]["com.tavrune.1gems"].get<double>("price");
    const auto testPrice = shipped["testPrices"].get<double>("com.tavrune.1gems_price");
    // `_split` at the end of a plain id changes nothing, and `_price` leads to the separate test
    // price. Both endings together give 0, as does an id without its prefix.
    const std::pair<const char*, double> cases[]{
        {"com.tavrune.1gems", price},           {"com.tavrune.1gems_split", price},
        {"com.tavrune.1gems_price", testPrice}, {"com.tavrune.1gems_price_split", 0},
        {"com.tavrune.hero4_deadfool", 0},      {"1gems", 0}};
    for (const auto& [product, expected] : cases) {
        EXPECT_EQ(game.data.priceOf(product), expected) << product;
    }
}

}  // namespace
}  // namespace ravel
