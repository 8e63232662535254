// A player who has bought both passes collects his daily gems, and completes a quest just before a
// battle.
#include "backstage/tour/Tour.h"
#include "model/map/LevelBattle.h"
#include "model/shop/PassManager.h"
#include "services/events/QuestEvents.h"
#include "services/events/ScreenEvents.h"
#include "services/state/GameData.h"

namespace ravel::chapters {
namespace {

void rewards(Tour& tour) {
    tour.startAtMap();
    Game& game = tour.game();
    for (const char* pass : {PASS_NORMAL, PASS_VIP}) game.passes.add(pass);
    game.calendar.advance(DAY);
    tour.show(MENU_COMIX_MAP);
    tour.waitFor(PASS_VIP);
    tour.picture("pass-chests");
    const int gems = game.data.gems();
    tour.tap(tour.waitFor(PASS_VIP)->localToContent({}));
    tour.expect(game.data.gems() == gems + game.passes.getGemsCount(PASS_VIP, 1),
                "the chest pays for the day");

    game.observer.dispatchEvent(TASK_DONE, std::string("kill_gun_4"));
    tour.picture("quest-done", ms(1200));
    startBattle(game, "level2");
    tour.picture("quest-over-curtain", ms(1500));
}

const TourChapter CHAPTER{"rewards", rewards};

}  // namespace
}  // namespace ravel::chapters
