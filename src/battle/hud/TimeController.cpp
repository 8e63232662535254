/*
 * Builds a group of counters on the left and a group of buttons on the right, and keeps both at
 * the edges when the screen changes. Taps are passed on to the battle. What the buttons then show
 * is set by separate calls: `showSpeed` swaps the two speed buttons, and `lockAttack` and
 * `unlockAttack` move the button for the next wave out and in. A clock task waits for wave 1 and
 * then counts seconds in the battle's scope.
 */
#include "battle/hud/TimeController.h"

#include "battle/GameEngine.h"
#include "battle/Waves.h"
#include "model/levels/BattleSetup.h"
#include "services/Utils.h"
#include "services/analytics/DataSender.h"
#include "services/constants/Colors.h"
#include "services/events/BattleEvents.h"
#include "services/state/GameData.h"
#include "ui/Edges.h"
#include "ui/Sizes.h"

namespace ravel {
namespace {

/// Distance on the screen between neighbouring buttons or counters, and from them to the edges. It
/// stays the same when buttons and counters are scaled.
constexpr float GAP = 5;
constexpr Vec2 BUTTON{72, 76};
constexpr float BUTTONS_Y = BUTTON.y / 2;
constexpr float CLOCK_WIDTH = 170;

}  // namespace

TimeController::TimeController(GameEngine& battle)
    : battle_(battle),
      counters_(battle.scope.own(battle.mcMenuContainer->add<Group>())),
      buttons_(battle.scope.own(battle.mcMenuContainer->add<Group>())) {
    // Counters and buttons must exist before `followScreen` gets its callback, because `layOut`
    // uses all of them.
    addCounters();
    addButtons();
    for (const Ref<Group>& part : {counters_, buttons_})
        battle.room.take(part, ScreenRoom::Use::Staying);
    followScreen(battle.game, *buttons_, [this] { layOut(); });
    battle.scope.start(runClock());
}

void TimeController::addCounters() {
    const auto add = [&](std::string_view icon, float width = Counter::SIZE.x) {
        return counters_->add<Counter>(battle_.game, icon, width);
    };
    lives_ = add("heroDataIcons/maxHp");
    coins_ = add("Coin");
    wave_ = add("wave");
    clock_ = add("small/Timer", CLOCK_WIDTH);
    clock_->isVisible = battle_.setup.rules.isSurvival && battle_.setup.rules.isShowTimer;
    clock_->setText(getTime(battle_.game.texts, 0, {.noTenth = true}));
    // The time is aligned left. Digits have different widths, so a centred time would move with
    // every second.
    const Ref<NumberText>& time = clock_->number();
    // Moves the left end of the text to where it was while centred. A time 60 wide goes from x = 0
    // to x = -30 and looks unmoved. The text must be set before this, since its width is measured
    // here.
    time->x -= time->localBounds().width() / 2;
    time->setStyle(time->style().aligned(Align::Left));
    setLifeCount(battle_.lives());
    coins_->number()->setValue(battle_.money());
    // The handler gets no amount, so `counted` remembers the previous total: going from 100 to 70
    // coins animates a change of -30.
    battle_.moneyChanged.connect(battle_.scope, [this, counted = battle_.money()]() mutable {
        const int change = battle_.money() - counted;
        counted = battle_.money();
        animTextField(battle_.scope, coins_->number(), {.amount = change});
    });
}

void TimeController::addButtons() {
    pause_ = addButton("timeContriller/Pause", [this] { battle_.showPauseMenu(); });
    speedUp_ = addButton("timeContriller/SpeedUp", [this] { setDoubleSpeed(true); });
    speedDown_ = addButton("timeContriller/SpeedDown", [this] { setDoubleSpeed(false); });
    speedDown_->isVisible = false;
    attack_ = addButton("timeContriller/Play", [this] {
        // Whether this call started a wave is read afterwards from the button's disabled state.
        battle_.waves().startNextWave();
        // Ignores further quick taps, because the player means neither the objects below the button
        // nor the next wave.
        const bool hasWaveStarted = attack_->isDisabled();
        if (hasWaveStarted) battle_.game.stage.spendTaps();
    });
    progress_ = battle_.game.effects.createSprite(*buttons_, "newMenu/waveProgress",
                                                  {0, BUTTON.y + 16}, {.scale = 0.7F});
    // Stays invisible until `unlockAttack` fades it in.
    progress_->alpha = 0;
}

Ref<BtnNew> TimeController::addButton(const std::string& picture, Callback action) {
    Ref<BtnNew> button =
        buttons_->addAt<BtnNew>({0, BUTTONS_Y}, battle_.game, picture, std::move(action));
    button->sound = "sndButtonClick";
    return button;
}

// Sets only the horizontal positions of the buttons, because the one for the next wave may be
// moving up or down.
void TimeController::layOut() {
    const ScreenGeometry& screen = battle_.game.screen;
    const float edge = screen.SAFE_X + GAP;
    counters_->setPosition({screen.left() + edge, GAP});
    counters_->setScale(displayScale(screen));
    float x = 0;
    for (const auto& counter : {lives_, coins_, wave_, clock_}) {
        const float width = counter == clock_ ? CLOCK_WIDTH : Counter::SIZE.x;
        counter->setPosition({x + width / 2, Counter::SIZE.y / 2});
        // Positions inside the group are scaled with it, so the gap is divided by the scale. At
        // scale 0.5 it is 10 units here and 5 on the screen. The scale must therefore be set
        // before this loop.
        x += width + GAP / counters_->xScale;
    }

    buttons_->setPosition({screen.right() - edge, GAP});
    buttons_->setScale(displayScale(screen) * thumbScale(screen));
    const float step = BUTTON.x + GAP / buttons_->xScale;
    // The group's origin is its right edge, so the buttons go left from there. At scale 1 their
    // middles are at -36, -113 and -190. Both speed buttons share one place, because only one of
    // them is shown.
    pause_->x = -BUTTON.x / 2;
    speedUp_->x = pause_->x - step;
    speedDown_->x = speedUp_->x;
    attack_->x = speedUp_->x - step;
    progress_->x = attack_->x;
}

Vec2 TimeController::getAttackPosition() const {
    // Uses the resting height instead of `attack_->y`, which changes while the button moves and
    // stays above the edge while it is locked.
    return buttons_->localToContent({attack_->x, BUTTONS_Y});
}

Task TimeController::runClock() {
    Game& game = battle_.game;
    // Until wave 1 starts, the time stays at 0. The task then ends, but the repeating callback it
    // has registered goes on in the battle's scope.
    co_await game.observer.heard(START_WAVE,
                                 [](const WaveStart& start) { return start.wave == 1; });
    battle_.scope.every(ticks(FRAMES_PER_SECOND), [this, &game] {
        ++seconds_;
        game.data.score = seconds_;
        clock_->setText(getTime(game.texts, seconds_, {.noTenth = true}));
        game.observer.dispatchEvent(TIME_PASS, {battle_.setup.node, battle_.setup.level, seconds_});
    });
}

void TimeController::setWave(int wave, int waveCount) {
    // Survival has no last wave to show: the counter says "3" there, and "3/10" in a level with
    // ten waves.
    const std::string total = battle_.setup.rules.isSurvival ? "" : "/" + std::to_string(waveCount);
    wave_->setText(std::to_string(wave) + total);
}

void TimeController::setDoubleSpeed(bool isDouble) {
    // Doesn't touch the buttons. `showSpeed` takes their state from the battle's speed.
    battle_.setSpeed(isDouble ? Speed::Double : Speed::Normal);
    battle_.report(isDouble ? DataSender::SPEED_UP : DataSender::SPEED_DOWN);
}

void TimeController::showSpeed() {
    const bool isDouble = battle_.speed() == Speed::Double;
    speedUp_->isVisible = !isDouble;
    speedDown_->isVisible = isDouble;
}

void TimeController::animateMoney() { pulse(coins_, 0.8F, 2); }

void TimeController::animateLifes() {
    lives_->tint = LOSS_COLOR;
    pulse(lives_, 1.25F, 4).then([lives = lives_] { lives->tint = WHITE; });
}

Handle TimeController::pulse(const Ref<Counter>& counter, float scale, int runs) {
    // A pulse may interrupt another one halfway. Without this reset, the new one would start from
    // the size reached so far and return to it. Callers pass an even number of runs, so that the
    // last run leads back to scale 1.
    counter->stopTweens();
    counter->setScale(1);
    return battle_.scope.tween(counter, ms(200), {.scale = scale},
                               {.runs = runs, .isPingPong = true});
}

void TimeController::lockAttack() {
    // Locked first, so that the button takes no taps while it is still fading out. Tweens of an
    // earlier `unlockAttack` are stopped, because they would change the same height and alpha.
    attack_->lock();
    attack_->stopTweens();
    progress_->stopTweens();
    battle_.scope.tween(attack_, ms(500), {.y = -BUTTON.y, .alpha = 0}, {.ease = Ease::inBack});
    battle_.scope.tween(progress_, ms(300), {.alpha = 0});
}

void TimeController::unlockAttack() {
    attack_->lock(false);
    attack_->stopTweens();
    progress_->stopTweens();
    battle_.scope.tween(attack_, ms(500), {.y = BUTTONS_Y, .alpha = 1}, {.ease = Ease::outBack});
    // The delay lets the button come most of the way before the progress appears below it.
    battle_.scope.tween(progress_, ms(300), {.alpha = 0.85F}, {.delay = 300});
}

}  // namespace ravel
