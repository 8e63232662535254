/*
 * Plays the online tournament and the gift code window against a fake server inside the test. The
 * fixture adds the tournament to the map, marks its lessons as seen, gives the player exactly 50
 * gems and records the screens that the game asks for. Tests set the server's replies, open a
 * window and let seconds pass; a reply that is reset stays open until answerLate delivers it. The
 * gems expected as prizes are read from the game's own table, so other prizes there don't break
 * the tests.
 */
#include <gmock/gmock.h>

#include "backstage/FakeServer.h"
#include "model/cards/CardManager.h"
#include "model/levels/BattleSetup.h"
#include "model/map/LevelsManager.h"
#include "screens/map/nodes/TournamentNode.h"
#include "screens/online/PromoMenu.h"
#include "screens/online/TournamentMenu.h"
#include "screens/results/WinTournamentMenu.h"
#include "services/Localization.h"
#include "services/events/CardEvents.h"
#include "services/events/MapEvents.h"
#include "services/events/ScreenEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

using testing::ElementsAre;
using Status = BackEndReply::Status;

struct Online : testing::Test {
    Online() {
        setGoodDay(server);
        game.levels.addLevel("tournament1");
        // Unseen lessons would speak over the window and take the taps. The tests about lessons
        // erase the hints they need.
        for (const char* hint : {"HELP_START_T1", "HELP_START_T2", "HELP_START_T_FREE"})
            game.data.markSeen(hint);
        // The event adds a difference, so this leads to 50 whatever a new game starts with.
        game.observer.dispatchEvent(ADD_GEM, 50 - game.data.gems());
        game.observer.addEventListener(game.scope, SHOW_MENU,
                                       [this](ScreenId id) { screens.push_back(id); });
    }
    Platform platform() {
        Platform platform = testPlatform();
        platform.providers.backEnd = &server;
        return platform;
    }
    Ref<TournamentMenu> open() {
        const auto menu = game.stage.add<TournamentMenu>(game, place);
        wait(1);
        return menu;
    }
    void wait(int seconds) { game.run(seconds * FRAMES_PER_SECOND); }
    /// Returns the gems that the table of prizes promises for a position in a league, both counted
    /// from 0.
    int gemsFor(std::size_t league, std::size_t position) {
        const Prizes& prizes = place.as<node::Tournament>().win.at(league).at(position);
        int gems = 0;
        // A place in the table may hold several prizes. Only gems are added up, since the tests
        // compare nothing but the player's gems.
        for (const CardRecord& prize : drawPrizes(game, prizes)) {
            const auto* thing = std::get_if<ThingCard>(&prize);
            if (thing && thing->name == Currency::THING_GEM) gems += thing->count;
        }
        return gems;
    }
    // A positive TIME_LEFT means that the next free try is still that many seconds away, so the
    // window shows "start for gems" instead of "start".
    void offerPaidTry() {
        Json check = tournamentCheck(3);
        check["TIME_LEFT"] = 1000;
        server.answer("TOURNAMENT_CHECK", check);
    }

    // platform() takes the server's address while game is being built, and place refers to data
    // inside game, so these three must stay in this order.
    FakeServer server;
    TestGame game{platform()};
    const NodeData& place = game.levels.getLevelDataFile("tournament1");
    std::vector<ScreenId> screens;
};

TEST_F(Online, ATryIsPaidForOnlyWhenTheServerLetsThePlayerIn) {
    offerPaidTry();
    // An empty reply stands for a server that doesn't answer, and the text "yes" is no permission.
    // The successful case has to be last, because its payment of 10 gems and its screen stay
    // behind and would spoil the expectations of a case after it.
    const struct {
        std::optional<BackEndReply> reply;
        bool isIn;
    } cases[]{
        {BackEndReply{Status::Failed}, false},
        {std::nullopt, false},
        {BackEndReply{Status::Ok, Record::parse(R"({"IS_CAN_START": false})")}, false},
        {BackEndReply{Status::Ok, Record::parse(R"({"IS_CAN_START": "yes"})")}, false},
        {BackEndReply{Status::Ok, Record::parse(R"({"IS_CAN_START": true, "TOURNAMENT": 7})")},
         true}};
    for (const auto& [reply, isIn] : cases) {
        SCOPED_TRACE(&reply - &cases[0].reply);
        server.replies["TOURNAMENT_START"] = reply;
        const auto menu = open();
        game.tapOn("start for gems");
        // Long enough to cover the request without an answer too; the gems must still be there
        // when it is over.
        wait(12);
        EXPECT_EQ(game.data.gems(), isIn ? 40 : 50);
        EXPECT_EQ(screens.size(), isIn ? 1U : 0U);
        const auto start = std::static_pointer_cast<BtnNew>(menu->find("start for gems"));
        EXPECT_TRUE(start->isDisabled()) << "a visit allows one start";
        menu->close();
        wait(1);
        EXPECT_TRUE(menu->isRemoved()) << "whatever the server says, the player can leave";
    }
    EXPECT_EQ(game.nextBattle->node, "tournament1");
    // Counted from 0, number 7 wraps around the 4 battles to 7 - 4 = 3, the fourth.
    EXPECT_EQ(game.nextBattle->level, "newLand4_4");  // number 7 is the last of the 4 battles again
}

