#include "screens/minigames/LuckyWheel.h"

#include "engine/Shape.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/sound/SoundManager.h"
#include "ui/Countdown.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{820, 690};
constexpr Vec2 WHEEL{-90, -6};
constexpr float NUMBERS = 140;
constexpr Vec2 SCORE{-300, -212};
constexpr Vec2 COUNTER{294, -240};
constexpr Vec2 BUTTON{-90, 278};
constexpr Vec2 TIME{-292, 280};
constexpr int SEGMENTS = 12;
constexpr float SEGMENT = 360.F / SEGMENTS;

constexpr int TURN_TIME = 36;
constexpr int START_TIME = 4 * TURN_TIME;
constexpr int STOP_TIME = 288;

float normal(float angle) { return angle - 360 * std::floor(angle / 360); }

}  // namespace

LuckyWheel::LuckyWheel(Game& game, OnDone onDone, std::optional<Seconds> end)
    : Window(game, SIZE, game.texts.getText("adsWheelName"), {.sound = "ui_set_buy_card"}),
      onDone_(std::move(onDone)),
      isMoneyGame_(spinPrice(game, 1) > 0) {
    name = "wheel window";
    panel_ = body->add<TouchArea>(Rect::around({}, SIZE));
    panel_->name = "wheel panel";
    addWheel();
    body->addAt<Text>(SCORE - Vec2{0, 40}, game.texts.getText("wheel_steps"),
                      game.texts.brown(22).fitted(112));
    score_ = body->addAt<NumberText>(SCORE, 0, game.texts.brown(44, Face::Counter));
    if (isMoneyGame_) {
        counter_ = body->addAt<XCounter>(COUNTER, game, game.chestRoad.wheel.multipliers,
                                         [this](int) { addButton(); });
    }
    addButton();
    if (end) {
        const auto left = body->addAt<Countdown>(TIME, game, *end);
        left->addAt<Image>({0, -38}, game.pictures.get("clock"), 0.6F);
    }
    addCloseButton()->sound = "ui_card_take";
    closeOnBackdropTap();
}

void LuckyWheel::addWheel() {
    wheel_ = body->addAt<Group>(WHEEL);
    wheel_->rotation = SEGMENT / 2;
    wheel_->add<Image>(game.pictures.get("wheel"), 1.1F);
    const std::vector<int>& values = game.chestRoad.wheel.segments;
    for (int i = 0; i < std::ssize(values); ++i) {
        const float angle = SEGMENT * (static_cast<float>(i) + 0.5F);
        const auto number =
            wheel_->addAt<Text>(direction(angle - 90) * NUMBERS, std::to_string(values[i]),
                                game.texts.light(values[i] > 9 ? 36 : 30, Face::Counter));
        number->rotation = angle;
    }
    pointer_ = body->addAt<Image>(WHEEL - Vec2{0, 212}, game.pictures.get("pointer"), 1.1F);
}

void LuckyWheel::addButton() {
    if (button_) button_->removeSelf();
    Caption caption{.text = game.texts.getText("b_spin_wheel"), .width = 250};
    if (isMoneyGame_) caption.back = "btn-gold";
    button_ = body->addAt<BtnNew>(BUTTON, game, caption, [this] { buy(); });
    button_->name = "spin wheel";
    if (isMoneyGame_) button_->addCost("gem", spinPrice(game, counter_->value()));
}

void LuckyWheel::buy() {
    const int count = counter_ ? counter_->value() : 1;
    const Price price{
        .gems = spinPrice(game, count), .itemType = "type_pay_for", .itemId = "day_game_spin"};
    pay(game, whileOpen, price, [this, count, price] {
        if (spin_) return;
        if (price.gems > 0)
            game.analytics.send(DataSender::DAY_GAME_PAY_SPIN,
                                {{"count", count}, {"gems", price.gems}});
        spin(spinWheel(game, count));
    });
}

void LuckyWheel::spin(const WheelSpin& result) {
    spin_ = result;
    allowClosing(false);
    if (counter_) counter_->disable();
    button_->disable();
    scope.tween(button_, ms(500), {.alpha = 0.1F}).then([this] { button_->removeSelf(); });
    scope.start(turn());
}

Task LuckyWheel::turn() {
    watchPointer();
    co_await scope.tween(wheel_, ticks(START_TIME), {.rotation = wheel_->rotation - 360},
                         {.ease = Ease::inBack});
    const Handle loop =
        scope.eachStep(ticks(0), [this](Step) { wheel_->rotation -= 360.F / TURN_TIME; });
    const auto hint = body->addAt<Text>(BUTTON, game.texts.getText("tapToStop"),
                                        game.texts.light(34, Face::Title).fitted(420));
    scope.tweenFrom(hint, ms(300), {.alpha = 0});
    panel_->toFront();
    const Handle listening = panel_->onTap([this] { tapped_.emit(); });
    co_await emitted(tapped_);

    listening.cancel();
    loop.cancel();
    game.sounds.playSound("ui_button");
    scope.tween(hint, ms(300), {.alpha = 0});
    // Anywhere on the segment but its edges: there one could argue.
    const int place = SEGMENTS - 1 - spin_->segment;
    const float end = SEGMENT * static_cast<float>(place) + game.random.offset(3, 27);
    const float way = normal(wheel_->rotation - end);
    co_await scope.tween(wheel_, ticks(STOP_TIME), {.rotation = wheel_->rotation - 720 - way},
                         {.ease = Ease::outCubic});
    co_await giveMoney();
}

// ---- the pointer, which every segment knocks aside

int LuckyWheel::segmentUnderPointer() const {
    return static_cast<int>(normal(wheel_->rotation) / SEGMENT) % SEGMENTS;
}

void LuckyWheel::watchPointer() {
    scope.eachStep(ticks(0), [this](Step) {
        const int segment = segmentUnderPointer();
        const int before = std::exchange(prevNum_, segment);
        if (segment != before) scope.start(flick(segment == before + 1 ? -30 : 30));
    });
}

Task LuckyWheel::flick(float angle) {
    co_await scope.tween(pointer_, ticks(3), {.rotation = angle});
    co_await ticks(0);
    game.sounds.playSound("casino_tic");
    co_await scope.tween(pointer_, ticks(2), {.rotation = 0});
}

// ---- the steps

Task LuckyWheel::giveMoney() {
    co_await animTextFieldNew(scope, score_, {.amount = spin_->value, .ticks = 15}).steps;
    co_await swell();
    if (counter_ && counter_->value() > 1) {
        game.sounds.playSound("ui_win_exp");
        const Vec2 from = counter_->getCurrentItem()->pointIn(*body);
        game.effects.createEffect(*body, "effMenu", from);
        const auto factor = body->addAt<Text>(from, "X " + std::to_string(counter_->value()),
                                              game.texts.light(34, Face::Counter));
        co_await scope.tween(factor, ms(1000), {.x = SCORE.x, .y = SCORE.y});
        factor->removeSelf();
        game.sounds.playSound("ui_win_exp");
        game.effects.createEffect(*body, "effMenu", SCORE, {.scale = 0.7F});
        const int more = spin_->steps - spin_->value;
        co_await animTextFieldNew(scope, score_, {.amount = more, .ticks = 30}).steps;
        co_await swell();
    }
    close();
    onDone_(*spin_);
}

Task LuckyWheel::swell() {
    game.sounds.playSound("ui_win_exp");
    co_await scope.tween(score_, ms(500), {.scale = 1.2F}, {.ease = Ease::inBack, .delay = 300});
    co_await scope.tween(score_, ms(500), {.scale = 1}, {.ease = Ease::outBack});
}

}  // namespace ravel
