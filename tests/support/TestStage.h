// Clocks, a scope and a stage, for tests of the engine that need no game.
#pragma once

#include <gmock/gmock.h>

#include "engine/Log.h"
#include "engine/Stage.h"

namespace ravel {

struct TestStage : testing::Test {
    Log log;
    Clock frameClock{log};
    Clock tickClock{log};
    Ref<Stage> stage = std::make_shared<Stage>(frameClock);
    Scope scope{tickClock, frameClock};

    /// Steps both clocks.
    void run(int steps) {
        for (int step = 0; step < steps; ++step) {
            frameClock.step();
            tickClock.step();
            stage->look();
        }
    }
};

}  // namespace ravel
