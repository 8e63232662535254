// Who plays the levels in tests: a new game with all scripts, and somebody who does as he is told.
#pragma once

#include "battle/Waves.h"
#include "levels/Levels.h"
#include "model/levels/LevelDefinitions.h"
#include "model/levels/Loadout.h"
#include "services/constants/NewGame.h"
#include "services/saves/LoadSave.h"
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

/// He taps and drags as the hand does, and taps on when he is told to. Left alone, he calls a wave.
struct Pupil {
    NewGame& game;
    GameEngine& battle;

    void play(int frames) {
        for (; frames > 0; frames -= 22) {
            if (game.stage.find("tap to go on")) game.tap(SCREEN_CENTRE);
            const Ref<Node> hand = game.stage.find("hand");
            const Vec2 start = hand ? hand->localToContent({}) : Vec2{};
            game.run(std::min(frames, 22));
            if (!hand && battle.tickCount() > 60) battle.waves().startNextWave();
            if (!hand) continue;
            game.stage.touch(Touch::Phase::Began, 0, start);
            const Vec2 end = hand->isRemoved() ? start : hand->localToContent({});
            game.stage.touch(Touch::Phase::Moved, 0, end);
            game.stage.touch(Touch::Phase::Ended, 0, end);
        }
    }
    bool playUntil(const std::function<bool()>& condition, int limit = 20'000) {
        for (; limit > 0 && !condition(); limit -= 22) play(22);
        return condition();
    }
};

}  // namespace ravel
