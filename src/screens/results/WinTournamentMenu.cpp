/*
 * Reports a try in the tournament to the server and shows the rank that comes back.
 * `settleTournament` collects the fields of the message right after the battle, and its callback
 * opens the window later. There `play` sends them, repeats this after an error, and then shows
 * either the leagues won at once or the place in the current one. The button that leads out
 * appears after the first error or at the end, whichever comes first.
 */
#include "screens/results/WinTournamentMenu.h"

#include "battle/GameEngine.h"
#include "model/levels/BattleSetup.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "screens/cards/ShowCardsMenu.h"
#include "screens/online/LeagueBadge.h"
#include "screens/online/ServerNotice.h"
#include "screens/results/BattleMenus.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/online/BackEndClient.h"
#include "ui/Btn.h"

namespace ravel {
namespace {

constexpr Vec2 KUBOK{0, -86};
constexpr Vec2 MEDALLION{55, 47};
constexpr float TIME_Y = 122;
constexpr Vec2 WAY_OUT{0, 205};

}  // namespace

WinTournamentMenu::WinTournamentMenu(Game& game, const NodeData& tournament, int seconds,
                                     Record score)
    : RewardSequence(game, game.texts.getName(tournament.name, "Levels"), {600, 470}),
      levelData_(tournament) {
    name = "tournament score";
    const auto time = body->addAt<Text>(
        {14, TIME_Y}, getTime(game.texts, seconds, {.noTenth = true, .isShort = true}),
        game.texts.brown(46, Face::Title));
    // The clock is placed from the measured edge of the text, so it keeps its distance of 30 for
    // short and long times.
    body->addAt<Image>({time->bounds().left - 30, TIME_Y}, game.pictures.get("clock"), 0.7F);
    addContinue(*body->addAt<Group>(WAY_OUT), "start", [] {});
    game.analytics.send(DataSender::TOURNAMENT_WIN, {{"time", seconds}});
    scope.start(play(std::move(score)));
}

// Lives in the frame of `play`. `sendRequest` fills it through a reference before the wait ends.
struct WinTournamentMenu::Answer {
    BackEndReply reply;
    std::optional<TournamentScore> score{};
};

// The prizes are granted even if the player has left the window before the server's reply.
Wait WinTournamentMenu::sendRequest(const Record& score, Answer& answer) {
    // Two callbacks with different lifetimes share the work. `onReply` belongs to the game's scope
    // and captures nothing of the window itself, so `settleScore` runs in any case. `passOn`
    // belongs to the wait and does nothing once that has ended, which keeps it from writing to an
    // `answer` that is gone.
    return Wait([this, score, &answer](Scope& waiting, const Callback& done) {
        const std::function<void(const Answer&)> passOn =
            waiting.whileActive([&answer, done](const Answer& received) {
                answer = received;
                done();
            });
        const auto onReply = [&game = game, &tournament = levelData_,
                              passOn](const BackEndReply& reply) {
            const std::optional<TournamentScore> score = settleScore(game, tournament, reply);
            passOn({reply, score});
        };
        game.backEnd.publishEvent(game.scope, "TOURNAMENT_SCORE_SET", score, onReply);
    });
}

Task WinTournamentMenu::play(Record score) {
    co_await opened();
    Answer answer;
    for (;;) {
        co_await sendRequest(score, answer);
        if (!answer.reply.isError()) break;
        // The player can leave instead of trying again.
        showWayOut();
        co_await serverErrorShown(game, *this, answer.reply);
        // Here a further try is pointless. The window stays open, and its button has been shown
        // above.
        if (answer.reply.status == BackEndReply::Status::Absent) co_return;
    }
    // Leagues won at once take precedence over the place. If the reply brought no score, the
    // window shows no cup, just the button.
    if (answer.score && !answer.score->autoWin.empty()) {
        co_await showAutoWinAnimation(*answer.score);
    } else if (answer.score) {
        showThisKubok(answer.score->league, answer.score->place);
    }
    showWayOut();
}

Task WinTournamentMenu::showAutoWinAnimation(TournamentScore score) {
    // With leagues 3 and 4 in `autoWin`, the cup of league 3 stands for a second, then that of
    // league 4, and then the cards of both appear together.
    for (const int league : score.autoWin) {
        showThisKubok(league, 1);
        co_await ms(1000);
    }
    co_await cardsShown(game, score.prizes);
}

void WinTournamentMenu::showThisKubok(int league, int place) {
    // The old cup stays for the second in which the new one fades in over it. The callback holds
    // its own reference, because `kubok_` is replaced on the next line.
    if (kubok_) scope.after(ms(1000), [old = kubok_] { old->removeSelf(); });
    kubok_ = body->addAt<Group>(KUBOK);
    kubok_->add<LeagueBadge>(game, league, place)->setScale(1.3F);
    addLeagueRibbon(game, *kubok_, {0, 132}, league);
    game.effects.createEffect(*body, "towers/TowerCreateEffect", KUBOK);
    scope.tweenFrom(kubok_, ms(1000), {.scale = 2, .alpha = 0}, {.ease = Ease::inExpo})
        .then([this] {
            game.effects.createEffect(*body, "towers/TowerCreateEffect", KUBOK + MEDALLION);
        });
}

void WinTournamentMenu::showWayOut() {
    // Called after each failed try and again at the end, but the buttons must grow just once.
    if (hasWayOut_) return;
    hasWayOut_ = true;
    growButtons();
}

Callback settleTournament(Game& game, GameEngine& battle, const BattleResult&) {
    const int seconds = stateOf(battle).seconds;
    const Record score = scoreFields(game, battle.setup, seconds);
    const NodeData& place = game.levels.getLevelDataFile(battle.setup.node);
    return [&game, &battle, &place, seconds, score] {
        battle.mcMenuContainer->add<WinTournamentMenu>(game, place, seconds, score);
    };
}

}  // namespace ravel
