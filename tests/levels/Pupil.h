// A new game with all scripts, and a player who does what the lessons show.
#pragma once

#include "battle/Waves.h"
#include "levels/Levels.h"
#include "model/levels/LevelDefinitions.h"
#include "model/levels/Loadout.h"
#include "services/constants/NewGame.h"
#include "services/saves/LoadSave.h"
#include "support/CopyHand.h"
#include "support/TestBattle.h"

namespace ravel {

inline BattleSetup setupOfLevel(Game& game, const std::string& level = FIRST_LEVEL) {
    return setupFor(game, game.levelDefinitions.planOf(level));
}

struct NewGame : TestGame {
    NewGame() {
        levels::registerAll(*this);
        saves.init();
    }
};

/// A player who copies the hand of the lessons. If none is shown for a while, he calls the next
/// wave.
struct Pupil {
    NewGame& game;
    GameEngine& battle;
    Copier copier{game};
    int framesWithoutHand = 0;

    void play(int frames) {
        for (int frame = 0; frame < frames; ++frame) {
            copier.watch(1);
            const bool isHandShown = game.stage.find("hand") != nullptr;
            framesWithoutHand = isHandShown ? 0 : framesWithoutHand + 1;
            const bool hasNothingToCopy = framesWithoutHand > 20 && battle.tickCount() > 60;
            if (hasNothingToCopy) battle.waves().startNextWave();
        }
    }
    bool playUntil(const std::function<bool()>& condition, int limit = 20'000) {
        for (int frame = 0; frame < limit && !condition(); ++frame) play(1);
        return condition();
    }
};

}  // namespace ravel
