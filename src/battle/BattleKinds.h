// What data names and upper folders build: spells, status effects and level scripts. They add their
// makers to `game.shared<BattleKinds>()` in their `registerAll`. A name without a maker is a
// warning, and the battle goes on without it.
#pragma once

#include <memory>

#include "engine/Registry.h"

namespace ravel {

class Cast;
class GameEngine;
class GameUnit;
class Record;
class Scope;
class Spell;
struct CastData;

struct BattleKinds {
    /// The entry comes filled up with the spell's own numbers for its level. A maker reads every
    /// key of it but "name", "stars" and "level", and keeps what it needs.
    Registry<std::unique_ptr<Spell>(GameUnit& man, const Record& entry)> spells;
    Registry<std::unique_ptr<Cast>(GameUnit& man, const CastData& data)> casts;
    /// A level's script starts its tasks and listeners in a scope that ends when the level is
    /// unloaded.
    Registry<void(GameEngine& battle, Scope& scope)> elements;
};

}  // namespace ravel
