// How long the offers of the map run and stay away, for tests that have to wait for them.
#pragma once

#include "engine/Record.h"
#include "support/TestGame.h"

namespace ravel {

/// The longest time that data/shop/offerRules.json allows for an entry of its `durations`.
inline Seconds longest(const Game& game, const char* duration) {
    const Record rules = Record::load(game.folders.data + "/shop/offerRules.json");
    const Record time = rules["durations"][duration];
    return time.get<int>("time") + time.get("random", 0);
}

}  // namespace ravel
