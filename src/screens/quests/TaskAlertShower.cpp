#include "screens/quests/TaskAlertShower.h"

#include "engine/Image.h"
#include "services/Localization.h"
#include "services/events/QuestEvents.h"
#include "services/sound/SoundManager.h"
#include "ui/BannerQueue.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{560, 136};
constexpr float SHOWN_Y = 82;
constexpr float HIDDEN_Y = SHOWN_Y - 200;

}  // namespace

void TaskAlertShower::watchQuests(Game& game) {
    game.observer.addEventListener(game.scope, TASK_DONE, [&game](const std::string& quest) {
        game.shared<BannerQueue>().add(game, [&game, quest] {
            return game.stage.add<TaskAlertShower>(game, game.texts.getName(quest, "Tasks"));
        });
    });
}

TaskAlertShower::TaskAlertShower(Game& game, const std::string& text) : Scoped(game.scope) {
    constexpr float WORDS_X = 40;
    constexpr float WIDTH = SIZE.x - 170;
    name = "quest banner";
    const auto note = addAt<Group>({GW / 2, HIDDEN_Y});
    note->add<Panel>(game.pictures.get("board"), SIZE);
    note->addAt<Image>({72 - SIZE.x / 2, -2}, game.pictures.get("check"), 1.1F);

    Localization& texts = game.texts;
    note->addAt<Text>({WORDS_X, -23}, texts.getText("new_task_complete"),
                      texts.light(texts.getSize(31), Face::Title).fitted(WIDTH));
    note->addAt<Text>({WORDS_X, 18}, text,
                      texts.light(texts.getSize(42, Face::Body)).fitted(WIDTH));

    game.sounds.playSound("sndNewAward");
    scope.start(slide(note));
}

Task TaskAlertShower::slide(Ref<Node> note) {
    co_await scope.tween(note, ms(1000), {.y = SHOWN_Y}, {.ease = Ease::outBack});
    co_await ms(2000);
    co_await scope.tween(note, ms(1000), {.y = HIDDEN_Y}, {.ease = Ease::inBack});
    removeSelf();
}

}  // namespace ravel
