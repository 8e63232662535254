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

/// The quest board of a new player, with a quest of each difficulty. The first two can be skipped.
Ref<Node> firstQuests(Showing& s) {
    s.game.tasks.addDefaultTasks();
    for (const char* next : {"protectAvanpost", "kill100Enemys"}) s.game.tasks.addTask(next);
    return s.add<TasksMenu>(s.game);
}

/// The board of `firstQuests` later, with a quest that can be skipped, a waiting time that an ad
/// can end, and an empty slot.
Ref<Node> laterQuests(Showing& s) {
    TasksManager& tasks = s.game.tasks;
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
                               {"first-quests", firstQuests},
                               {"quests", laterQuests},
                               {"key-chest", openWindow<PriceWindow>},
                               {"reminder", reminder, eachKeyLike("notif")},
                               {"quest", questDone, eachKeyLike("Tasks.", ".name")},
                           }};

}  // namespace
}  // namespace ravel
