// Quests, their prizes and their banners.
#include "backstage/tour/WordedWindows.h"
#include "screens/desktop/Banners.h"
#include "screens/quests/PriceWindow.h"
#include "screens/quests/TaskAlertShower.h"
#include "screens/quests/TasksMenu.h"

namespace ravel {
namespace {

Ref<Node> reminder(Showing& s) {
    return s.scope.own(addBanner(s.game, {.icon = "notification", .text = s.text(s.which)}));
}

Ref<Node> questDone(Showing& s) {
    const auto banner = s.add<TaskAlertShower>(s.game, s.text(s.which));
    s.tour.wait(ms(300));
    return banner;
}

const WordedWindows QUESTS{WordedWindows::Over::Map,
                           {
                               {"quests", plain<TasksMenu>},
                               {"key-chest", plain<PriceWindow>},
                               {"reminder", reminder, keysLike("notif")},
                               {"quest", questDone, keysLike("Tasks.", ".name")},
                           }};

}  // namespace
}  // namespace ravel
