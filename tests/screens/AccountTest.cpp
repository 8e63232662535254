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

struct WillingGames final : GamesService {
    bool isConnected() const override { return isSignedIn; }
    void signIn(const Answer<bool>& answer) override { answer(isSignedIn = true); }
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
        game.observer.addEventListener(game.scope, SHOW_MENU,
                                       [this](ScreenId id) { screens.push_back(id); });
    }
    Platform platform(BuildFlags flags = {}) {
        Platform platform = testPlatform(documents.path);
        platform.providers = {.gamesService = &games, .backEnd = &server};
        platform.flags = flags;
        return platform;
    }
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

TEST(Account, APlayerWithoutAServerSeesNeitherAccountNorTools) {
    InSettings on;
    on.open();
    for (const char* name : {"player name", "games", "+1000"})
        EXPECT_FALSE(on.game.stage.find(name));
}

TEST(Account, OneWithoutANameAsksForItOnce) {
    InSettings on;
    on.server.answer("account", {{"userId", "u1"}});
    on.open();
    on.type("Щедрий лицар Ульф");
    on.type("again");
    EXPECT_THAT(on.server.sentNames, ElementsAre("Щедрий лицар У"));
    EXPECT_EQ(on.stored()["save"]["userData"]["displayName"], "Щедрий лицар У");
    EXPECT_TRUE(shows(*on.menu, "Щедрий лицар У"));
}

TEST(NameMenu, ThePlaceholderIsNeverTheNameAndClosingSendsNone) {
    InSettings on;
    on.server.answer("account", {{"displayName", "Known"}});
    const auto dialog = on.game.stage.add<NameMenu>(on.game);
    on.game.run(30);
    EXPECT_TRUE(shows(*dialog, "Known"));
    const Vec2 besideOk = on.game.stage.find("yes")->localToContent({0, 60});
    on.game.tap(besideOk);
    on.game.run(30);
    EXPECT_FALSE(dialog->isRemoved()) << "who misses the button hasn't answered";
    on.tap("yes");
    on.game.stage.add<NameMenu>(on.game)->close();
    on.type("Late");
    EXPECT_THAT(on.server.sentNames, ElementsAre(MatchesRegex("Handsome_[0-9]+")));
}

TEST(Account, LinkingKeepsTheIdOnlyIfTheServerAgrees) {
    const Json withSave{{"SAVE_DATA_LENGTH", 2000}};
    const struct {
        Json reply;
        std::string save, told;
        bool isLinked = false, isRestored = false;
    } cases[]{
        {Json::object(), "", "Sign out", true},       {withSave, foreignSave(), "", true, true},
        {withSave, foreignSave(1), "Sign out", true}, {withSave, "rubbish", "Our server"},
        {{{"MAX_COUNT", 3}}, "", "Limit: 3"},         {nullptr, "", "Our server"}};
    for (const auto& test : cases) {
        SCOPED_TRACE(&test - cases);
        InSettings on;
        on.server.answer("account", {{"userId", "u1"}, {"displayName", "Ulf"}});
        if (!test.reply.is_null()) on.server.answer("ACCOUNT_CONNECT", test.reply);
        on.server.storedSave = test.save;
        on.server.longestPart = 10'000;
        on.open();
        on.tap("games");
        EXPECT_EQ(on.stored()["save"].contains("gamesAccountId"), test.isLinked);
        EXPECT_EQ(on.stored()["gems"] == 777, test.isRestored);
        EXPECT_EQ(on.screens.size(), test.isRestored ? 1U : 0U);
        EXPECT_TRUE(test.isRestored ? on.menu->isRemoved() : shows(on.game.stage, test.told));
    }
}

TEST(Account, UnlinkingForgetsTheIdOnlyIfTheServerHas) {
    for (const bool isHeard : {true, false}) {
        InSettings on;
        on.games.isSignedIn = true;
        on.game.data.gamesAccountId = "player";
        on.server.answer("account", {{"userId", "u1"}, {"displayName", "Ulf"}});
        if (isHeard) on.server.answer("ACCOUNT_DISCONNECT", Json::object());
        on.open();
        on.tap("games");
        EXPECT_EQ(on.game.data.gamesAccountId.empty(), isHeard);
        EXPECT_TRUE(shows(*on.menu, "Sign in"));
    }
}

TEST(TesterTools, ReplaceTheGameOnlyAfterAYesAndKeepIdAndDownloads) {
    for (const std::string tool : {"Show All", "Start SAVE"}) {
        InSettings on({.isTest = true});
        Json record = on.game.saves.getDataToSave();
        record.merge_patch({{"id", "mine"}, {"gems", 1}, {"save", {{"zips", {"a.zip"}}}}});
        on.game.saves.loadThisData(record);
        on.open();
        on.tap("+1000");
        on.tap(tool);
        on.tap("no");
        EXPECT_EQ(on.stored()["gems"], 1001);

        on.tap(tool);
        on.tap("yes");
        const bool isAll = tool == "Show All";
        EXPECT_THAT(on.screens, ElementsAre(isAll ? MENU_COMIX_MAP : MENU_GAME));
        TestGame later(on.platform());
        later.saves.init();
        EXPECT_EQ(later.data.gems(), START_GEMS_COUNT);
        EXPECT_EQ(later.data.id, "mine");
        EXPECT_EQ(on.stored()["save"]["zips"], Json({"a.zip"}));
        EXPECT_EQ(later.cards.magicCards().size(), isAll ? 2U : 0U);
        EXPECT_EQ(later.levels.getLevelData("purple1") != nullptr, isAll);
        EXPECT_EQ(later.levels.getProgressByLevelType(NodeKind::pudgeIslend) > 0, isAll);
    }
}

}  // namespace
}  // namespace ravel
