// The upper edge of a battle's screen: lives, coins, wave and time, and the buttons for the next
// wave, the speed and the pause. Also counts the battle's seconds. Owned by the battle.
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
    /// Shows the player that he has too few coins.
    void animateMoney();
    /// Shows the player that he has lost lives.
    void animateLifes();
    /// Seconds of battle time since wave 1 started.
    int seconds() const { return seconds_; }
    /// Shows the button for the other speed.
    void showSpeed();

    /// Hides all counters and buttons while the token exists, to make room for something else.
    [[nodiscard]] Token hide() { return hidden_.take(); }

    /// `left` is the remaining share of the pause between two waves.
    void showProgress(double left) { progress_->setProgress(1 - left); }
    void lockAttack();
    void unlockAttack();

    // Positions on the screen, for lessons that point at these controls.
    /// Returns the position of the button for the next wave, even if the button is hidden.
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
    Ref<Group> counters_;  // relative to the top left corner
    Ref<Group> buttons_;   // relative to the top right corner, at a distance of `GAP`
    Ref<Counter> lives_, coins_, wave_, clock_;
    Ref<BtnNew> pause_, attack_, speedUp_, speedDown_;
    Ref<Sprite> progress_;
    Hold hidden_{[this](bool isHeld) { counters_->isVisible = buttons_->isVisible = !isHeld; }};
    int seconds_ = 0;
};

}  // namespace ravel
