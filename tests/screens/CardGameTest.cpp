// Tests the card duel with good, failing, silent and missing servers.
#include "backstage/FakeServer.h"
#include "model/cards/CardManager.h"
#include "model/minigames/DuelDeck.h"
#include "screens/minigames/CardGame.h"
#include "screens/minigames/DuelDeckMenu.h"
#include "support/DuelMessages.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

// Plays on a board whose server is fake: replies are set before a request, and messages of the
// match are sent by hand. A request whose reply is empty gets no answer at all, which is how
// silence is tested.
struct Table : testing::Test {
    Table() {
        game.observer.addEventListener(game.scope, SHOW_MENU,
                                       [this](ScreenId screen) { nextScreen = screen.name; });
    }
    // Static, because it runs while the fixture's members are still being built; the server is
    // declared before the game for the same reason.
    static Platform platformWith(FakeServer& server) {
        Platform platform = testPlatform();
        platform.providers.backEnd = &server;
        return platform;
    }
    void startMatch() {
        server.answer("CG_START", duelStart());
        server.answer("CG_STEP", Json::object());
        board.emplace(game, game.stage);
        game.run(30);
    }
    void tap(const char* name) {
        game.tapOn(name);
        game.run(30);
    }
    void drag(const char* name, const char* to) {
        game.drag(name, to);
        // A single frame is enough to send a move, and leaves a test free to act before anything
        // else happens.
        game.run(1);
    }
    void sendFromServer(std::string_view key, const Json& message) {
        server.told.emit(key, recordOf(message));
    }

    FakeServer server;
    TestGame game{platformWith(server)};
    std::string_view nextScreen;
    // Declared last, so that the board is destroyed before the game and the server it works with.
    std::optional<CardGame> board;
};

TEST_F(Table, LeadsBackToTheDeckWhenThereIsNobodyToPlayWith) {
    const struct {
        const char* what;
        // Empty means that the request is never answered.
        std::optional<BackEndReply> reply;
    } servers[]{
        {"says no", BackEndReply{BackEndReply::Status::Failed}},
        {"is not there", BackEndReply{BackEndReply::Status::Absent}},
        {"is silent", std::nullopt},
        {"talks nonsense", BackEndReply{BackEndReply::Status::Ok, recordOf({{"id", 5}})}},
    };
    for (const auto& [what, reply] : servers) {
        server.replies["CG_START"] = reply;
        nextScreen = {};
        board.emplace(game, game.stage);
        // Long enough for the board to give up on a silent server; the other replies lead to the
        // same dialog sooner.
        game.run(330);
        tap("yes");
        EXPECT_EQ(nextScreen, MENU_CARD_GAME_SELECT.name) << what;
        board.reset();
        game.run(30);
    }
}

TEST_F(Table, LeavesAMatchThatIsFoundTooLate) {
    server.answer("CG_START", duelStart());
    board.emplace(game, game.stage);
    // The board is gone before the reply to its request has been handled, so the found match must
    // be given back to the server by its id.
    board.reset();
    game.run(2);
    EXPECT_EQ(server.asked.back(), "CG_LEAVE");
    EXPECT_EQ(server.lastFields.get<std::string>("id"), "c1");
}

TEST_F(Table, PlaysTheServersMovesAndSendsThePlayers) {
    startMatch();
    // The opponent's card is no cell, so this drop is not a move.
    drag("card 1", "their card 1");
    EXPECT_EQ(server.count("CG_STEP"), 0);
    drag("card 1", "cell 5");
    ASSERT_EQ(server.count("CG_STEP"), 1);
    // Cells are numbered from 1 but sent as coordinates from 0: the middle cell 5 is x 1 and y 1,
    // and cell 9 is x 2 and y 2.
    EXPECT_EQ(server.lastFields.get<int>("x"), 1);
    drag("card 2", "cell 1");
    EXPECT_EQ(server.count("CG_STEP"), 1) << "it is the opponent's turn";

    const Ref<Node> theirs = game.stage.find("their card 1");
    // The server confirms the player's own move and passes the turn to the opponent.
    sendFromServer("CG_TURN",
                   duelTurn({.tries = 1, .player = "me", .x = 1, .y = 1, .next = "you"}));
    // A message of the wrong shape between two good ones must not disturb the match.
    sendFromServer("CG_TURN", Json::array());
    // The opponent's move also changes the owner of the middle cell, so the player's card lying
    // there goes over to the other side.
    sendFromServer("CG_TURN",
                   duelTurn({.tries = 2, .changes = {{{"x", 1}, {"y", 1}, {"owner", "you"}}}}));
    game.run(100);
    EXPECT_EQ(theirs->position(), game.stage.find("cell 2")->position() - Vec2(116, 0));
    const auto taken = std::static_pointer_cast<DuelCardView>(game.stage.find("card 1"));
    EXPECT_EQ(taken->player(), DuelSide::Opponent);
    // The turn is back with the player, so this second move is sent.
    drag("card 2", "cell 9");
    EXPECT_EQ(server.count("CG_STEP"), 2);

    sendFromServer("CG_WON", duelTurn({.tries = 3, .player = "me", .card = 1, .x = 2, .y = 2}));
    // A second result after the win must neither replace it nor keep the player from leaving.
    sendFromServer("CG_LOST", Json::object());
    game.run(60);
    tap("yes");
    EXPECT_EQ(nextScreen, MENU_CARD_GAME_SELECT.name);
}

