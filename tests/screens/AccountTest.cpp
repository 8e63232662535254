/*
 * Drives the settings menu and the name dialog as a player would, by taps and keys, against a fake
 * server and a fake games service. The fixture starts a game in a temporary folder, and a test
 * prepares the server's answers before it opens the menu. Results are then read from the names the
 * server received, the screens that were asked for and the save on disk. Some tests start a second
 * game on the same folder to see what was really stored.
 */
#include <gmock/gmock.h>

#include "backstage/FakeServer.h"
#include "model/cards/CardManager.h"
#include "model/map/LevelsManager.h"
#include "screens/online/NameMenu.h"
#include "screens/settings/SettingsMenu.h"
#include "services/constants/NewGame.h"
#include "services/events/ScreenEvents.h"
#include "services/outside/GamesService.h"
#include "services/state/GameData.h"
#include "support/ForeignSave.h"
#include "support/Shows.h"

namespace ravel {
namespace {

using testing::ElementsAre;
using testing::MatchesRegex;

// Agrees to every request and answers within the call, so a failure in these tests comes from the
// server's part of the conversation.
struct WillingGames final : GamesService {
    bool isConnected() const override { return isSignedIn; }
    void signIn(const Answer<bool>& answer) override {
        isSignedIn = true;
        answer(true);
    }
    void signOut(const Answer<>& answer) override {
        isSignedIn = false;
        answer();
    }
    void loadPlayer(const Answer<std::optional<Player>>& answer) override {
        answer(Player{"player", "Ulf"});
    }
    bool isSignedIn = false;
};

struct InSettings {
    explicit InSettings(BuildFlags flags = {}) : game(platform(flags)) {
        game.saves.init();
        // Menus are recorded when they are asked for, which lets a test check both which screen
        // follows and that none does.
        game.observer.addEventListener(game.scope, SHOW_MENU,
                                       [this](ScreenId id) { screens.push_back(id); });
    }
    Platform platform(BuildFlags flags = {}) {
        Platform platform = testPlatform(documents.path);
        // The platform keeps pointers to these two members, so they are declared before the game
        // and outlive it.
        platform.providers = {.gamesService = &games, .backEnd = &server};
        platform.flags = flags;
        return platform;
    }
    // Opens the menu, turns the wheel over its centre, and waits after both steps so that the
    // positions are settled before a tap.
    void open() {
        menu = game.stage.add<SettingsMenu>(game);
        game.run(30);
        game.stage.wheel({SCREEN_CENTRE, -5});
        game.run(30);
    }
    void tap(const std::string& name) {
        game.tapOn(name);
        game.run(30);
    }
    void type(const std::string& characters) {
        game.stage.key({Key::Name::Characters, true, characters});
        game.stage.key({Key::Name::Enter});
    }
    /// Returns the save as it is stored two seconds later.
    Json stored() {
        game.run(2 * FRAMES_PER_SECOND);
        return game.saves.getSlotData(1).value_or(Json());
    }

