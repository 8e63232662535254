/*
 * Listens for medals and shows a banner for each. `watchMedals` passes a medal's number to
 * `showMedal`, which puts a function into the shared `BannerQueue`; the banner that it creates
 * plays its own animation and then removes itself.
 */
#include "screens/minigames/NewMedalShower.h"

#include "engine/Image.h"
#include "engine/Text.h"
#include "model/minigames/Medals.h"
#include "services/Localization.h"
#include "services/sound/SoundManager.h"
#include "ui/BannerQueue.h"

namespace ravel {
namespace {

constexpr Vec2 PLACE{GW / 2, 176};
constexpr Vec2 SIZE{360, 216};

/// Returns, for example, "awards/Award0007".
std::string pictureOf(int number) {
    // The number may have four digits at most, as the count of zeros is unsigned: 7 gets three
    // zeros, 120 gets one.
    const std::string digits = std::to_string(number);
    return "awards/Award" + std::string(4 - digits.size(), '0') + digits;
}

}  // namespace

void NewMedalShower::watchMedals(Game& game) {
    game.medals.opened.connect(game.scope, [&game](int number) { showMedal(game, number); });
}

// Queues a function and not a finished banner, because the constructor already plays the sound and
// starts the animation.
void NewMedalShower::showMedal(Game& game, int number) {
    game.shared<BannerQueue>().add(
        game, [&game, number] { return game.stage.add<NewMedalShower>(game, number); });
}

NewMedalShower::NewMedalShower(Game& game, int number) : Scoped(game.scope) {
    name = "medal banner";
    setPosition(PLACE);
    add<Panel>(game.pictures.get("board"), SIZE);
    addAt<Image>({0, -28}, game.pictures.get(pictureOf(number)));
    addAt<Text>({0, 54}, medalName(game.texts, number), game.texts.light(24).fitted(SIZE.x - 64));
    game.sounds.playSound("sndNewAward");
    game.effects.createEffect(*this, "towers/TowerCreateEffect", {});
    alpha = 0;
    scope.start(show());
}

Task NewMedalShower::show() {
    // The constructor starts this task, and `shared_from_this()` can't be used until a shared
    // pointer owns the node. The banner stays invisible during this wait.
    co_await frames(0);
    alpha = 1;
    const Ref<Node> self = shared_from_this();
    // Runs from these values to the current ones, so `alpha` has to be 1 beforehand.
    co_await scope.tweenFrom(self, ms(500), {.scale = 0.1F, .alpha = 0.1F}, {.ease = Ease::inExpo});
    co_await ms(3000);
    co_await scope.tween(self, ms(1000), {.alpha = 0.1F}, {.ease = Ease::inExpo});
    removeSelf();
}

}  // namespace ravel
