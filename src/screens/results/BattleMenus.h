// The windows that open over a battle: pause, victory in a level, and defeat.
#pragma once

#include "model/map/LevelBattle.h"
#include "screens/results/RewardSequence.h"
#include "services/events/ScreenEvents.h"

namespace ravel {

class GameEngine;
struct BattleResult;

/// The state of the battle when it was paused or decided.
struct BattleState {
    std::string node{}, level{};
    int wave = 1;
    int waveCount = 1;
    int seconds = 0;
    int lives = 0;
    int coins = 0;
    bool hasBossPassed = false;
    bool isResting = false;  ///< the wave with the number `wave` hasn't begun
    bool hasBegun = true;    ///< the first wave has begun
};
BattleState stateOf(const GameEngine& battle);

class PauseMenu final : public Window {
public:
    /// Keeps the battle paused with `pause` until the window closes.
    PauseMenu(Game& game, BattleState state, Token pause);

private:
    void addButtons();
    void restart();
    void quit();
    void leaveFor(ScreenId screen);
    void onClose() override;

    const BattleState state_;
    Handle pause_;
    Scope choosing_;
};

class WinMenu final : public RewardSequence {
public:
    /// `report` is sent to the analytics when the player presses a button.
    WinMenu(Game& game, const LevelWin& win, const Facts& report = {});

private:
    Task play(LevelWin win);
    void explainNoPrize();
};

class LoseMenu final : public RewardSequence {
public:
    LoseMenu(Game& game, const BattleState& state);

private:
    Task play();
};

// Each of these functions handles the end of a battle, and returns the function that shows the
// result.

Callback settleLevelWin(Game& game, GameEngine& battle, const BattleResult& result);
Callback settleDefeat(Game& game, GameEngine& battle, const BattleResult& result);

}  // namespace ravel
