#include "battle/hud/TimeController.h"

#include "battle/GameEngine.h"
#include "battle/Waves.h"
#include "ui/Edges.h"

namespace ravel {
namespace {

constexpr float GAP = 5;
constexpr Vec2 BUTTON{64, 68};

}  // namespace

TimeController::TimeController(GameEngine& battle)
    : battle_(battle),
      view_(battle.scope.own(battle.mcMenuContainer->add<Group>())),
      buttonsY_(GAP + BUTTON.y / 2) {
    lives_ = addCounter(0, "heroDataIcons/maxHp");
    coins_ = addCounter(1, "Coin");
    wave_ = addCounter(2, "wave");
    setLifeCount(battle.lives());
    const auto showMoney = [this] { coins_->setText(std::to_string(battle_.money())); };
    showMoney();
    battle.moneyChanged.connect(battle.scope, showMoney);

    addButton(0, "timeContriller/Pause", [this] { battle_.showPauseMenu(); });
    speedUp_ = addButton(1, "timeContriller/SpeedUp", [this] { setDoubleSpeed(true); });
    speedDown_ = addButton(1, "timeContriller/SpeedDown", [this] { setDoubleSpeed(false); });
    speedDown_->isVisible = false;
    attack_ = addButton(2, "timeContriller/Play", [this] { battle_.waves().startNextWave(); });
    progress_ = battle.game.effects.createSprite(*view_, "newMenu/waveProgress",
                                                 attack_->position() + Vec2{0, BUTTON.y / 2 + 12},
                                                 {.scale = 0.7F});
    progress_->alpha = 0;
    keepAtEdge(battle.game, *progress_, Edge::Right);
}

Ref<Counter> TimeController::addCounter(int place, std::string_view icon) {
    const ScreenGeometry& screen = battle_.game.screen;
    const float left =
        screen.left() + screen.SAFE_X + GAP + static_cast<float>(place) * (Counter::SIZE.x + GAP);
    auto counter = view_->addAt<Counter>(Vec2{left, GAP} + Counter::SIZE / 2, battle_.game, icon);
    keepAtEdge(battle_.game, *counter, Edge::Left);
    return counter;
}

Ref<BtnNew> TimeController::addButton(int place, const std::string& picture, Callback action) {
    const ScreenGeometry& screen = battle_.game.screen;
    const float right =
        screen.right() - screen.SAFE_X - GAP - static_cast<float>(place) * (BUTTON.x + GAP);
    Ref<BtnNew> button = view_->addAt<BtnNew>({right - BUTTON.x / 2, buttonsY_}, battle_.game,
                                              picture, std::move(action));
    button->sound = "sndButtonClick";
    keepAtEdge(battle_.game, *button, Edge::Right);
    return button;
}

void TimeController::setWave(int wave, int waveCount) {
    const std::string total = battle_.setup.rules.isSurvival ? "" : "/" + std::to_string(waveCount);
    wave_->setText(std::to_string(wave) + total);
}

void TimeController::setDoubleSpeed(bool isDouble) {
    battle_.setSpeed(isDouble ? Speed::Double : Speed::Normal);
    speedUp_->isVisible = !isDouble;
    speedDown_->isVisible = isDouble;
}

void TimeController::animateMoney() {
    coins_->stopTweens();
    coins_->setScale(1);
    battle_.scope.tween(coins_, ms(200), {.scale = 0.8F}, {.runs = 2, .isPingPong = true});
}

void TimeController::lockAttack() {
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
    battle_.scope.tween(attack_, ms(500), {.y = buttonsY_, .alpha = 1}, {.ease = Ease::outBack});
    battle_.scope.tween(progress_, ms(300), {.alpha = 0.85F}, {.delay = 300});
}

}  // namespace ravel
