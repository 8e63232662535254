/*
 * Runs the game with the desktop's replacements for a phone's ads, store, reminders and game
 * service, and checks what the player sees and what stays on disk. OnDesktop joins these services
 * to a TestGame and to a device that notes addresses instead of opening them. Tests that need a
 * restart build one OnDesktop after another on the same TempFolder, so that only files carry
 * anything over. Ads, purchases and messages appear as objects on the stage, where the tests tap
 * them by name or go back.
 */
#include <nlohmann/json.hpp>

#include "engine/Device.h"
#include "model/shop/Purchase.h"
#include "screens/desktop/DesktopServices.h"
#include "screens/desktop/DesktopWindows.h"
#include "services/analytics/PriceTable.h"
#include "services/events/QuestEvents.h"
#include "services/outside/GamesService.h"
#include "services/outside/Notifications.h"
#include "services/outside/Store.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

using Texts = std::vector<std::string>;

// Notes the address before it answers, so an opening that is refused is noted as well.
struct RecordingDevice final : Device {
    bool openURL(const std::string& url) override {
        opened.push_back(url);
        return canOpen;
    }
    bool canOpen = true;
    Texts opened;
};

// The order of the members matters. The platform for the game points to the device and is
// completed by the services, so both must exist before the game and outlive it. The services can
// serve the game only in the body of the constructor, once it is built.
struct OnDesktop {
    explicit OnDesktop(const std::string& documents = {}) : game(platform(documents)) {
        services.serve(game);
    }
    Platform platform(const std::string& documents) {
        Platform platform = testPlatform(documents);
        platform.device = &system;
        return services.completed(platform);
    }

    RecordingDevice system;
    DesktopServices services;
    TestGame game;
};

// Goes depth first and in the order of the children, so the texts of a list come out in the order
// in which its rows were added.
void collectTexts(const Node& node, Texts& texts) {
    if (const auto* text = dynamic_cast<const Text*>(&node)) texts.push_back(text->text());
    if (const auto* group = dynamic_cast<const Group*>(&node)) {
        for (const Ref<Node>& child : group->children()) collectTexts(*child, texts);
    }
}

TEST(DesktopServices, AnAdAnswersOnceAndLeavesTheNextOneReadyHoweverItEnds) {
    using Results = std::vector<AdResult>;
    struct Case {
        const char* name;
        // A plain function pointer can't hold captures, so each case gets the desktop and the
        // asker as arguments.
        void (*midway)(OnDesktop&, Scope& asker);
        Results expected;
    };
    const Case cases[]{
        {"watched", [](OnDesktop&, Scope&) {}, {AdResult::Earned}},
        {"closed", [](OnDesktop& desktop, Scope&) { pressBack(desktop.game); }, {AdResult::Closed}},
        {"removed",
         [](OnDesktop& desktop, Scope&) { desktop.game.stage.removeChildren(); },
         {AdResult::Closed}},
        {"asker gone", [](OnDesktop&, Scope& asker) { asker.end(); }, {}},
    };
    for (const auto& [name, midway, expected] : cases) {
        SCOPED_TRACE(name);
        OnDesktop desktop;
        TestGame& game = desktop.game;
        Texts events;
        game.observer.addEventListener(game.scope, ADS_STARTED,
                                       [&] { events.push_back("started"); });
        game.observer.addEventListener(game.scope, ADS_LOADED, [&] { events.push_back("loaded"); });
        // A scope of its own inside the game's: ending it silences the asker, while the listeners
        // above go on counting events.
        Scope asker(game.scope);
        Results results;
        game.ads.show(asker, [&](AdResult result) { results.push_back(result); });
        // Stops two steps before the ad's end, so that each case interferes while it is still
        // running. The 60 frames that follow go beyond its regular end, where a closed ad could
        // wrongly answer a second time.
        game.run(HouseAd::LENGTH.steps() - 2);
        EXPECT_FALSE(game.ads.isReady());

        midway(desktop, asker);
        game.run(60);
        EXPECT_EQ(results, expected);
        // Holds even when the asker has gone and gets no result: the ad still has to finish and
        // the next one to load, or the game would wait for it forever.
        EXPECT_EQ(events, (Texts{"started", "loaded"}));
        EXPECT_TRUE(game.ads.isReady());
        EXPECT_TRUE(game.stage.children().empty());
    }
}

