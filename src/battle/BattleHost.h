// What a battle wants from the screens around it. The application hands one in; this class itself
// is the host of a battle that nobody watches.
#pragma once

#include <string>

#include "engine/Token.h"

namespace ravel {

class GameEngine;

struct BattleResult {
    bool isWon = false;
    int monstersTotal = 0;  ///< lives at the start
    int lives = 0;
};

struct BattleMusic {
    std::string start = "orcs_forest_prebattle_final.mp3";
    std::string game = "orcs_forest_battle_final.mp3";
    std::string last;  ///< for the last wave; empty: no change
};

class BattleHost {
public:
    virtual ~BattleHost() = default;

    virtual BattleMusic music() const { return {}; }
    /// The battle stands until `pause` is dropped.
    virtual void showPauseMenu(GameEngine& /*battle*/, const Token& /*pause*/) {}
    /// The level is unloaded by now; the battle's layers and clock are still there.
    virtual void showResult(GameEngine& /*battle*/, const BattleResult& /*result*/) {}
};

}  // namespace ravel
