// Windows that need a server. Start the program with `--server` to get one with scripted answers.
#include "backstage/FakeServer.h"
#include "backstage/gallery/Gallery.h"
#include "model/map/LevelsManager.h"
#include "model/online/Tournament.h"
#include "screens/online/LeagueWindows.h"
#include "screens/online/NameMenu.h"
#include "screens/online/PromoMenu.h"
#include "screens/online/RankingMenu.h"
#include "screens/online/TournamentMenu.h"
#include "screens/results/WinTournamentMenu.h"

namespace ravel::gallery {

// The lambdas below capture with `[&]`. This works because `game`, `top` and `place` are
// references to objects that live on after this function. A local value captured in this way would
// be gone by the time of the tap.
void online(GalleryPage& page) {
    page.setGrid(3, 5);
    Game& game = page.game;
    Group& top = *page.top;
    const NodeData& place = game.levels.getLevelDataFile("tournament1");
    page.button("Tournament", [&] { top.add<TournamentMenu>(game, place); });
    page.button("Its end", [&] { top.add<EndTournamentMenu>(game, place, TournamentEnd{6, 2}); });
    page.button("Prizes", [&] { top.add<ShowAwardsMenu>(game, place, 6); });
    // Writes the scripted check out as text and parses it again, which gives a Record from which
    // AUTO_TIME can be read as a list of integers.
    page.button("Leagues", [&] {
        const Record check = Record::parse(tournamentCheck().dump());
        top.add<AllLeaguesTimeMenu>(game, place, check.get<std::vector<int>>("AUTO_TIME"), 6);
    });
    // The score is given twice, as an argument and in the record, so keep the two numbers equal.
    page.button("A score",
                [&] { top.add<WinTournamentMenu>(game, place, 615, Record().with("SCORE", 615)); });
    page.button("Arena ranking", [&] { top.add<RankingMenu>(game, "survivalLevel1"); });
    page.button("Gift code", [&] { top.add<PromoMenu>(game); });
    page.button("Name", [&] { top.add<NameMenu>(game); });
}

}  // namespace ravel::gallery
