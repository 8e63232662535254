/*
 * Starts the whole application with different platforms and moves it on by frames, to check its
 * start, its battles and the switching of screens. The `Start` tests replace one outside part,
 * such as the phone, the device or a folder, and look at what the player is told or shown.
 * `InBattle` begins with a running battle and tries pauses, cut scenes, lessons and dialogues on
 * top of each other. `Switching` leaves the application out and gives a `MenuManager` simple
 * screens, some of which fail when built. Touches and screen requests go in through the stage and
 * the observer, as in play.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <set>

#include "app/Application.h"
#include "battle/FieldTouches.h"
#include "battle/GameEngine.h"
#include "battle/heroes/Encore.h"
#include "battle/hud/CutScene.h"
#include "battle/units/GameUnit.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "model/levels/BattleSetup.h"
#include "services/Localization.h"
#include "services/analytics/Analytics.h"
#include "services/events/ScreenEvents.h"
#include "services/outside/Phone.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"
#include "ui/BtnNew.h"
#include "ui/StoryShower.h"
#include "ui/Window.h"

namespace ravel {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Turns the time into steps and runs one frame for each, without waiting in real time, so even ten
// minutes of play are cheap.
void run(Game& game, Duration time) {
    for (int left = time.steps(); left > 0; --left) game.frame();
}

// Needs a curtain with a tip on the stage: the result of `find` is used unchecked, and the cast
// throws if the node isn't a `Text`.
std::string tipOf(const Game& game) {
    return dynamic_cast<const Text&>(*game.stage.find("tip")).text();
}

/// Starts the game, which may ask for consent, and gives that if `accepts` is true. True if the
/// game has asked.
bool asksForConsent(const TempFolder& documents, bool accepts) {
    // A new application for each call. What carries over from one start to the next is what lies
    // in `documents`.
    Application app(testPlatform(documents.path));
    run(app.game, ms(3000));
    const Ref<Node> button = app.game.stage.find("accept");
    if (button && accepts) {
        // A touch that begins and ends at the same point is a tap. The button's own origin is
        // converted, since the stage expects its own coordinates.
        app.game.stage.touch(Touch::Phase::Began, 0, button->localToContent({}));
        app.game.stage.touch(Touch::Phase::Ended, 0, button->localToContent({}));
    }
    run(app.game, ms(5000));
    // The start goes on if nothing was asked or if consent was given; a question left open must
    // hold it up.
    EXPECT_EQ(app.game.stage.find("orkAttack") != nullptr, !button || accepts);
    return button != nullptr;
}

TEST(Start, AsksForConsentFromTheThirdStartOnUntilItIsGiven) {
    const TempFolder documents;
    EXPECT_FALSE(asksForConsent(documents, false));
    EXPECT_FALSE(asksForConsent(documents, false));
    EXPECT_TRUE(asksForConsent(documents, false));
    // The third start left the question open, so the fourth asks again. Once it is answered, the
    // fifth stays silent.
    EXPECT_TRUE(asksForConsent(documents, true));
    EXPECT_FALSE(asksForConsent(documents, false));
}

TEST(Start, AsksForConsentAtOnceInTheOtherTestGroup) {
    const TempFolder documents;
    {
        // Writes a save without this entry. The block ends this game before the application opens
        // the same folder.
        TestGame game(testPlatform(documents.path));
        game.saves.init();
        game.data.data.erase("GDPR_TEST");
        game.saves.save();
    }
    EXPECT_TRUE(asksForConsent(documents, true));
    EXPECT_FALSE(asksForConsent(documents, false));
}

TEST(Start, TellsAnalyticsHowFarANewPlayerGets) {
    const TempFolder documents;
    Device device;
    device.facts.isAndroid = true;
    // Both rounds share the folder: the first is a new player's start, the second that of a player
    // with a save, who must cause no such reports.
    for (const std::vector<std::string>& steps :
         {std::vector<std::string>{"6_STRT", "13_Gate", "14_Gate_CLOSE"}, {}}) {
        Analytics analytics;
        Platform platform = testPlatform(documents.path);
        platform.device = &device;
        platform.providers.analytics = &analytics;
        Application app(platform);
        run(app.game, ms(8000));
        std::vector<std::string> told;
        for (const Analytics::Report& report : analytics.recent()) {
            // The prefix has 11 characters, so "START_GAME:6_STRT" becomes "6_STRT". Other reports
            // are passed over.
            if (report.id.starts_with("START_GAME:")) told.push_back(report.id.substr(11));
        }
        EXPECT_EQ(told, steps);
    }
}

TEST(Start, NeitherAMissingServerNorAnAdKeepsThePlayerFromTheMap) {
    const TempFolder documents;
    Platform platform = testPlatform(documents.path);
    platform.flags = {.isOffline = false, .isShowAds = true};
    Application app(platform, {.screen = std::string(MENU_COMIX_MAP.name)});
    bool hasSeenAd = false;
    for (int frame = 0; frame < 30 * FRAMES_PER_SECOND; ++frame) {
        app.game.frame();
        // The ad comes and goes within these 30 seconds, so it has to be noticed on the way; the
        // expectations below want it gone.
        hasSeenAd = hasSeenAd || app.game.stage.find("house ad");
    }
    EXPECT_TRUE(hasSeenAd);
    EXPECT_FALSE(app.game.stage.find("house ad"));
    EXPECT_TRUE(app.menus.screen());
    EXPECT_FALSE(app.menus.isSwitching());
}

// Notes the text of each alert and answers 0 at once, so the game isn't kept waiting.
struct TalkingPhone final : Phone {
    void presentAlert(const Alert& alert, const Answer<int>& answer) override {
        said.push_back(alert.text);
        answer(0);
    }
    std::vector<std::string> said;
};

TEST(Start, NamesTheSupportAddressIfTheSaveIsUnreadable) {
    const TempFolder documents;
    // The file must be there before the application starts, because the save is read then.
    ASSERT_FALSE(writeFile(documents.path + "/ravelmoor.dat", "rubbish"));
    TalkingPhone phone;
    Platform platform = testPlatform(documents.path);
    platform.providers.phone = &phone;
    platform.logSink = {};
    Application app(platform);
    run(app.game, ms(5000));
    // One matcher means exactly one alert; a second one would fail the test, too.
    EXPECT_THAT(phone.said, ElementsAre(HasSubstr(app.game.settings.supportAddress)));
}

TEST(Start, ReportsFailingSavesOnce) {
    const TempFolder disk;
    const std::string documents = disk.path + "/documents";
    // Makes `documents` a link, either to a real folder or to /dev/null, under which no file can
    // be created. `remove` takes away the link, not what it points to, and does nothing if there
    // is none yet.
    const auto fill = [&](bool isFull) {
        std::filesystem::remove(documents);
        std::filesystem::create_symlink(isFull ? "/dev/null" : disk.path, documents);
    };
    fill(false);
    TalkingPhone phone;
    Platform platform = testPlatform(documents);
    platform.providers.phone = &phone;
    platform.logSink = {};
    Application app(platform);
    run(app.game, ms(5000));
    // Saving fails, works, and fails twice more. The success in between must not cause a second
    // alert.
    for (const bool isFull : {true, false, true, true}) {
        fill(isFull);
        app.game.saves.save();
        run(app.game, ms(1000));
    }
    EXPECT_EQ(phone.said, std::vector{app.game.texts.getText("fail_save_folder", {documents})});
    // Ten more minutes, in case the report comes back after a delay.
    run(app.game, ms(10 * 60'000));
    EXPECT_EQ(phone.said.size(), 1U);
}

TEST(Start, ReportsMissingFieldsAndQuits) {
    // Keeps the answer instead of giving it, so that the test decides when the alert is closed.
    struct : Phone {
        void presentAlert(const Alert& alert, const Answer<int>& answer) override {
            said = alert.text;
            close = answer;
        }
        std::string said;
        Answer<int> close;
    } phone;
    const TempFolder assets;
    Platform platform = testPlatform();
    // Builds an assets folder of links to the real entries, leaving out "fields". The shipped
    // folder itself isn't touched.
    for (const std::string& name : listFiles(platform.folders.assets, "")) {
        if (name == "fields") continue;
        std::filesystem::create_symlink(platform.folders.assets + "/" + name,
                                        assets.path + "/" + name);
    }
    platform.folders.assets = assets.path;
    platform.providers.phone = &phone;
    platform.logSink = {};
    Application app(platform);
    run(app.game, ms(5000));
    EXPECT_EQ(phone.said, app.game.texts.getText("fail_files"));
    // The game must not quit before the player has closed the alert and could read it.
    EXPECT_FALSE(app.game.device.isQuitting());
    phone.close(0);
    EXPECT_TRUE(app.game.device.isQuitting());
}

TEST(Start, OpensABattleByEitherOfItsNames) {
    // Both names must lead to the same battle, whose setup knows it as "newLand1".
    for (const char* level : {"level6", "newLand1"}) {
        Application app(testPlatform(), {.level = level});
        run(app.game, ms(5000));
        ASSERT_TRUE(app.battle()) << level;
        EXPECT_EQ(app.battle()->setup.level, "newLand1");
    }
    // These two names can't be opened as battles. The error comes out of the constructor, so there
    // is no half-started application.
    EXPECT_THROW(Application(testPlatform(), {.level = "level0"}), DataError);
    EXPECT_THROW(Application(testPlatform(), {.level = "forge1"}), DataError);
}

TEST(Start, TheLogoScreenOffersAMailWithTheLog) {
    struct : Phone {
        void composeMail(const Mail& mail) override { body = mail.body; }
        std::string body;
    } phone;
    Platform platform = testPlatform();
    platform.providers.phone = &phone;
    Application app(platform);
    // A line to look for at the end of the mail.
    app.game.log.info("stuck here");
    // No frame has run yet, so the logo screen is still there.
    const Vec2 line = app.game.stage.find("support line")->localToContent({});
    app.game.stage.touch(Touch::Phase::Began, 0, line);
    app.game.stage.touch(Touch::Phase::Ended, 0, line);
    EXPECT_TRUE(phone.body.starts_with("Error on logo screen =( \n\n platform = ")) << phone.body;
    EXPECT_TRUE(phone.body.ends_with("\n id = nil\n0 stuck here")) << phone.body;
}

TEST(Start, AnAndroidPhoneStaysAwakeOnlyWhileTheGameIsInFront) {
    // Declared before the application, which keeps using it until the end of the test.
    struct : Device {
        void keepAwake(bool is) override { isAwake = is; }
        bool isAwake = false;
    } device;
    device.facts.isAndroid = true;
    Platform platform = testPlatform();
    platform.device = &device;
    Application app(platform);
    run(app.game, ms(1500));
    EXPECT_TRUE(device.isAwake);
    // A suspended game must let the phone sleep at once, and resuming takes that back; no frame
    // runs in between.
    app.game.suspend();
    EXPECT_FALSE(device.isAwake);
    app.game.resume();
    EXPECT_TRUE(device.isAwake);
}

TEST(Start, ABattleBeginsAfterTheCurtainUnlessThePlayerHasLeftTheGame) {
    for (const bool leavesGame : {false, true}) {
        Application app(testPlatform(), {.level = "level2"});
        // Stops as soon as the battle exists, while the curtain is still in front of it.
        for (int frame = 0; frame < 300 && !app.battle(); ++frame) app.game.frame();
        ASSERT_TRUE(app.battle());
        if (leavesGame) app.game.suspend();
        // Ends with whichever comes first. If the battle ticks before the curtain is done, the
        // check below finds the curtain still switching.
        waitFor(app.game, "the curtain",
                [&] { return !app.menus.isSwitching() || app.battle()->tickCount() > 0; });
        EXPECT_FALSE(app.menus.isSwitching()) << "the battle has begun behind the curtain";
        run(app.game, ms(500));
        // After half a second the battle must have ticked if the player stayed, and must still
        // stand at 0 if he left.
        EXPECT_EQ(app.battle()->tickCount() > 0, !leavesGame);
    }
}

struct InBattle : testing::Test {
    // Declared before `battle`, whose initializer runs this application until the battle is there
    // and the curtain at rest. The tests can thus use `battle` from their first line.
    Application app{testPlatform(), {.level = "level2"}};
    GameEngine& battle = [this]() -> GameEngine& {
        waitFor(app.game, "a battle", [this] { return app.battle() && !app.menus.isSwitching(); });
        return *app.battle();
    }();
};

TEST_F(InBattle, LeavingTheGameInACutScenePausesItAndItCanBeContinued) {
    battle.cutScene().addRect();
    run(app.game, ms(1500));
    app.game.suspend();
    app.game.resume();
    run(app.game, ms(1000));
    // Must hold before the button is looked up, since the menu with "b_continue" comes with the
    // pause.
    ASSERT_TRUE(battle.isPause());
    const Vec2 goOn = app.game.stage.find("b_continue")->localToContent({});
    app.game.stage.touch(Touch::Phase::Began, 0, goOn);
    app.game.stage.touch(Touch::Phase::Ended, 0, goOn);
    run(app.game, ms(1000));
    EXPECT_FALSE(battle.isPause());
}

TEST_F(InBattle, LeavingTheGameOpensThePauseMenuUnlessADialogueWaitsAnyway) {
    // Leaves the game and returns without a frame in between, so the menu has to be there
    // immediately.
    const auto isMenuThere = [this] {
        app.game.suspend();
        app.game.resume();
        return app.game.stage.find("b_continue") != nullptr;
    };
    {
        // The dialogue comes with a pause, as in play. The token is given up at the end of the
        // block, so the second case starts without it.
        const Token pause = battle.pauseGame();
        const Handle talk =
            battle.scope.start(showStory(app.game, battle.mcMenuContainer, {{.text = "yes"}}));
        EXPECT_FALSE(isMenuThere());
        talk.cancel();
    }
    // The second case is a pause without a dialogue to wait for, so here the menu must open.
    GameUnit& captain = *battle.createMan({.type = 1001, .team = TEAM_PLAYER});
    captain.isHero = true;
    callForEncore(captain);
    waitFor(app.game, "his hat", [&] { return battle.isPause(); });
    EXPECT_TRUE(isMenuThere());
    // Long enough for the encore to run out. The battle must stay paused even then, because the
    // menu is open.
    run(app.game, ms(10'000));
    EXPECT_TRUE(battle.isPause());
}

TEST_F(InBattle, TheWheelDoesNotZoomInACutScene) {
    // Compares the scale before a turn of the wheel with that half a second later, which leaves a
    // smooth zoom time to show.
    const auto isMovedByWheel = [&] {
        const float before = battle.subBackModel->xScale;
        app.game.stage.wheel({SCREEN_CENTRE, 5});
        run(app.game, ms(500));
        return battle.subBackModel->xScale != before;
    };
    // Shows first that the wheel works at all; otherwise the check in the cut scene would prove
    // nothing.
    EXPECT_TRUE(isMovedByWheel());
    battle.cutScene().addRect();
    EXPECT_FALSE(isMovedByWheel());
}

TEST_F(InBattle, NoLessonOnBuyingBeginsOnceItIsWon) {
    const auto icon = battle.mcMenuContainer->add<Group>();
    const auto isTaught = [&] {
        battle.host.showUpgradeHelp(*icon);
        return battle.isPause();
    };
    battle.decide(true);
    EXPECT_FALSE(isTaught());
    // While this token is held the victory isn't final, so a lesson on buying makes sense again.
    const Token duel = battle.holdOutcome();
    EXPECT_TRUE(isTaught()) << "the battle may still be lost";
}

TEST_F(InBattle, AnExplanationThatStopsAGlideOfTheFieldCanBeTappedAway) {
    // The glide takes 30 ticks, and the explanation is opened 300 ms after its start, to catch the
    // field in motion.
    battle.touches().zoom.glideTo(battle.scope, {300, 300}, 2, ticks(30));
    run(app.game, ms(300));
    battle.host.showUpgradeHelp(*battle.mcMenuContainer->addAt<Group>(SCREEN_CENTRE));
    run(app.game, ms(3000));
    ASSERT_TRUE(battle.isPause());
    // A tap to the side, not on the node that is explained, must be enough.
    app.game.stage.touch(Touch::Phase::Began, 0, {100, 300});
    app.game.stage.touch(Touch::Phase::Ended, 0, {100, 300});
    EXPECT_FALSE(battle.isPause());
}

TEST_F(InBattle, TappingThroughACutSceneBuysNothingWhenItEnds) {
    int bought = 0;
    const Vec2 place{SCREEN_CENTRE.x, GH - 40};
    // Counts the purchases instead of making them.
    battle.mcMenuContainer->addAt<BtnNew>(place, app.game, gemPrice(10), [&] { ++bought; });
    const auto tap = [&] {
        app.game.stage.touch(Touch::Phase::Began, 0, place);
        app.game.stage.touch(Touch::Phase::Ended, 0, place);
    };
    run(app.game, ms(1000));
    battle.cutScene().addRect();
    // Taps 15 times, at 0, 200 and so on up to 2800 ms. The scene begins to go at 1000, so the
    // sixth tap and those after it fall in the time when the button comes back within reach.
    for (int time = 0; time < 3000; time += 200) {
        if (time == 1000) battle.cutScene().hideRect();
        tap();
        run(app.game, ms(200));
    }
    EXPECT_EQ(bought, 0);
    // The tapping has to stop for a moment before a tap counts as meant for the button. This also
    // shows that the button does work.
    run(app.game, ms(600));
    tap();
    EXPECT_EQ(bought, 1) << "after a pause";
}

TEST_F(InBattle, ADialogueInACutSceneCanBeTappedAway) {
    const Handle story =
        battle.scope.start(showStory(app.game, battle.mcMenuContainer, {{.text = "yes"}}));
    battle.cutScene().addRect();
    run(app.game, ms(1500));
    // Otherwise a story that ended by itself would look like one that was tapped away.
    ASSERT_TRUE(story.isActive());
    app.game.stage.touch(Touch::Phase::Began, 0, SCREEN_CENTRE);
    app.game.stage.touch(Touch::Phase::Ended, 0, SCREEN_CENTRE);
    EXPECT_FALSE(story.isActive());
}

TEST_F(InBattle, TheBackKeyOpensThePauseMenuInALessonThatPausesTheBattle) {
    // The battle is paused already, and the Back key must open the menu all the same.
    const Token lesson = battle.pauseGame();
    pressBack(app.game);
    EXPECT_TRUE(app.game.stage.find("b_continue"));
}

// Registers four screens that do nothing but note that they were built. Requests go through the
// observer, as they do in the game.
struct Switching : testing::Test {
    static constexpr ScreenId BROKEN{"broken"};

    Switching() {
        for (const ScreenId id : {MENU_CARDS, MENU_START, MENU_COMIX_MAP, BROKEN}) {
            // The qualified name picks the `add` that takes a name and a builder, not the template
            // of `Screens` that takes a type.
            game.shared<Screens>().Registry::add(
                std::string(id.name), [this, id](Game&, Group& in) {
                    // Each failure uses up one fault, so with `mapFaults` at 2 the third attempt
                    // succeeds.
                    const bool isMapFault = id == MENU_COMIX_MAP && mapFaults > 0;
                    if (isMapFault) --mapFaults;
                    // Thrown before the name is noted, so `built` lists only the screens that were
                    // completed.
                    if (id == BROKEN || isMapFault) throw DataError("it is broken");
                    built.push_back(id.name);
                    return std::make_unique<Screen>(game, in);
                });
        }
    }
    static Platform platformWithoutLog() {
        Platform platform = testPlatform();
        platform.logSink = {};
        return platform;
    }
    // With a time of 0 frames the request is sent and nothing else happens, so a test can act
    // before the curtain moves.
    void show(ScreenId id, Duration time = ms(4000)) {
        game.observer.dispatchEvent(SHOW_MENU, id);
        run(game, time);
    }

    TestGame game{platformWithoutLog()};
    // Its first screen comes from this builder and not from the registry, so it doesn't appear in
    // `built`.
    MenuManager menus{game, [this](Group& in) { return std::make_unique<Screen>(game, in); }};
    std::vector<std::string_view> built;
    int mapFaults = 0;  ///< how many more times building the map fails
};

TEST_F(Switching, TheLastRequestCountsWheneverItComes) {
    show(MENU_START);
    // Sends the second request 0 to 109 frames after the first, to hit the curtain at different
    // points of its way.
    for (int frame = 0; frame < 110; ++frame) {
        built.clear();
        show(MENU_CARDS, frames(frame));
        // The cards may have been built by now or not, depending on the frame. Either way exactly
        // one more screen may follow, and it must be the one asked for last.
        const std::size_t before = built.size();
        show(MENU_START);
        ASSERT_EQ(built.size(), before + 1) << frame;
        EXPECT_EQ(built.back(), MENU_START.name);
        EXPECT_FALSE(menus.isSwitching());
        // An open curtain must leave nothing drawn in front of the screen.
        EXPECT_TRUE(game.stage.find("gate")->localBounds().isEmpty());
    }
    EXPECT_EQ(game.log.errorCount(), 0);
}

TEST_F(Switching, AfterAnyFaultTheCurtainOpens) {
    // An unknown name is refused at once: no frame runs, and the curtain doesn't start to close.
    show(ScreenId{"unknown"}, frames(0));
    EXPECT_FALSE(menus.isSwitching());
    show(BROKEN);
    // When a screen fails, the map is built in its place.
    EXPECT_EQ(built, std::vector{MENU_COMIX_MAP.name});
    EXPECT_FALSE(menus.isSwitching());
    // One error for the unknown name and one for the broken screen.
    EXPECT_EQ(game.log.errorCount(), 2);
    EXPECT_TRUE(isWindowOpen(game));
}

TEST_F(Switching, IfTheMapFailsThePlayerIsToldAndItIsTriedAgain) {
    // The first request and the first retry fail; the second retry brings the map.
    mapFaults = 2;
    show(MENU_COMIX_MAP, ms(6000));
    for (int failure = 0; failure < 2; ++failure) {
        EXPECT_TRUE(isWindowOpen(game));
        EXPECT_FALSE(menus.screen());
        // Closing the window is what starts the next attempt.
        pressBack(game);
        run(game, ms(8000));
    }
    EXPECT_FALSE(isWindowOpen(game));
    EXPECT_TRUE(menus.screen());
}

TEST_F(Switching, NoTipIsRepeatedBeforeAllOfItsKindWereShown) {
    show(MENU_START);
    // The counts are the numbers of tips of each kind. As many different tips as requests means
    // that none came twice.
    for (const auto& [id, count] : {std::pair{MENU_MAP, 11U}, {MENU_CARDS, 8U}}) {
        std::set<std::string> tips;
        for (unsigned i = 0; i < count; ++i) {
            // Stops after a second, while the curtain still shows the tip that `tipOf` reads.
            show(id, ms(1000));
            tips.insert(tipOf(game));
        }
        EXPECT_EQ(tips.size(), count);
    }
}

TEST_F(Switching, TheCurtainShowsADownload) {
    show(MENU_START, ms(600));
    game.observer.dispatchEvent(UPDATE_LOADING_TEXT, 7);
    game.observer.dispatchEvent(UPLOAD_PROGRESS, 0.8);
    run(game, ms(600));
    EXPECT_EQ(tipOf(game), game.texts.getText("Gate5_L"));
    const Ref<Node> line = game.stage.find("progress");
    // The target is 802 * 0.8, about 642, and the line glides towards it: after 600 ms it has come
    // about 0.3 of the way, to 192.
    EXPECT_NEAR(line->bounds().width(), 802 * 0.8 * 0.3, 15);
    game.observer.dispatchEvent(UPLOAD_PROGRESS, 0.1);
    // A smaller value takes effect at once, without a frame: 802 * 0.1 is about 80.
    EXPECT_NEAR(line->bounds().width(), 80, 1);

    // A reference, so `shown.size()` follows what is added to the curtain and removed from it.
    const auto& shown = dynamic_cast<Group&>(*game.stage.find("gate")).children();
    const std::size_t before = shown.size();
    game.observer.dispatchEvent(INTERNET_FAIL);
    // The second report must not add a second notice. The notice goes away when the connection is
    // back, within the 600 ms below.
    game.observer.dispatchEvent(INTERNET_FAIL);
    EXPECT_EQ(shown.size(), before + 1);
    game.observer.dispatchEvent(INTERNET_OK);
    run(game, ms(600));
    EXPECT_EQ(shown.size(), before);
}

}  // namespace
}  // namespace ravel