TEST_F(Online, OnceItsTimeHasRunOutNoTryBegins) {
    // Goes through a free and a paid start, each with and without a tap before the time is up.
    for (const auto& [timeLeft, isTried] :
         {std::pair(0, true), {0, false}, {1000, true}, {1000, false}}) {
        Json check = tournamentCheck(3);
        // The clock is moved by 3 seconds twice. At 3 the tournament still runs and a tap may be
        // tried; at 6 its 5 seconds are over, and no button may be left that works.
        check["TIME"] = 5;
        check["TIME_LEFT"] = timeLeft;
        server.answer("TOURNAMENT_CHECK", check);
        server.replies["TOURNAMENT_START"] = BackEndReply{Status::Failed};
        const auto menu = open();
        const char* start = timeLeft > 0 ? "start for gems" : "start";
        game.calendar.advance(3);
        if (isTried) game.tapOn(start);
        game.calendar.advance(3);
        wait(12);
        const auto button = std::static_pointer_cast<BtnNew>(menu->find(start));
        // Both outcomes are right: the button is gone, or it is there and takes no taps.
        EXPECT_TRUE(!button || button->isDisabled());
        EXPECT_FALSE(menu->find("tourn_to_tournament_end"));
        menu->removeSelf();
    }
}

TEST_F(Online, ATryThatBecomesFreeWhileTheShopIsOpenIsNotPaidFor) {
    Json check = tournamentCheck(3);
    check["TIME_LEFT"] = 5;
    server.answer("TOURNAMENT_CHECK", check);
    // Without gems the tap below leads to the shop instead of to a request.
    game.observer.dispatchEvent(ADD_GEM, -game.data.gems());
    Callback leaveShop;
    // Keeps the callback instead of showing a shop, so that the test decides when the player comes
    // back.
    game.shared<PayDoors>().openShop = [&](Game&, const Callback& onClosed) {
        leaveShop = onClosed;
    };
    open();
    game.tapOn("start for gems");
    ASSERT_TRUE(leaveShop);
    // One second more than TIME_LEFT: the try has become free behind the open shop.
    game.calendar.advance(6);
    wait(2);
    // Now the player could pay. Coming back must nevertheless start nothing, and the free button
    // must have replaced the paid one.
    game.observer.dispatchEvent(ADD_GEM, 100);
    leaveShop();
    EXPECT_EQ(server.count("TOURNAMENT_START"), 0);
    EXPECT_TRUE(game.stage.find("start"));
}

TEST_F(Online, AnInterruptedLessonIsGivenAgain) {
    // Makes the game forget that this lesson was given.
    std::erase(game.data.HelpShowerArray, "HELP_START_T2");
    const auto isTaught = [&] { return game.data.hasSeen("HELP_START_T2"); };
    const auto readOn = [&](int pages) {
        for (; pages > 0; --pages) {
            wait(1);
            game.tap(SCREEN_CENTRE);
        }
    };
    const auto left = open();
    // Two of its three pages; the window is then taken away in the middle of the lesson.
    readOn(2);
    left->removeSelf();
    EXPECT_FALSE(isTaught());
    open();
    // The lesson begins again at its first page, so three taps are needed, not the one that was
    // left.
    readOn(3);
    EXPECT_TRUE(isTaught());
}

