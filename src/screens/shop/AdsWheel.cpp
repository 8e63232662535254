#include "screens/shop/AdsWheel.h"

#include <cmath>

#include "model/shop/Costs.h"
#include "model/shop/GemWheel.h"
#include "services/Localization.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"
#include "ui/Edges.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{620, 640};
constexpr Vec2 WHEEL{0, -20};
constexpr float ZOOM = 1.1F;
constexpr float RADIUS = 194 * ZOOM;
constexpr float NUMBERS = 142;
constexpr float GEMS = 80;
constexpr float SEGMENT = 45;
constexpr float HINT_Y = 240;

}  // namespace

AdsWheel::AdsWheel(Game& game, std::function<void(int)> onWon)
    : Window(game, SIZE, game.texts.getText("adsWheelName")), gemsBefore_(game.data.gems()) {
    addWheel();
    hint_ = body->addAt<Text>({0, HINT_Y}, game.texts.getText("tapToStop"),
                              game.texts.brown(30, Face::Title).fitted(SIZE.x - 100));
    hint_->alpha = 0;
    field_ = add<TouchArea>();
    field_->name = "stop";
    addCounter();
    closed.connect([this, onWon = std::move(onWon)] {
        if (onWon) onWon(won_);
    });
    scope.start(play());
}

void AdsWheel::addWheel() {
    wheel_ = body->addAt<Group>(WHEEL);
    wheel_->add<Image>(game.pictures.get("mapMenu/win/Wheel"));
    float angle = SEGMENT / 2;
    for (const int gems : game.costs.gemWheel) {
        const auto label = wheel_->add<Group>();
        label->rotation = angle;
        label->addAt<Image>({0, -GEMS}, game.pictures.get("gem"), 0.5F);
        label->addAt<Text>({0, -NUMBERS}, std::to_string(gems),
                           game.texts.light(31, Face::Counter));
        angle += SEGMENT;
    }
    wheel_->rotation = SEGMENT / 2;
    wheel_->setScale(ZOOM);

    const auto pointer = body->addAt<Image>(WHEEL - Vec2{0, RADIUS + 26},
                                            game.pictures.get("mapMenu/win/Volchok"), 1.1F);
    pointer->setAnchor({0.5F, 0});
    pointer_ = pointer;
}

void AdsWheel::addCounter() {
    const auto corner =
        addAt<Group>({game.screen.right() - game.screen.SAFE_X, game.screen.SAFE_Y});
    keepAtEdge(game, *corner, Edge::Right);
    counter_ = corner->addAt<Counter>(Counter::GEMS_PLACE, game, "gem");
    counter_->setText(std::to_string(gemsBefore_));
}

// ---- spinning

Task AdsWheel::play() {
    co_await ticks(30);
    kicks_ = scope.every(ticks(1), [this] { kickPointer(); });
    co_await scope.tween(wheel_, ticks(96), {.rotation = wheel_->rotation - 360},
                         {.ease = Ease::inBack});
    scope.tween(hint_, ms(300), {.alpha = 1});
    scope.tween(wheel_, ticks(24), {.rotation = wheel_->rotation - 360},
                {.runs = Motion::FOR_EVER});
    field_->onTap([this] { stop(); });
}

/// The pins of the wheel push it aside.
void AdsWheel::kickPointer() {
    const float turned = wheel_->rotation - 360 * std::floor(wheel_->rotation / 360);
    const int segment = static_cast<int>(turned / SEGMENT);
    if (segment == segment_) return;
    const float way = segment == segment_ + 1 ? -1 : 1;
    segment_ = segment;
    pointer_->stopTweens();
    scope.tween(pointer_, ticks(3), {.rotation = 30 * way}).then([this] {
        game.sounds.playSound("casino_tic");
        scope.tween(pointer_, ticks(2), {.rotation = 0}, {.delay = 1});
    });
}

// ---- the prize

void AdsWheel::stop() {
    if (field_->isRemoved()) return;
    field_->removeSelf();
    wheel_->stopTweens();
    scope.tween(hint_, ms(300), {.alpha = 0});
    const WheelStop rest = stopGemWheel(game, wheel_->rotation);
    won_ = rest.gems;
    scope.start(comeToRest(rest.rotation));
}

Task AdsWheel::comeToRest(float rotation) {
    co_await scope.tween(wheel_, ticks(192), {.rotation = rotation}, {.ease = Ease::outCubic});
    kicks_.cancel();
    co_await countGems();
    close();
}

Task AdsWheel::countGems() {
    co_await scope.animate(ticks(30), [this](float share) {
        const int shown = static_cast<int>(std::lround(static_cast<float>(won_) * share));
        counter_->setText(std::to_string(gemsBefore_ + shown));
    });
    game.effects.createEffect(*counter_, "manEffects/HellEffect", {}, {.scale = 0.5F});
    co_await scope.tween(counter_, ms(500), {.scale = 1.2F}, {.ease = Ease::inBack, .delay = 300});
    co_await scope.tween(counter_, ms(500), {.scale = 1}, {.ease = Ease::outBack});
}

}  // namespace ravel
