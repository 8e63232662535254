/*
 * Sells or gives away one spin and then plays it out. `buy` hands the payment and the drawing of
 * the result to `pay`; `spin` stores that result in `spin_` and locks the controls, and `showSpin`
 * and `giveMoney` only display it. The counter exists only when a spin costs gems, so the other
 * methods have to check for it.
 */
#include "screens/minigames/LuckyWheel.h"

#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"
#include "ui/Countdown.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{820, 690};
constexpr float WHEEL_Y = -18;
/// The wheel moves left to make room for the multipliers.
constexpr float MONEY_WHEEL_X = -28;
constexpr Vec2 SCORE{-316, -216};
constexpr float SCORE_WIDTH = 92;
constexpr Vec2 COUNTER{284, -240};
constexpr float BUTTON_Y = 264;
constexpr Vec2 TIME{-280, 262};
constexpr int TURN_TIME = 36;

}  // namespace

// Whether the spin costs gems is decided once, from the price at multiplier 1. `wheelX_` depends
// on the answer, so `isMoneyGame_` must stay declared before it.
LuckyWheel::LuckyWheel(Game& game, OnDone onDone, std::optional<Seconds> roadEnd)
    : Window(game, SIZE, game.texts.getText("adsWheelName"),
             {.darkness = 0.5F, .sounds = {"ui_set_buy_card", ""}}),
      onDone_(std::move(onDone)),
      isMoneyGame_(spinPrice(game, 1) > 0),
      wheelX_(isMoneyGame_ ? MONEY_WHEEL_X : 0) {
    name = "wheel window";
    const StepWheel& rules = game.chestRoad.wheel;
    const PrizeWheel::Kind kind{"wheel", TURN_TIME};
    wheel_ = body->addAt<PrizeWheel>({wheelX_, WHEEL_Y}, game, kind, rules.segments);
    stepsWon_ =
        body->addAt<NumberText>(SCORE, 0, game.texts.brown(27, Face::Title).fitted(SCORE_WIDTH));
    stepsWon_->setText(game.texts.getText("wheel_win"));
    if (isMoneyGame_) {
        counter_ =
            body->addAt<XCounter>(COUNTER, game, rules.multipliers, [this](int) { addButton(); });
    }
    // The counter calls `addButton` only when its value changes, so the first button is made here.
    // In a game for gems the counter must exist by now, because the price is read from it.
    addButton();
    if (roadEnd && *roadEnd > game.data.getTime()) {
        const auto left = body->addAt<Countdown>(TIME, game, *roadEnd, TimeForm::Clock);
        left->addAt<Image>({0, -38}, game.pictures.get("clock"), 0.6F);
    }
    addCloseButton()->sound.clear();
    closeOnTouchBeside(Beside::Lifted);
}

// Once a spin has been made, the window closes without this sound.
void LuckyWheel::onClose() {
    if (!spin_) game.sounds.playSound("ui_card_take");
}

// Builds the button anew each time, since its caption holds the price for the chosen multiplier.
void LuckyWheel::addButton() {
    if (button_) button_->removeSelf();
    const Caption caption = isMoneyGame_ ? gemPrice(spinPrice(game, counter_->value()))
                                         : Caption{.text = game.texts.getText("b_spin_wheel")};
    button_ = body->addAt<BtnNew>({wheelX_, BUTTON_Y}, game, caption, [this] { buy(); });
    button_->name = "spin wheel";
}

void LuckyWheel::buy() {
    const int multiplier = counter_ ? counter_->value() : 1;
    const Price price{.gems = spinPrice(game, multiplier),
                      .itemType = DataSender::type_pay_for,
                      .itemId = "day_game_spin"};
    // Captures nothing: the multiplier and the gems are passed along as they were at the tap. A
    // spin without a price isn't reported.
    const auto reportAndSpin = [](Game& game, int multiplier, int gems) {
        if (gems > 0) {
            game.analytics.send(DataSender::DAY_GAME_PAY_SPIN,
                                {{"count", multiplier}, {"gems", gems}});
        }
        return spinWheel(game, multiplier);
    };
    pay(game, whileOpen, price,
        {Grant(reportAndSpin, multiplier, price.gems), scope,
         [this](const WheelSpin& result) { spin(result); }});
}

// `spin_` is set first because the animation and `onClose` read it. Disabling the counter keeps
// the multiplier that `giveMoney` will show, and keeps `addButton` from putting a new button in
// place of the one that fades out.
void LuckyWheel::spin(const WheelSpin& result) {
    spin_ = result;
    allowClosing(false);
    if (counter_) counter_->disable();
    button_->disable();
    scope.tween(button_, ms(500), {.alpha = 0.1F}).then([this] { button_->removeSelf(); });
    scope.start(showSpin());
}

Task LuckyWheel::showSpin() {
    const auto stopArea = body->add<TouchArea>(Rect::around({}, SIZE));
    co_await wheel_->spin(stopArea);
    game.sounds.playSound("ui_button");
    // The segment is already known, so the moment at which the wheel is stopped has no influence
    // on the prize.
    co_await wheel_->rollTo(wheel_->rotationFor(spin_->segment));
    co_await giveMoney();
}

// ---- showing the steps

Task LuckyWheel::giveMoney() {
    stepsWon_->setStyle(game.texts.brown(44, Face::Counter).fitted(SCORE_WIDTH));
    // Until now this field held a caption; from here on it is a number that counts up.
    stepsWon_->setValue(0);
    co_await animTextFieldNew(scope, stepsWon_, {.amount = spin_->value, .ticks = 15}).steps;
    co_await cheer();
    // With a multiplier of 1, or without a counter, the first count is already the final one.
    const bool isMultiplied = counter_ && counter_->value() > 1;
    if (isMultiplied) {
        game.sounds.playSound("ui_win_exp");
        const Vec2 from = counter_->getCurrentItem()->pointIn(*body);
        game.effects.createEffect(*body, "effMenu", from);
        const auto factor = body->addAt<Text>(from, "X " + std::to_string(counter_->value()),
                                              game.texts.light(34, Face::Counter));
        co_await scope.tween(factor, ms(1000), {.x = SCORE.x, .y = SCORE.y});
        factor->removeSelf();
        game.sounds.playSound("ui_win_exp");
        game.effects.createEffect(*body, "effMenu", SCORE, {.scale = 0.7F});
        // The field already shows `value`, so only the difference is added: with a value of 10 and
        // 30 steps, it counts on by 20 and ends at 30.
        const int addedSteps = spin_->steps - spin_->value;
        co_await animTextFieldNew(scope, stepsWon_, {.amount = addedSteps, .ticks = 30}).steps;
        co_await cheer();
    }
    close();
    onDone_(*spin_);
}

Task LuckyWheel::cheer() {
    game.sounds.playSound("ui_win_exp");
    co_await swell(scope, stepsWon_);
}

}  // namespace ravel