/// The server treats the gift as a paid try, so the player keeps his free one.
TEST_F(Online, TheFirstTryAfterTheLessonIsAGiftEvenIfTheLastTapIsOnStart) {
    for (const bool isEndedOnStart : {true, false}) {
        SCOPED_TRACE(isEndedOnStart);
        std::erase(game.data.HelpShowerArray, "HELP_START_T2");
        std::erase(game.data.HelpShowerArray, "HELP_START_T_FREE");
        const int gems = game.data.gems();
        // The first round has the lesson and therefore the gift; the second opens the same window
        // without it and must send an ordinary free try.
        for (const bool isGift : {true, false}) {
            const auto menu = open();
            wait(1);
            // The lesson has three pages. If it ends on the button, two are tapped away at the
            // centre and the tap on "start" is the third.
            for (int page = 1; isGift && page <= (isEndedOnStart ? 2 : 3); ++page) {
                game.tap(SCREEN_CENTRE);
                wait(2);
            }
            game.tapOn("start");
            wait(1);
            EXPECT_EQ(server.lastFields.get<Record>("DATA").get<bool>("isPay"), isGift);
            menu->removeSelf();
        }
        // The gift is reported with isPay set, yet it costs the player nothing.
        EXPECT_EQ(game.data.gems(), gems);
    }
}

