/*
 * Plays a sound and lets a photo slide up from below the screen, stay for 700 ms and slide out
 * again.
 */
#include "ui/Toasty.h"

#include "engine/Image.h"
#include "engine/Stage.h"
#include "engine/Task.h"
#include "model/Game.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

Task peekIn(Scope& scope, Ref<Image> photo) {
    const float height = photo->bounds().height();
    const float below = GH + height;
    // The resting place must be set before the tween, because tweenFrom starts at the given value
    // and ends at the current one.
    photo->y = GH - height / 2;
    co_await scope.tweenFrom(photo, ms(300), {.y = below}, {.ease = Ease::inQuad});
    co_await ms(700);
    co_await scope.tween(photo, ms(300), {.y = below}, {.ease = Ease::outQuad});
    photo->removeSelf();
}

}  // namespace

void showToasty(Game& game) {
    game.sounds.playSound("Wow");
    const auto photo = game.screenScope.own(
        game.stage.addAt<Image>({GW / 2, 0}, game.pictures.get("other/Photo")));
    game.screenScope.start(peekIn(game.screenScope, photo));
}

}  // namespace ravel
