// How long the offers of the map run and keep away: tests have to wait for them.
#pragma once

#include "engine/Record.h"
#include "support/TestGame.h"

namespace ravel {

/// At most, by that name in `durations` of data/shop/offerRules.json.
inline Seconds longest(const Game& game, const char* duration) {
    const Record rules = Record::load(game.folders.data + "/shop/offerRules.json");
    const Record time = rules["durations"][duration];
    return time.get<int>("time") + time.get("random", 0);
}

}  // namespace ravel
