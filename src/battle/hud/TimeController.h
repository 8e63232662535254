// What a battle shows along the top of the screen: lives, coins, waves and the time, and the
// buttons for the next wave, the speed and the pause. It shows, passes on, and counts the battle's
// seconds. The battle owns it.
#pragma once

#include "engine/Token.h"
#include "ui/BtnNew.h"
#include "ui/Counter.h"

namespace ravel {

class GameEngine;

class TimeController {
public:
    explicit TimeController(GameEngine& battle);

    void setLifeCount(int lives) { lives_->setText(std::to_string(lives)); }
    void setWave(int wave, int waveCount);
    /// Points out that the coins don't suffice.
    void animateMoney();
    /// Shows that lives were lost.
    void animateLifes();
    /// Battle time since wave 1 was called.
    int seconds() const { return seconds_; }
    /// Shows the button that fits the battle's speed.
    void showSpeed();

    /// Hides all of this while the token lives, for what is shown in its place.
    [[nodiscard]] Token hide() { return hidden_.take(); }

    /// The share of the rest between two waves that is left.
    void showProgress(double left) { progress_->setProgress(1 - left); }
    void lockAttack();
    void unlockAttack();

    // For lessons, which point at them; places are on the screen.
    /// The button for the next wave, where it is while it is shown.
    Vec2 getAttackPosition() const;
    float getButtonScale() const { return buttons_->xScale; }
    Rect getButtonsArea() const { return buttons_->contentBounds(); }
    Rect getPauseArea() const { return pause_->contentBounds(); }
    Vec2 getMoneyPosition() const { return coins_->text().localToContent({}); }

private:
    void addCounters();
    void addButtons();
    Ref<BtnNew> addButton(const std::string& picture, Callback action);
    void layOut();
    void setDoubleSpeed(bool isDouble);
    Handle pulse(const Ref<Counter>& counter, float scale, int runs);
    Task runClock();

    GameEngine& battle_;
    Ref<Group> counters_;  // from the top left corner
    Ref<Group> buttons_;   // from the top right corner, of which they keep `GAP`
    Ref<Counter> lives_, coins_, wave_, clock_;
    Ref<BtnNew> pause_, attack_, speedUp_, speedDown_;
    Ref<Sprite> progress_;
    Hold hidden_{[this](bool isHeld) { counters_->isVisible = buttons_->isVisible = !isHeld; }};
    int seconds_ = 0;
};

}  // namespace ravel