TEST(DesktopServices, OnlyWebPagesAndMailsArePassedToTheSystemAndAreEscaped) {
    OnDesktop desktop;
    Phone& phone = desktop.game.phone;
    // Another scheme, an option for a command line, nothing at all, a leading space, and a mail
    // address that doesn't come from composeMail. None of them may turn up in the list of opened
    // addresses below.
    for (const char* url :
         {"file:///etc/passwd", "--help", "", " https://a.example", "mailto:a@b"}) {
        EXPECT_FALSE(phone.openURL(url)) << url;
    }
    // The ü becomes its two UTF-8 bytes, %C3%BC, while the existing %20 isn't escaped again. The
    // marks that divide a web address, such as ? and &, stay as they are.
    EXPECT_TRUE(phone.openURL("https://a.example/ü?q=1&r=%20 \"$`\n"));
    // Here ? and & are part of the fields, so they are escaped; otherwise "A&bcc=y" would add a
    // recipient. The line break in the body becomes %0D%0A.
    phone.composeMail({"help@a.example?cc=x", "A&bcc=y", "1\n2"});
    EXPECT_EQ(desktop.system.opened,
              (Texts{"https://a.example/%C3%BC?q=1&r=%20%20%22%24%60%0A",
                     "mailto:help@a.example%3Fcc%3Dx?subject=A%26bcc%3Dy&body=1%0D%0A2"}));
    EXPECT_FALSE(desktop.game.stage.find("alert"));

    desktop.system.canOpen = false;
    phone.composeMail({"help@a.example"});
    EXPECT_TRUE(desktop.game.stage.find("alert"));
}

TEST(DesktopServices, TheStoreSellsOnlyProductsThatItKnows) {
    OnDesktop desktop;
    Store& store = desktop.game.store;
    std::vector<Payment> payments;
    for (const char* product : {"com.tavrune.nothing", "com.tavrune.hero3"}) {
        // The unknown product fails without a tap, so the single "buy now" below belongs to the
        // hero.
        store.buy(desktop.game.scope, product,
                  [&](Payment paid, const std::string&) { payments.push_back(paid); });
    }
    desktop.game.tapOn("buy now");
    EXPECT_EQ(payments, (std::vector{Payment::Failed, Payment::Paid}));
    for (const char* product : {"com.tavrune.hero3", "com.tavrune.hero4_deadfool"}) {
        const std::string text = store.priceText(product);
        // Expects a sign of one character and two decimals: in "$4.99" the point is at 5 - 3 = 2,
        // and the number starts at 1.
        EXPECT_EQ(text.find('.'), text.size() - 3) << text;
        EXPECT_DOUBLE_EQ(std::stod(text.substr(1)), desktop.game.prices.storePrice(product));
    }
}

TEST(DesktopServices, TheStoreReportsAPaymentAtEachStartUntilItIsAcknowledged) {
    const TempFolder documents;
    const std::string product = "com.tavrune.hero3";
    // Run 1 buys and never acknowledges. Run 2 gets the report and ignores it, run 3 gets it again
    // and acknowledges it, and run 4 hears nothing. The report has to come while onLatePayment is
    // being called, since it is checked right after.
    for (int run = 1; run <= 4; ++run) {
        OnDesktop desktop(documents.path);
        Texts reported;
        Store& store = desktop.game.store;
        store.onLatePayment(desktop.game.scope, [&](const Receipt& receipt) {
            reported.push_back(receipt.product);
            if (run == 3) store.acknowledge(receipt.id);
        });
        const bool isExpected = run == 2 || run == 3;
        EXPECT_EQ(reported, isExpected ? Texts{product} : Texts{}) << "run " << run;
        if (run > 1) continue;
        store.buy(desktop.game.scope, product, {});
        desktop.game.tapOn("buy now");
    }
}

