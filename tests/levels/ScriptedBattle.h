// A small battle with one script, all skills, and nobody on the field.
#pragma once

#include "battle/Waves.h"
#include "levels/Levels.h"
#include "services/events/BattleEvents.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {

/// The straight road with that script, and so many small waves.
inline BattleSetup roadWithScript(const std::string& script, std::size_t waves = 2) {
    BattleSetup setup = straightRoad(std::vector<Wave>(waves, {{{ORC, 1}}}));
    setup.rules.Elements = {script};
    return setup;
}

struct ScriptedBattle : TestBattle {
    explicit ScriptedBattle(const std::string& script, std::size_t waves = 2,
                            void (*prepare)(Game&) = registerAll)
        : TestBattle(roadWithScript(script, waves), prepare) {}

    /// As if that wave of twenty had been called. Nobody comes.
    void announce(int wave) {
        game.observer.dispatchEvent(START_WAVE, {wave, 20, battle.setup.level});
    }
    /// Taps every dialogue away.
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
