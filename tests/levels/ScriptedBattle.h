// A small battle with one level script, all skills, and nobody on the field.
#pragma once

#include "battle/Waves.h"
#include "levels/Levels.h"
#include "services/events/BattleEvents.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {

/// The straight road of TestBattle.h with that script and that many small waves.
inline BattleSetup roadWithScript(const std::string& script, std::size_t waves = 2) {
    BattleSetup setup = straightRoad(std::vector<Wave>(waves, {{{ORC, 1}}}));
    setup.rules.Elements = {script};
    return setup;
}

struct ScriptedBattle : TestBattle {
    explicit ScriptedBattle(const std::string& script, std::size_t waves = 2,
                            void (*prepare)(Game&) = registerAll)
        : TestBattle(roadWithScript(script, waves), prepare) {}

    /// Tells the script that this wave, one of twenty, has begun. No enemies come.
    void announce(int wave) {
        game.observer.dispatchEvent(START_WAVE, {wave, 20, battle.setup.level});
    }
    /// Runs the game, and taps through all dialogues.
    void run(int frames) {
        constexpr int BETWEEN_TAPS = 30;
        for (int framesLeft = frames; framesLeft > 0; framesLeft -= BETWEEN_TAPS) {
            if (game.stage.find("tap to go on")) game.tap(SCREEN_CENTRE);
            game.run(std::min(framesLeft, BETWEEN_TAPS));
        }
    }

    static void registerAll(Game& game) {
        skills::registerAll(game);
        levels::registerAll(game);
    }
};

}  // namespace ravel