TEST(DesktopServices, TheStoreSellsNothingUntilThePlayerAgrees) {
    const std::pair<const char*, void (*)(TestGame&)> cases[]{
        {"no", [](TestGame& game) { game.tapOn("don't buy"); }},
        {"back", [](TestGame& game) { pressBack(game); }},
        {"beside the window", [](TestGame& game) { game.tap({10, 10}); }},
        {"end of the program", [](TestGame&) {}},
        {"yes", [](TestGame& game) { game.tapOn("buy now"); }}};
    const TempFolder documents;
    const Order order = orderOf("com.tavrune.1gems");
    for (const auto& [name, answer] : cases) {
        SCOPED_TRACE(name);
        OnDesktop desktop(documents.path);
        TestGame& game = desktop.game;
        game.saves.init();
        // The rounds share a folder, so this checks the answer of the round before. That includes
        // the round without an answer, in which the order ends when the game is destroyed.
        EXPECT_FALSE(isOnOrder(game, order)) << "the last answer has ended the order";
        const int gems = game.data.gems();
        buyProduct(game, order, game.scope, [](const auto&) {});
        const TempFolder copy;
        // Copies the files while the question is still open, just as a killed program would leave
        // them. The second game gets its own folder, so it can't disturb the first one's saves.
        std::filesystem::copy(documents.path, copy.path, std::filesystem::copy_options::recursive);
        OnDesktop killed(copy.path);
        killed.game.saves.init();
        EXPECT_FALSE(isOnOrder(killed.game, order)) << "if the program is killed now";

        game.run(60 * FRAMES_PER_SECOND);  // the player needs no haste
        answer(game);
        const bool isBought = std::string_view(name) == "yes";
        EXPECT_EQ(game.data.gems(), gems + (isBought ? gemsIn(game, order.item) : 0));
    }
}

TEST(DesktopServices, RemindersAreShownWhenDueOneAfterTheOther) {
    OnDesktop desktop;
    TestGame& game = desktop.game;
    game.notifications.update("mine", "notification_mind", 60);
    game.notifications.update("forge", "notification_forge", 60);
    // These are frames, while the reminders wait for the calendar, which the test moves on only
    // afterwards.
    game.run(60);
    EXPECT_TRUE(game.stage.children().empty());

    game.calendar.advance(60);
    // Holds references and not bare pointers: a reminder that has been removed stays alive here,
    // so the next one can't get its address and be counted as the same.
    std::set<Ref<Node>> shown;
    for (int frame = 0; frame < 20 * FRAMES_PER_SECOND; ++frame) {
        game.run(1);
        ASSERT_LE(game.stage.children().size(), 1U);
        shown.insert(game.stage.children().begin(), game.stage.children().end());
    }
    EXPECT_EQ(shown.size(), 2U);
    EXPECT_TRUE(game.stage.children().empty());

    game.notifications.update("avanpost1", "notification_avanpost", 60);
    // Due after one minute but noticed after three hours, the reminder is dropped and not shown
    // late.
    game.calendar.advance(3 * HOUR);  // the machine was asleep
    game.run(60);
    EXPECT_TRUE(game.stage.children().empty());
}

TEST(DesktopServices, AchievementsAndBestTimesAreSaved) {
    const TempFolder documents;
    // The text breaks off inside a list, so the first program starts with records that can't be
    // parsed and must still be able to save new ones.
    ASSERT_FALSE(writeFile(documents.path + "/records.json", R"({"boards": {"rock": [7, "x")"));
    {
        OnDesktop desktop(documents.path);
        // Six times in no order, of which the board shows the five highest: 61 comes first as
        // 01:01, and 10 is left out. The 99 for the other board would lead the list if the boards
        // were mixed up.
        for (const int time : {30, 10, 61, 20, 50, 40}) {
            desktop.game.gamesService.submitScore(time, "rock");
        }
        desktop.game.gamesService.submitScore(99, "cave");
        desktop.game.gamesService.unlock("stun50");
        desktop.game.frame();
        EXPECT_TRUE(desktop.game.stage.children().empty()) << "the quest has already shown it";
    }
    OnDesktop desktop(documents.path);
    const auto records = desktop.game.saves.loadTable("records.json").value();
    EXPECT_EQ(records["achievements"].dump(), R"(["stun50"])");
    desktop.game.gamesService.showLeaderBoard("rock");
    Texts times;
    collectTexts(desktop.game.stage, times);
    // Keeps the texts with a colon, which are the times, and drops titles and other labels.
    std::erase_if(times, [](const auto& text) { return text.find(':') == std::string::npos; });
    EXPECT_EQ(times, (Texts{"01:01", "00:50", "00:40", "00:30", "00:20"}));
}

}  // namespace
}  // namespace ravel