TEST_F(Online, AnswersThatMakeNoSenseChangeNothing) {
    // The stored part is compared as text, so a field that is added, lost or changed shows up.
    const std::string before = game.saves.getDataToSave().at("save").at("tournament").dump();
    // The replies are a list instead of an object, a league that is too high, negative, written as
    // text or far beyond an int, and an empty object. None may show a league of the player's own
    // or pay the win that one of them carries.
    for (const char* reply :
         {R"([1, 2])", R"({"LEAGUE": 500, "TIME": 5})", R"({"LEAGUE": -1})", R"({"LEAGUE": "2"})",
          R"({"LEAGUE": 1e300, "WIN": {"league": 0, "position": 0}})", R"({})"}) {
        SCOPED_TRACE(reply);
        server.replies["TOURNAMENT_CHECK"] = BackEndReply{Status::Ok, Record::parse(reply)};
        const auto menu = open();
        EXPECT_FALSE(menu->find("own league"));
        menu->removeSelf();
    }
    EXPECT_EQ(game.saves.getDataToSave().at("save").at("tournament").dump(), before);
    EXPECT_EQ(game.data.gems(), 50);

    // Only the league is valid.
    server.answer("TOURNAMENT_CHECK", {{"LEAGUE", 2},
                                       {"RANK", -4},
                                       {"TIME", 1e300},
                                       {"TRY_COUNT", 2'000'000'000},
                                       {"AUTO_TIME", {1, "two"}},
                                       {"WIN", {{"league", 99}, {"position", 0}}}});
    // The first two entries, a plain number and a row with rank 0, are dropped, so exactly one row
    // remains. That one is shown although its hero's items are a number instead of a list.
    server.answer("TOURNAMENT_GET_TOP", {{"DATA",
                                          {1,
                                           {{"rank", 0}},
                                           {{"rank", 1},
                                            {"SCORE", 9},
                                            {"userId", "a"},
                                            {"HERO_DATA", {{{"name", "x"}, {"items", 5}}}}}}},
                                         {"YOU", 3}});
    const auto menu = open();
    EXPECT_TRUE(menu->find("own league"));
    EXPECT_TRUE(menu->find("row 1"));
    EXPECT_FALSE(menu->find("row 2"));
}

TEST_F(Online, TheSaveHoldsExactlyTheLastAnswer) {
    // Lets the window take in one answer and returns the tournament part of what would be saved.
    const auto storedAfter = [this](const Json& answer) {
        server.answer("TOURNAMENT_CHECK", answer);
        open()->removeSelf();
        return game.saves.getDataToSave().at("save").at("tournament");
    };
    const Json answer{{"LEAGUE", 4},    {"RANK", 2},     {"TOURNAMENT", 24}, {"TIME", 292653},
                      {"TRY_COUNT", 0}, {"END_TIME", 9}, {"TIME_LEFT", -5},  {"AUTO_GO", 2}};
    EXPECT_EQ(storedAfter(answer), Json::parse(R"({"league": 4, "rank": 2, "tournament": 24,
        "time": 292653, "try_count": 0, "end_time": 9, "time_left": -5, "auto_go": 2})"));
    // The second answer has two fields only. The six others of the first must disappear, since old
    // values next to a new league would belong to no answer at all.
    EXPECT_EQ(storedAfter({{"LEAGUE", 5}, {"TIME", 7}}), Json({{"league", 5}, {"time", 7}}));
}

TEST_F(Online, ALateRankingDoesntReplaceTheOneThatIsShown) {
    const auto menu = open();
    // The request for the top 50 now stays unanswered, so the ranking of the player's group, asked
    // for later, is shown first.
    server.replies["TOURNAMENT_GET_TOP"].reset();
    server.answer("TOURNAMENT_GET_MY_TOP", tournamentRanking("me", 12));
    game.tapOn("b_top_50");
    wait(1);
    game.tapOn("b_my_group");
    wait(1);
    const Ref<Node> shown = menu->find("leaderboard");
    // Delivered twice, so that a repeated answer is covered as well as a late one.
    for (int time = 0; time < 2; ++time)
        server.answerLate("TOURNAMENT_GET_TOP", tournamentRanking("me", 0));
    wait(1);
    // Comparing the nodes shows that the ranking wasn't even built again with the same content.
    EXPECT_EQ(menu->find("leaderboard"), shown);
    EXPECT_FALSE(shown->isRemoved());
}

TEST_F(Online, AResultPaysItsPlaceOnceAndIsReportedToQuests) {
    std::vector<int> won;
    game.observer.addEventListener(game.scope, WIN_TOURNAMENT,
                                   [&](const TournamentEnd& end) { won.push_back(end.position); });
    // Positions count from 0 here and from 1 in the event: position 4 is reported as 5 and
    // position 3 as 4. Position 5 wins nothing and isn't reported, so two reports remain for three
    // cases.
    const struct {
        int league, position, gems;
    } cases[]{{0, 4, gemsFor(0, 4)},
              {0, 5, 0},
              {24, 3, gemsFor(5, 3)}};  // a league beyond the table counts as its last one
    for (const auto& [league, position, gems] : cases) {
        const int before = game.data.gems();
        Json check = tournamentCheck();
        check["WIN"] = {{"league", league}, {"position", position}};
        server.answer("TOURNAMENT_CHECK", check);
        const auto menu = open();
        // The prize is paid as soon as the answer is there, before the player taps on anything.
        EXPECT_EQ(game.data.gems() - before, gems);
        wait(2);
        game.tapOn("ok");
        // The second tap may neither pay again nor fall on something else that pays.
        game.tapOn("ok");
        wait(2);
        EXPECT_EQ(game.data.gems() - before, gems);
        menu->removeSelf();
        while (const Ref<Node> window = game.stage.find("tournament result")) window->removeSelf();
        // Ends what this case has left for the screen, so that the next one starts without it.
        game.screenScope.clear();
    }
    EXPECT_THAT(won, ElementsAre(5, 4));
}

TEST_F(Online, AResultIsPaidEvenIfThePlayerHasClosedTheWindow) {
    // Leaves the question open, so that the window can be closed before the answer comes.
    server.replies["TOURNAMENT_CHECK"].reset();
    open()->close();
    wait(1);
    Json check = tournamentCheck();
    check["WIN"] = {{"league", 0}, {"position", 4}};
    server.answerLate("TOURNAMENT_CHECK", check);
    wait(1);
    EXPECT_EQ(game.data.gems(), 50 + gemsFor(0, 4));
    EXPECT_TRUE(game.stage.find("tournament result"));

    // The same for a score: its window is removed while the request is still open, and the league
    // in AUTO_WIN is paid for its first place all the same.
    server.replies["TOURNAMENT_SCORE_SET"].reset();
    const auto menu =
        game.stage.add<WinTournamentMenu>(game, place, 90, Record().with("SCORE", 90));
    wait(1);
    menu->removeSelf();
    server.answerLate("TOURNAMENT_SCORE_SET", {{"RANK", 0}, {"LEAGUE", 5}, {"AUTO_WIN", {4}}});
    wait(1);
    EXPECT_EQ(game.data.gems(), 50 + gemsFor(0, 4) + gemsFor(4, 0));
}

TEST_F(Online, AScoreIsSentAgainUntilItArrivesAndNeverHoldsUpThePlayer) {
    server.replies["TOURNAMENT_SCORE_SET"] = BackEndReply{Status::Failed};
    game.resize(ScreenGeometry::of(1600, 720));
    const auto menu =
        game.stage.add<WinTournamentMenu>(game, place, 90, Record().with("SCORE", 90));
    wait(3);
    // The way onward must be there although the server has accepted nothing yet.
    const Ref<Node> onward = menu->find("start");
    ASSERT_TRUE(onward);
    // Measured before the taps, because the button disappears while they go on.
    const Rect yes = game.stage.find("yes")->contentBounds();
    // An impatient player taps the same spot near the lower edge of "yes" every 6 frames. The
    // first taps that count answer the question; those after it must not press what lies behind.
    for (int frame = 0; frame < Taps::INSISTENCE; frame += 6) {
        game.tap({yes.centre().x, yes.bottom - 4});
        game.run(6);
    }
    EXPECT_FALSE(game.stage.find("yes")) << "the question whether to wait has been answered";
    EXPECT_TRUE(screens.empty()) << "repeated taps don't leave the window";
    // From here on the server accepts the score. League 4 is named twice and pays once, 5 pays
    // once, and 99 and -1 are not in the table and pay nothing.
    server.answer("TOURNAMENT_SCORE_SET",
                  {{"RANK", 0}, {"LEAGUE", 7}, {"AUTO_WIN", {4, 4, 5, 99, -1}}});
    const int gems = game.data.gems();
    wait(4);
    // One request that failed and one that arrived; after that nothing more is sent.
    EXPECT_EQ(server.count("TOURNAMENT_SCORE_SET"), 2);
    EXPECT_EQ(server.lastFields.get<int>("SCORE"), 90);
    EXPECT_EQ(game.data.gems() - gems, gemsFor(4, 0) + gemsFor(5, 0)) << "each prize once";
}

TEST_F(Online, TheMapAlertsAPlayerWhoWasOvertakenOrHasAFreeTry) {
    std::vector<std::string> alerts;
    game.observer.addEventListener(game.scope, ADD_MAP_ALLERT, [&](const MapNotice& alert) {
        if (alert.name == place.name) alerts.push_back(alert.text);
    });
    game.data.markSeen("H_T_1");
    MapMenu map(game, game.stage);
    const auto node = std::dynamic_pointer_cast<TournamentNode>(map.getLevelByName("tournament1"));
    ASSERT_TRUE(node);
    // The server's rank is 3. A player who was at 2 has been overtaken and is told his new place;
    // one who was at 4 or had no rank lost nothing, so he only hears of the free try.
    for (const std::optional<int> rank :
         {std::optional(2), std::optional(4), std::optional<int>()}) {
        node->saveData().rank = rank;  // the server says 3
        node->checkRank();
        wait(1);
    }
    const std::string freeTry = game.texts.getText("alertTournamentFree");
    EXPECT_THAT(alerts, ElementsAre(game.texts.getText("alert_tournament_left_position", {3}),
                                    freeTry, freeTry));
    // The map is local to this test, while the game that knows its listeners lives on, so they are
    // ended before the map goes.
    map.scope.end();
}

TEST_F(Online, AGiftCodeIsSentOnceAndGivesOnlyKnownPrizes) {
    // Without an answer the window is still waiting when the second tap on "yes" comes.
    server.replies["CHECK_GIFT"].reset();
    int done = 0;
    const auto menu = game.stage.add<PromoMenu>(game, [&] { ++done; });
    wait(1);
    game.stage.key({.name = Key::Name::Characters, .isDown = true, .characters = "SOUP"});
    game.tapOn("yes");
    game.tapOn("yes");
    wait(1);
    EXPECT_EQ(server.count("CHECK_GIFT"), 1);
    EXPECT_EQ(server.lastFields.get<std::string>("ID"), "SOUP");
    // The same answer arrives twice but may count once: 50 gems and the 10 from G10 make 60. The
    // unknown card is left out without harm to the rest.
    for (int time = 0; time < 2; ++time)
        server.answerLate("CHECK_GIFT", {{"PRIZE", {"G10", "No such card"}}});
    wait(1);
    EXPECT_EQ(game.data.gems(), 60);
    // The number of windows to leave isn't fixed here, so the loop goes on until the menu is gone
    // and gives up after 5 tries.
    for (int taps = 0; taps < 5 && !menu->isRemoved(); ++taps) {
        pressBack(game);
        wait(3);
    }
    EXPECT_TRUE(menu->isRemoved());
    EXPECT_EQ(done, 1);
}

}  // namespace
}  // namespace ravel
