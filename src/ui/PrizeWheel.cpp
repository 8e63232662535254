/*
 * Lays out the prizes on a disc and turns it with tweens. The owner awaits `spin`, asks
 * `rotationFor` for a goal and passes it to `rollTo`. A check in each step, started by `spin` and
 * cancelled at the end of `rollTo`, knocks the pointer whenever another segment reaches it.
 */
#include "ui/PrizeWheel.h"

#include "services/Localization.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

constexpr float ZOOM = 1.1F;
constexpr float NUMBERS = 146;
constexpr float ICONS = 88;
constexpr Vec2 POINTER{0, -240};
constexpr Vec2 HINT{0, 268};

}  // namespace

PrizeWheel::PrizeWheel(Game& game, const Kind& kind, const std::vector<int>& prizes)
    : Scoped(game.scope),
      game_(game),
      turnTime_(kind.turnTime),
      segment_(360 / static_cast<float>(prizes.size())),
      disc_(add<Group>()),
      pointer_(addAt<Image>(POINTER, game.pictures.get("pointer"), ZOOM)) {
    pointer_->setAnchor({0.5F, 0});
    disc_->add<Image>(game.pictures.get(kind.disc), ZOOM);
    float angle = segment_ / 2;
    for (const int prize : prizes) {
        addPrize(prize, angle, kind.icon);
        angle += segment_;
    }
    disc_->rotation = segment_ / 2;
}

void PrizeWheel::addPrize(int prize, float angle, std::string_view icon) {
    const auto label = disc_->add<Group>();
    label->rotation = angle;
    label->addAt<Text>({0, -NUMBERS}, std::to_string(prize), game_.texts.light(34, Face::Counter));
    if (!icon.empty()) label->addAt<Image>({0, -ICONS}, game_.pictures.get(icon), 0.55F);
}

Task PrizeWheel::spin(Ref<Node> field) {
    watching_ = scope.eachStep(ticks(0), [this](Step) { watchPointer(); });
    co_await scope.tween(disc_, ticks(4 * turnTime_), {.rotation = turned() - 360},
                         {.ease = Ease::inBack});
    const Handle turning = scope.tween(disc_, ticks(turnTime_), {.rotation = turned() - 360},
                                       {.runs = Motion::FOR_EVER});
    const auto hint = addAt<Text>(HINT, game_.texts.getText("tapToStop"),
                                  game_.texts.brown(32, Face::Title).fitted(460));
    scope.tweenFrom(hint, ms(300), {.alpha = 0});
    field->name = "stop";
    field->onTap([this] { stopped_.emit(); });
    co_await emitted(stopped_);
    field->removeSelf();
    // The disc keeps the angle it has reached, from which `rollTo` goes on.
    turning.cancel();
    scope.tween(hint, ms(300), {.alpha = 0});
}

Task PrizeWheel::rollTo(float rotation) {
    // This easing starts at three times its average speed. Two to three turns in 8 `turnTime_`
    // thus begin at 0.75 to 1.125 turns per `turnTime_`, close to full speed.
    co_await scope.tween(disc_, ticks(8 * turnTime_), {.rotation = rotation},
                         {.ease = Ease::outCubic});
    watching_.cancel();
}

float PrizeWheel::rotationFor(int prize) const {
    // The pointer must stop at some distance from the edges of the segment, so that the result is
    // obvious.
    const float goal =
        game_.random.offset(3, segment_ - 3) - segment_ * static_cast<float>(prize + 1);
    // With 8 prizes, a goal of -100 shows prize 2. From -400, the difference of -300 becomes 60,
    // and the result is -1180, which is -100 less three full turns.
    return turned() - 720 - within360(turned() - goal);
}

// ---- the pointer

void PrizeWheel::watchPointer() {
    const int segment = static_cast<int>(within360(turned()) / segment_);
    if (segment == segmentAtPointer_) return;
    // The rotation normally decreases, which gives 30. The index rises when the wheel swings back
    // at the start of `spin`, and the pointer is then pushed the other way.
    scope.start(knock(segment == segmentAtPointer_ + 1 ? -30 : 30));
    segmentAtPointer_ = segment;
}

/// At full speed, the next segment hits the pointer before the pointer has swung back.
Task PrizeWheel::knock(float angle) {
    co_await scope.tween(pointer_, ticks(3), {.rotation = angle});
    game_.sounds.playSound("casino_tic");
    co_await scope.tween(pointer_, ticks(2), {.rotation = 0}, {.delay = 1});
}

}  // namespace ravel
