// The windows of the battles beside the road.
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

/// Opens the window of a place whose wait ends in that many hours; 0: it has none.
template <class Menu>
Ref<Node> startOf(Showing& s, const std::string& place, int hours) {
    NodeRecord& record = *s.game.levels.addLevel(place);
    record.day = 7;  // the next ones pay two cards
    record.bestDay = 9;
    record.time = hours == 0 ? 0 : s.game.data.getTime() + hours * HOUR - 90;
    return s.add<Menu>(s.game, s.game.levels.getLevelDataFile(place));
}

Ref<Node> outpost(Showing& s) {
    return startOf<StartAvanpostMenu>(s, "avanpost1",
                                      s.which == "resting"    ? 16
                                      : s.which == "attacked" ? -1
                                                              : 0);
}

Ref<Node> island(Showing& s) {
    return startOf<StartPudgeMenu>(s, s.which, s.which == "pudgeIslend2" ? 1 : 0);
}

Ref<Node> event(Showing& s) { return startOf<StartEventMenu>(s, "timeEvent1", 3); }

Ref<Node> arena(Showing& s) { return startOf<StartSurvivalMenu>(s, s.which, 0); }

Ref<Node> arenaResult(Showing& s) {
    // It leads back into that battle.
    prepareArena(s.game, s.game.levels.getLevelDataFile("survivalLevel1"));
    return s.add<SurvivalMenu>(s.game, ArenaRun{.wave = 123, .seconds = 4210, .bestSeconds = 3725},
                               "survivalLevel1");
}

Ref<Node> win(Showing& s) {
    return s.add<SideWinMenu>(
        s.game, SideWin{.stars = 1, .reward = {s.game.cardTypes.getCards({"Knight", "G6"})}});
}

const WordedWindows SIDE_BATTLES{WordedWindows::Over::Map,
                                 {
                                     {"outpost", outpost, oneOf({"fallen", "resting", "attacked"})},
                                     {"island", island, oneOf({"pudgeIslend1", "pudgeIslend2"})},
                                     {"event", event},
                                     {"arena", arena,
                                      oneOf({"survivalLevel1", "survivalLevel2", "survivalLevel3",
                                             "survivalLevel3A", "survivalLevel4"})},
                                     {"arena-result", arenaResult},
                                     {"side-win", win},
                                 }};

}  // namespace
}  // namespace ravel