    TempFolder documents;
    FakeServer server;
    WillingGames games;
    TestGame game;
    Ref<SettingsMenu> menu;
    std::vector<ScreenId> screens;
};

TEST(Account, WithoutAServerNeitherAccountNorToolsAreShown) {
    InSettings fixture;
    fixture.open();
    // The account entries need an answer from the server, and the tool needs a test build; neither
    // is given here.
    for (const char* name : {"player name", "games", "+1000"})
        EXPECT_FALSE(fixture.game.stage.find(name));
}

TEST(Account, AnAccountWithoutANameAsksForItOnce) {
    InSettings fixture;
    fixture.server.answer("account", {{"userId", "u1"}});
    fixture.open();
    fixture.type("Щедрий лицар Ульф");
    fixture.game.run(60);
    // The dialog is closed by now, so these keys reach nothing and no second name is sent.
    fixture.type("again");
    // The name is cut after 14 characters, not bytes: each of these letters takes two bytes in
    // UTF-8, so the kept part is 26 bytes long.
    EXPECT_THAT(fixture.server.sentNames, ElementsAre("Щедрий лицар У"));
    EXPECT_EQ(fixture.stored()["save"]["userData"]["displayName"], "Щедрий лицар У");
    EXPECT_TRUE(shows(*fixture.menu, "Щедрий лицар У"));
}

TEST(NameMenu, AnEmptyNameIsReplacedByARandomOneAndClosingSendsNone) {
    InSettings fixture;
    fixture.server.answer("account", {{"displayName", "Known"}});
    const auto dialog = fixture.game.stage.add<NameMenu>(fixture.game);
    fixture.game.run(30);
    EXPECT_TRUE(shows(*dialog, "Known"));
    // A point 60 units below the origin of the button, where a tap must leave the dialog open.
    const Vec2 besideOk = fixture.game.stage.find("yes")->localToContent({0, 60});
    fixture.game.tap(besideOk);
    fixture.game.run(30);
    EXPECT_FALSE(dialog->isRemoved()) << "a tap beside the button is no answer";
    // Nothing was typed, so a random name is sent, although the known one is displayed.
    fixture.tap("yes");
    // This second dialog is closed without an answer, and the name typed afterwards must not be
    // sent either.
    fixture.game.stage.add<NameMenu>(fixture.game)->close();
    fixture.type("Late");
    EXPECT_THAT(fixture.server.sentNames, ElementsAre(MatchesRegex("Handsome_[0-9]+")));
}

TEST(Account, LinkingKeepsTheIdOnlyIfTheServerAgrees) {
    const Json withSave{{"SAVE_DATA_LENGTH", 2000}};
    // In order: agreed without a save, agreed with a save that is taken over, a save that is left
    // alone while the link holds, an unreadable save that also prevents the link, a refusal with a
    // limit, and no reply.
    const struct {
        Json reply;
        std::string save, told;
        bool isLinked = false, isRestored = false;
    } cases[]{
        {Json::object(), "", "Sign out", true},       {withSave, foreignSave(), "", true, true},
        {withSave, foreignSave(1), "Sign out", true}, {withSave, "rubbish", "Our server"},
        {{{"MAX_COUNT", 3}}, "", "Limit: 3"},         {nullptr, "", "Our server"}};
    for (const auto& test : cases) {
        // The distance from the start of the array is the number of the case, which names it in a
        // failure.
        SCOPED_TRACE(&test - cases);
        InSettings fixture;
        fixture.server.answer("account", {{"userId", "u1"}, {"displayName", "Ulf"}});
        if (!test.reply.is_null()) fixture.server.answer("ACCOUNT_CONNECT", test.reply);
        fixture.server.storedSave = test.save;
        fixture.server.longestPart = 10'000;
        fixture.open();
        fixture.tap("games");
        EXPECT_EQ(fixture.stored()["save"].contains("gamesAccountId"), test.isLinked);
        EXPECT_EQ(fixture.stored()["gems"] == 777, test.isRestored);
        // A restored save replaces the running game, so the menu goes away and exactly one screen
        // is asked for. Otherwise the menu stays and tells the result.
        EXPECT_EQ(fixture.screens.size(), test.isRestored ? 1U : 0U);
        EXPECT_TRUE(test.isRestored ? fixture.menu->isRemoved()
                                    : shows(fixture.game.stage, test.told));
    }
}

TEST(Account, UnlinkingForgetsTheIdOnlyIfTheServerAgrees) {
    for (const bool hasServerAgreed : {true, false}) {
        InSettings fixture;
        fixture.games.isSignedIn = true;
        // This is the id that the games service gives for its player, so the game starts out
        // linked.
        fixture.game.data.gamesAccountId = "player";
        fixture.server.answer("account", {{"userId", "u1"}, {"displayName", "Ulf"}});
        if (hasServerAgreed) fixture.server.answer("ACCOUNT_DISCONNECT", Json::object());
        fixture.open();
        fixture.tap("games");
        EXPECT_EQ(fixture.game.data.gamesAccountId.empty(), hasServerAgreed);
        // The player is signed out of the games service in both cases; the server's answer decides
        // about the stored id alone.
        EXPECT_TRUE(shows(*fixture.menu, "Sign in"));
    }
}

TEST(TesterTools, ReplaceTheGameOnlyAfterConfirmationAndKeepIdAndDownloads) {
    for (const std::string tool : {"Show All", "Start SAVE"}) {
        InSettings fixture({.isTest = true});
        Json record = fixture.game.saves.getDataToSave();
        // The patch changes these fields and leaves the rest of a valid save as it is.
        record.merge_patch({{"id", "mine"}, {"gems", 1}, {"save", {{"zips", {"a.zip"}}}}});
        fixture.game.saves.loadThisData(record);
        fixture.open();
        fixture.tap("+1000");
        fixture.tap(tool);
        fixture.tap("no");
        // 1 and 1000 gems: the refused tool has changed nothing.
        EXPECT_EQ(fixture.stored()["gems"], 1001);

        fixture.tap(tool);
        fixture.tap("yes");
        const bool isAll = tool == "Show All";
        EXPECT_THAT(fixture.screens, ElementsAre(isAll ? MENU_COMIX_MAP : MENU_GAME));
        // Starts without the test flag on the same folder, so it shows what an ordinary start
        // finds after the replacement.
        TestGame later(fixture.platform());
        later.saves.init();
        EXPECT_EQ(later.data.gems(), START_GEMS_COUNT);
        EXPECT_EQ(later.data.id, "mine");
        EXPECT_EQ(fixture.stored()["save"]["zips"], Json({"a.zip"}));
        EXPECT_EQ(later.cards.magicCards().size(), isAll ? 2U : 0U);
        EXPECT_EQ(later.levels.getLevelData("purple1") != nullptr, isAll);
        EXPECT_EQ(later.levels.getProgressByLevelType(NodeKind::pudgeIslend) > 0, isAll);
    }
}

}  // namespace
}  // namespace ravel