TEST_F(Table, CanBeLeftAtAnyTimeEvenIfTheServerIsSilent) {
    for (const bool isFound : {true, false}) {
        server.answer("CG_START", duelStart());
        if (!isFound) server.replies["CG_START"] = std::nullopt;
        // Neither way of leaving gets an answer, so the board has to go on by itself after a
        // while.
        server.replies["CG_LEAVE"] = server.replies["CG_LEAVE_MATCH"] = std::nullopt;
        nextScreen = {};
        board.emplace(game, game.stage);
        game.run(30);
        tap("buttons/close");
        tap("yes");
        // The board still waits for the server's answer to the leaving at this point.
        EXPECT_TRUE(nextScreen.empty());
        if (!isFound) {
            server.answerLate("CG_START", duelStart());
            game.run(2);
            EXPECT_EQ(server.asked.back(), "CG_LEAVE")
                << "the match is cancelled, since the player has left";
        }
        game.run(100);
        EXPECT_EQ(nextScreen, MENU_CARD_GAME_SELECT.name);
        board.reset();
    }
}

TEST_F(Table, AMoveThatGotLostIsSentAgain) {
    startMatch();
    // From here the move gets no answer, as if it were lost on the way.
    server.replies["CG_STEP"] = std::nullopt;
    drag("card 1", "cell 5");
    game.run(330);
    // The move is not repeated silently; it is sent again when the player confirms the dialog.
    EXPECT_EQ(server.count("CG_STEP"), 1);
    tap("yes");
    game.run(100);
    EXPECT_EQ(server.count("CG_STEP"), 2);
    // The second sending has no answer either, but the turn shows that the server knows the move,
    // so no further dialog may appear.
    sendFromServer("CG_TURN",
                   duelTurn({.tries = 1, .player = "me", .x = 1, .y = 1, .next = "you"}));
    game.run(330);
    EXPECT_FALSE(game.stage.find("yes")) << "the move has arrived, and only its answer was lost";
}

TEST_F(Table, ACardThatTheServerPlaysForASlowPlayerIsTakenFromHisFinger) {
    startMatch();
    const Ref<Node> card = game.stage.find("card 1");
    const Vec2 goal = game.stage.find("cell 9")->localToContent({});
    // The finger takes the card and stays down while the server's turn arrives.
    game.stage.touch(Touch::Phase::Began, 0, card->localToContent({}));
    sendFromServer("CG_TURN",
                   duelTurn({.tries = 1, .player = "me", .x = 2, .y = 2, .next = "you"}));
    // The card must no longer follow the finger: it ends on cell 9, where the server has put it,
    // and the release sends no move.
    game.stage.touch(Touch::Phase::Moved, 0, SCREEN_CENTRE);
    game.run(60);
    drag("card 2", "cell 1");
    game.stage.touch(Touch::Phase::Ended, 0, SCREEN_CENTRE);
    game.run(60);
    EXPECT_EQ(card->localToContent({}), goal);
    EXPECT_EQ(server.count("CG_STEP"), 0);
}

TEST_F(Table, TheDeckTakesFiveCardsWhoseValuesTheServerKnows) {
    for (const char* name : {"Healer", "Naruto"})
        game.cards.grantCards(std::vector<CardRecord>{Card{name}});
    // Two cards have usable values, Elf has text in their place, and Nobody is not among the
    // player's cards.
    server.answer("CG_CARDS", {{"name", "Ann"},
                               {"cards",
                                {{"Healer", {{1, 2, 3, 4}}},
                                 {"Naruto", {{4, 5, 6, 7}}},
                                 {"Elf", "strong"},
                                 {"Nobody", {{1, 1, 1, 1}}}}}});
    // Adds the same card four times and then drops what is not owned, so the size is measured
    // afterwards instead of being taken as four.
    for (int i = 0; i < 4; ++i) game.duelDeck.add(game.cards.cards().front());
    game.duelDeck.dropUnowned(game.cards);
    const std::size_t before = game.duelDeck.cards().size();
    DuelDeckMenu menu(game, game.stage);
    game.run(60);
    // Naruto has the higher values and stands to the left, although Healer was granted first.
    EXPECT_LT(game.stage.find("Naruto")->localToContent({}).x,
              game.stage.find("Healer")->localToContent({}).x);
    EXPECT_FALSE(game.stage.find("Elf"));
    // The card is dropped on the last place but is appended directly behind those already in the
    // deck.
    drag("Naruto", "duel slot 5");
    EXPECT_EQ(game.duelDeck.cards().size(), before + 1);
    EXPECT_EQ(game.duelDeck.cards().back(), Card{"Naruto"});
}

}  // namespace
}  // namespace ravel
