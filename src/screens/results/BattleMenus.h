// The windows that lie over a battle: pause, victory in a level, defeat.
#pragma once

#include "model/map/LevelBattle.h"
#include "screens/results/RewardSequence.h"
#include "services/events/ScreenEvents.h"

namespace ravel {

class GameEngine;
struct BattleResult;

/// How far a battle has come when one of these windows opens.
struct BattleState {
    std::string node{}, level{};
    int wave = 1;
    int waveCount = 1;
    int seconds = 0;
    int lives = 0;
    int coins = 0;
    bool hasBossPassed = false;
    bool isResting = false;  ///< that wave hasn't been called
    bool hasBegun = true;    ///< its first wave has come
};
BattleState stateOf(const GameEngine& battle);

class PauseMenu final : public Window {
public:
    /// Holds `pause` until the player goes on.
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
    /// `report` goes along with what the analytics hear of the way out.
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

// These settle a result, and answer what shows it.

Callback settleLevelWin(Game& game, GameEngine& battle, const BattleResult& result);
Callback settleDefeat(Game& game, GameEngine& battle, const BattleResult& result);

}  // namespace ravel
