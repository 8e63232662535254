// A player takes part in a tournament, from his first try to his prize. A scripted server answers
// the game. At the end there is no server.
#include "backstage/FakeServer.h"
#include "backstage/tour/Tour.h"
#include "battle/GameEngine.h"
#include "model/map/LevelsManager.h"
#include "screens/online/PromoMenu.h"
#include "screens/online/TournamentMenu.h"
#include "services/events/ScreenEvents.h"
#include "services/state/GameData.h"

namespace ravel::chapters {
namespace {

// Plays a tournament by giving the fake server its next answer before the tap that makes the game
// ask for it. The answers stay in place between steps, so each step replaces those that must
// change. The first try leads to the lesson, the paid try to prizes, and the last answer to the
// result. Gems are read before each step that spends or earns them, and compared afterwards. The
// replies are cleared at the very end, because nothing restores them.
void reopen(Tour& tour) {
    Game& game = tour.game();
    game.stage.add<TournamentMenu>(game, game.levels.getLevelDataFile("tournament1"));
}

void startAtTournament(Tour& tour) {
    tour.startAtMap();
    Game& game = tour.game();
    tour.winRoad(4);
    game.levels.addLevel("tournament1");
    game.levels.setLastPlayed("tournament1");
    // Resets what the record holds as shown, before the map opens and reads it.
    game.levels.getLevelData("tournament1")->shown = ShownWins{};
    game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_MAP);
    tour.waitFor("tournament");
}

/// Plays from the deck until the score is shown. After a while, the script ends the battle with a
/// defeat.
void playBattle(Tour& tour) {
    tour.waitForScreen();
    tour.picture("deck");
    tour.tap("start");
    // The question doesn't come up before every battle, so it is answered only if it is there.
    if (tour.game().stage.find("yes")) tour.tap("yes");
    tour.waitForScreen();
    tour.tap("timeContriller/Play");
    tour.wait(ms(25'000));
    tour.pictureWithoutTextCheck("battle");
    tour.battle().decide(false);
    tour.waitFor("tournament score", ms(30'000));
}

void continueToTournament(Tour& tour) {
    tour.tap("start");
    tour.waitForScreen();
    tour.waitFor("tournament");
}

void firstTry(Tour& tour) {
    tour.picture("first-visit", ms(1500));
    tour.tap("start");
    playBattle(tour);
    tour.picture("score", ms(3000));
    // Set after the battle but before the way back, where the tournament's window opens again.
    tour.server().answer("TOURNAMENT_CHECK", tournamentCheck(3));
    continueToTournament(tour);
}

void followLesson(Tour& tour) {
    tour.waitFor("leaderboard");
    // Each page gets time to appear, is pictured, and gives way to the next at a tap: lesson-1,
    // lesson-2, lesson-3.
    for (int page = 1; page <= 3; ++page) {
        tour.wait(ms(1500));
        tour.pictureWithoutTextCheck("lesson-" + std::to_string(page));
        tour.tap(SCREEN_CENTRE);
    }
    tour.wait(ms(1000));
    tour.picture("my-group");
    tour.tap("b_top_50");
    tour.picture("top-50", ms(1200));
    tour.tap("own league");
    tour.picture("leagues", ms(1000));
    tour.tap("league 6");
    tour.picture("prizes", ms(1000));
    tour.pressBack();
    tour.wait(ms(1000));
    // After both steps back, the tournament's own window is still open. paidTry() closes it.
    tour.pressBack();
    tour.wait(ms(1000));
}

/// The player's second try costs gems. It moves him up by two leagues.
void paidTry(Tour& tour) {
    FakeServer& server = tour.server();
    Json check = tournamentCheck(3);
    check["TIME_LEFT"] = 20'468;
    server.answer("TOURNAMENT_CHECK", check);
    // Leagues 5 and 6 are won on the way to league 7, which gives the two sets of prizes pictured
    // below. endTournament() names the same league 7 in its result.
    server.answer("TOURNAMENT_SCORE_SET", {{"RANK", 0}, {"LEAGUE", 7}, {"AUTO_WIN", {5, 6}}});
    // reopen() only adds a window, so the old one has to be closed first.
    tour.tap("buttons/close");
    tour.wait(ms(1000));
    reopen(tour);
    tour.picture("second-try", ms(1500));
    const int gems = tour.game().data.gems();
    tour.tap("start for gems");
    playBattle(tour);
    // Checked before the prizes are shown, since gems among them could upset the exact sum: 500
    // before the try must be 490 now.
    tour.expect(tour.game().data.gems() == gems - 10, "the try is paid for");
    tour.wait(ms(4500));
    tour.pictureWithoutTextCheck("prizes-of-two-leagues");
    tour.pressBack();
    tour.wait(ms(1500));
    tour.picture("two-leagues-up");
}

void endTournament(Tour& tour) {
    Json check = tournamentCheck();
    check["WIN"] = {{"league", 7}, {"position", 0}};
    tour.server().answer("TOURNAMENT_CHECK", check);
    // Read before the game asks the server again, because the prize may be credited as soon as the
    // answer arrives.
    const int gems = tour.game().data.gems();
    continueToTournament(tour);
    tour.waitFor("tournament result");
    tour.wait(ms(2500));
    tour.pictureWithoutTextCheck("result");
    tour.expect(tour.game().data.gems() > gems, "the player has the prize");
    tour.tap("ok");
    tour.wait(ms(1500));
    tour.pictureWithoutTextCheck("prize");
    tour.pressBack();
    tour.wait(ms(1500));
    tour.picture("next-tournament");
}

void enterGiftCode(Tour& tour, const std::string& picture) {
    Game& game = tour.game();
    const auto window = game.stage.add<PromoMenu>(game);
    tour.wait(ms(600));
    game.stage.key({.name = Key::Name::Characters, .isDown = true, .characters = "SOUP"});
    tour.tap("yes");
    tour.wait(ms(1500));
    tour.pictureWithoutTextCheck(picture);
    // The number of windows to dismiss differs with and without a gift, so each round both goes
    // back and taps. After nine rounds, with `taps` from 0 to 8, the check fails instead of
    // looping forever.
    for (int taps = 0; !window->isRemoved(); ++taps) {
        tour.expect(taps < 9, "the gift code's window closes");
        tour.pressBack();
        tour.tap(SCREEN_CENTRE);
        tour.wait(ms(1000));
    }
}

void withoutServer(Tour& tour) {
    tour.server().replies.clear();
    enterGiftCode(tour, "no-gift");
    reopen(tour);
    tour.picture("no-server", ms(1000));
}

void online(Tour& tour) {
    // The server and its first answer must be ready before the game starts, so that the first
    // request already gets a reply.
    tour.useServer();
    tour.server().answer("TOURNAMENT_CHECK", tournamentCheck());
    startAtTournament(tour);
    firstTry(tour);
    followLesson(tour);
    paidTry(tour);
    endTournament(tour);
    tour.tap("buttons/close");
    tour.wait(ms(1000));
    enterGiftCode(tour, "gift");
    withoutServer(tour);
}

const TourChapter CHAPTER{"online", online};

}  // namespace
}  // namespace ravel::chapters
