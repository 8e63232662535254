/*
 * Redraws the time left until a fixed moment once a second. The rest is computed anew from the
 * game's clock at each tick, so late ticks don't add up to an error.
 */
#include "ui/Countdown.h"

#include "engine/Image.h"
#include "engine/Shape.h"
#include "services/Localization.h"
#include "services/constants/Colors.h"
#include "services/state/GameData.h"

namespace ravel {

Countdown::Countdown(Game& game, Seconds end, TimeForm form, Callback onOver)
    : Scoped(game.scope), game_(game), end_(end), form_(form), onOver_(std::move(onOver)) {
    add<Shape>(SIZE, BLACK.withAlpha(0.7F), 10.F);
    text_ = add<Text>("", game.texts.light(19).colored(FONT_COLOR1).fitted(SIZE.x - 4, SIZE.y - 6));
    show();
    scope.every(ms(1000), [this] { update(); });
}

void Countdown::addClock(Game& game, Group& plate) {
    plate.addAt<Image>({-(SIZE.x + CLOCK_ROOM) / 2, 0}, game.pictures.get("clock"), 0.6F);
}

void Countdown::setEnd(Seconds end) {
    end_ = end;
    show();
}

Seconds Countdown::show() {
    const Seconds left = end_ - game_.data.getTime();
    text_->setText(form_ == TimeForm::Words
                       ? getTimeString(game_.texts, left)
                       : getTime(game_.texts, static_cast<double>(std::max<Seconds>(left, 0)),
                                 {.noTenth = true, .isShort = true}));
    return left;
}

void Countdown::update() {
    if (show() > 0) return;
    // The callback is moved to a local variable because `removeSelf` may destroy this object. It
    // runs last, when the countdown is already gone from the screen, and can't run a second time.
    const Callback onOver = std::move(onOver_);
    onOver_ = nullptr;
    removeSelf();
    if (onOver) onOver();
}

}  // namespace ravel
