// The windows of the side battles: outposts, islands, events and arenas.
#include "backstage/tour/WordedWindows.h"
#include "model/cards/CardTypes.h"
#include "model/map/Arenas.h"
#include "model/map/LevelsManager.h"
#include "screens/results/SideWinMenu.h"
#include "screens/results/SurvivalMenu.h"
#include "screens/sidebattles/StartAvanpostMenu.h"
#include "screens/sidebattles/StartEventMenu.h"
#include "screens/sidebattles/StartPudgeMenu.h"
#include "screens/sidebattles/StartSurvivalMenu.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

/// Opens the window of a place whose waiting time ends in `hours`. If `hours` is 0, there is no
/// waiting time.
template <class Menu>
Ref<Node> openWithWait(Showing& s, const std::string& place, int hours) {
    NodeRecord& record = *s.game.levels.addLevel(place);
    record.day = 7;  // some of the next wins pay gems, too
    record.bestDay = 9;
    record.time = hours == 0 ? 0 : s.game.data.getTime() + hours * HOUR - 90;
    return s.add<Menu>(s.game, s.game.levels.getLevelDataFile(place));
}

Ref<Node> outpost(Showing& s) {
    return openWithWait<StartAvanpostMenu>(s, "avanpost1",
                                           s.caseName == "resting"    ? 16
                                           : s.caseName == "attacked" ? -1
                                                                      : 0);
}

Ref<Node> island(Showing& s) {
    return openWithWait<StartPudgeMenu>(s, s.caseName, s.caseName == "pudgeIslend2" ? 1 : 0);
}

Ref<Node> event(Showing& s) { return openWithWait<StartEventMenu>(s, "timeEvent1", 3); }

Ref<Node> arena(Showing& s) { return openWithWait<StartSurvivalMenu>(s, s.caseName, 0); }

Ref<Node> arenaResult(Showing& s) {
    // Prepares a battle, because the window's button leads back to it.
    prepareArena(s.game, s.game.levels.getLevelDataFile("survivalLevel1"));
    return s.add<SurvivalMenu>(s.game, ArenaRun{.wave = 123, .seconds = 4210, .bestSeconds = 3725},
                               "survivalLevel1");
}

Ref<Node> win(Showing& s) {
    return s.add<SideWinMenu>(
        s.game, SideWin{.stars = 1, .reward = {s.game.cardTypes.getCards({"Knight", "G6"})}});
}

const WordedWindows SIDE_BATTLES{
    WordedWindows::Over::Map,
    {
        {"outpost", outpost, eachOf({"fallen", "resting", "attacked"})},
        {"island", island, eachOf({"pudgeIslend1", "pudgeIslend2"})},
        {"event", event},
        {"arena", arena,
         eachOf({"survivalLevel1", "survivalLevel2", "survivalLevel3", "survivalLevel3A",
                 "survivalLevel4"})},
        {"arena-result", arenaResult},
        {"side-win", win},
    }};

}  // namespace
}  // namespace ravel
