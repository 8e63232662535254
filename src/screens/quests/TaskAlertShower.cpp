/*
 * Listens for completed quests and puts a banner for each into the shared queue. A banner then
 * runs itself: its constructor starts the slide, whose last step removes it.
 */
#include "screens/quests/TaskAlertShower.h"

#include "services/Localization.h"
#include "services/events/QuestEvents.h"
#include "services/sound/SoundManager.h"
#include "ui/BannerQueue.h"

namespace ravel {

void TaskAlertShower::watchQuests(Game& game) {
    game.observer.addEventListener(game.scope, TASK_DONE, [&game](const std::string& quest) {
        // The queue gets a function instead of a banner, so sound and slide start when the banner
        // is built. It holds its own copy of `quest`, since it may run after the event is over.
        game.shared<BannerQueue>().add(game, [&game, quest] {
            return game.stage.add<TaskAlertShower>(game, game.texts.getName(quest, "Tasks"));
        });
    });
}

TaskAlertShower::TaskAlertShower(Game& game, const std::string& text) : Scoped(game.scope) {
    name = "quest banner";
    const Ref<Group> note =
        makeBanner(game, {"check", game.texts.getText("new_task_complete"), text});
    note->setPosition({BANNER_PLACE.x, BANNER_HIDDEN_Y});
    insert(note);
    game.sounds.playSound("sndNewAward");
    scope.start(slide(note));
}

Task TaskAlertShower::slide(Ref<Node> note) {
    co_await scope.tween(note, ms(1000), {.y = BANNER_PLACE.y}, {.ease = Ease::outBack});
    co_await ms(2000);
    co_await scope.tween(note, ms(1000), {.y = BANNER_HIDDEN_Y}, {.ease = Ease::inBack});
    removeSelf();
}

}  // namespace ravel
