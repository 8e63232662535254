// Quests, their prizes and their banners.
#include "backstage/tour/WordedWindows.h"
#include "model/quests/TasksManager.h"
#include "screens/desktop/Banners.h"
#include "screens/quests/PriceWindow.h"
#include "screens/quests/TaskAlertShower.h"
#include "screens/quests/TasksMenu.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

/// The quest board with a quest that can be skipped, a wait that an ad can end, and an empty slot.
Ref<Node> board(Showing& s) {
    TasksManager& tasks = s.game.tasks;
    tasks.addDefaultTasks();
    for (const char* quest : {"protectAvanpost", "kill100Enemys"}) tasks.addTask(quest);
    for (const int level : {2, 3}) {
        Quest* quest = tasks.slot(level);
        if (!quest) continue;  // all quests of that level are done
        quest->isDone = true;
        if (level == 2) quest->timer = s.game.data.getTime() + 30 * MINUTE;
    }
    return s.add<TasksMenu>(s.game);
}

Ref<Node> reminder(Showing& s) {
    return s.scope.own(addBanner(s.game, {.icon = "notification", .text = s.text(s.caseName)}));
}

Ref<Node> questDone(Showing& s) {
    const auto banner = s.add<TaskAlertShower>(s.game, s.text(s.caseName));
    s.tour.wait(ms(300));
    return banner;
}

const WordedWindows QUESTS{WordedWindows::Over::Map,
                           {
                               {"quests", board},
                               {"key-chest", openWindow<PriceWindow>},
                               {"reminder", reminder, eachKeyLike("notif")},
                               {"quest", questDone, eachKeyLike("Tasks.", ".name")},
                           }};

}  // namespace
}  // namespace ravel
