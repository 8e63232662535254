// The windows whose contents come from a server.
#include "backstage/FakeServer.h"
#include "backstage/tour/WordedWindows.h"
#include "model/map/LevelsManager.h"
#include "screens/online/LeagueWindows.h"
#include "screens/online/PromoMenu.h"
#include "screens/online/RankingMenu.h"
#include "screens/online/TournamentMenu.h"
#include "screens/results/WinTournamentMenu.h"
#include "services/Localization.h"
#include "services/state/GameData.h"
#include "ui/Dialogs.h"

namespace ravel {
namespace {

// Opens the tournament, league, ranking and gift code windows with prepared data in place of a
// real server's. `place` supplies the same tournament to all windows that need one. `tournament`
// sets the fake server's answer before it builds its window, while the others pass their values
// straight to the constructor. Two openers then wait, so that the window has time to fill or move
// before it is returned.
const NodeData& place(Showing& s) { return s.game.levels.getLevelDataFile("tournament1"); }

/// The tournament's window without lessons. `caseName` chooses what the server answers.
Ref<Node> tournament(Showing& s) {
    // Marks the lessons as seen first, so that they don't cover the window.
    for (const char* hint : {"HELP_START_T1", "HELP_START_T2", "HELP_START_T_FREE"})
        s.game.data.markSeen(hint);
    // "free" uses this answer unchanged; "paid" and "ended" each alter one field. The changes must
    // come before `answer`, which hands the result to the server.
    Json check = tournamentCheck(3);
    if (s.caseName == "paid") check["TIME_LEFT"] = 20'468;
    if (s.caseName == "ended") check["IS_ENDED"] = true;
    s.tour.server().answer("TOURNAMENT_CHECK", check);
    const auto shown = s.add<TournamentMenu>(s.game, place(s));
    s.tour.wait(ms(600));
    return shown;
}

Ref<Node> allLeagues(Showing& s) {
    // Turns the JSON into text and parses it again as a `Record`, from which the list of times can
    // be read as integers.
    const auto times = Record::parse(tournamentCheck().dump()).get<std::vector<int>>("AUTO_TIME");
    return s.add<AllLeaguesTimeMenu>(s.game, place(s), times, 6);
}

Ref<Node> score(Showing& s) {
    // The value 615 appears twice, as the window's own argument and as the answer's "SCORE".
    // Change both together to keep them in agreement.
    const auto shown = s.add<WinTournamentMenu>(s.game, place(s), 615, Record().with("SCORE", 615));
    s.tour.wait(ms(2200));
    return shown;
}

const WordedWindows ONLINE{
    WordedWindows::Over::Map,
    {
        {"tournament", tournament, eachOf({"free", "paid", "ended"})},
        {"tournament-end",
         [](Showing& s) {
             return s.add<EndTournamentMenu>(s.game, place(s), TournamentEnd{1, 6});
         }},
        {"tournament-score", score},
        {"league-prizes",
         [](Showing& s) { return s.add<ShowAwardsMenu>(s.game, place(s), std::stoi(s.caseName)); },
         eachOf({"1", "6", "11", "16"})},
        {"leagues", allLeagues},
        {"arena-ranking", [](Showing& s) { return s.add<RankingMenu>(s.game, "survivalLevel1"); }},
        {"gift-code", openWindow<PromoMenu>},
        {"server-news",
         [](Showing& s) {
             // All three keys get the same value, 3, to fill in.
             return s.add<InfoMenu>(s.game, "", s.game.texts.getText(s.caseName, {3}));
         },
         eachOf({"promo_incorrect", "no_internet", "no_more_devices"})},
    }};

}  // namespace
}  // namespace ravel
