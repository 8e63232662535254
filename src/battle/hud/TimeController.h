// What a battle shows along the top of the screen: lives, coins and waves, and the buttons for the
// next wave, the speed and the pause. It only shows and passes on. The battle owns it.
#pragma once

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

    /// The share of the rest between two waves that is left.
    void showProgress(double left) { progress_->setProgress(1 - left); }
    void lockAttack();
    void unlockAttack();

private:
    Ref<Counter> addCounter(int place, std::string_view icon);
    Ref<BtnNew> addButton(int place, const std::string& picture, Callback action);
    void setDoubleSpeed(bool isDouble);

    GameEngine& battle_;
    Ref<Group> view_;
    Ref<Counter> lives_, coins_, wave_;
    Ref<BtnNew> attack_, speedUp_, speedDown_;
    Ref<Sprite> progress_;
    float buttonsY_;
};

}  // namespace ravel
