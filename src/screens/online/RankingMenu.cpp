/*
 * Opens at once with its buttons and asks the server for the ranking of one arena; the list is
 * added when the reply comes, or a notice if it fails.
 */
#include "screens/online/RankingMenu.h"

#include "screens/online/Leaderboard.h"
#include "screens/online/ServerNotice.h"
#include "services/Localization.h"
#include "services/online/BackEndClient.h"
#include "services/outside/GamesService.h"
#include "ui/Btn.h"

namespace ravel {

RankingMenu::RankingMenu(Game& game, const std::string& level)
    : Window(game, {640, 660}, game.texts.getText("ranking_window_name"), FADING) {
    name = "arena ranking";
    body->addAt<Btn>({0, 318}, game, "ranking", game.texts.getText("b_ranking"),
                     [&game] { game.gamesService.showLeaderBoard(); });
    addCloseButton();
    closeOnTouchBeside(Beside::Lifted);
    // The request belongs to `whileOpen`, because the handler adds to `body` and must not run
    // after the window has closed.
    game.backEnd.publishEvent(whileOpen, "GST", Record().with("LEVEL", level),
                              [this](const BackEndReply& reply) {
                                  const std::optional<Ranking> ranking = readRanking(reply);
                                  // A reply without an error can still be unreadable as a ranking,
                                  // so both are tested before `*ranking` is used.
                                  if (reply.isError() || !ranking)
                                      return tellOfServer(this->game, *this, reply);
                                  body->addAt<Leaderboard>({0, -12}, this->game, *ranking,
                                                           Leaderboard::Look{.height = 520});
                              });
}

}  // namespace ravel
