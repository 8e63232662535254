// What data names and upper folders build: spells, status effects, magic cards and level scripts.
// They add their makers to `game.shared<BattleKinds>()` in their `registerAll`. A name without a
// maker is a warning, and the battle goes on without it.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Registry.h"

namespace ravel {

class Cast;
class GameEngine;
class GameUnit;
class Record;
class Scope;
class Spell;
struct CastData;

/// What a spell, a status effect, a card or a script puts on the field beside its own unit. It is
/// read behind the curtain; a picture that is first asked for in a fight comes some frames late.
struct Brings {
    std::vector<std::string> figures{};
    std::vector<std::string> sheets{};
    std::vector<int> units{};          ///< with all that they bring in turn
    std::vector<std::string> files{};  ///< large pictures
};

struct BattleKinds {
    /// The entry comes filled up with the spell's own numbers for its level. A maker reads every
    /// key of it but "name", "stars" and "level", and keeps what it needs.
    Registry<std::unique_ptr<Spell>(GameUnit& man, const Record& entry)> spells;
    Registry<std::unique_ptr<Cast>(GameUnit& man, const CastData& data)> casts;
    /// Casts the magic card of that name, with its numbers for the card's level. Cards that are
    /// cast by one tap are given no place of their own.
    Registry<void(GameEngine& battle, const Record& numbers, Vec2 place)> magic;
    /// A level's script starts its tasks and listeners in a scope that ends when the level is
    /// unloaded.
    Registry<void(GameEngine& battle, Scope& scope)> elements;
    /// By the name of the spell, status effect, card or script; most bring nothing. The unit that a
    /// spell's entry names as its `type` comes by itself.
    std::map<std::string, Brings, std::less<>> brings;
};

}  // namespace ravel
