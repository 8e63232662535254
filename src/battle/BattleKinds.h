// Registries of skills, status effects, magic cards and level scripts, which upper folders create
// and data refers to by name. The function `registerAll` of an upper folder fills them through
// `game.shared<BattleKinds>()`. If a name is missing, the game logs a warning, and the battle
// continues without it.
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

/// What a skill, card or script adds to the field. It is loaded before the battle is shown.
/// Otherwise its pictures would appear some frames late.
struct Preloads {
    std::vector<std::string> figures{};
    std::vector<std::string> sheets{};
    std::vector<int> units{};          ///< including everything that these units add
    std::vector<std::string> files{};  ///< large pictures
};

struct BattleKinds {
    /// `entry` also contains the skill's default values for its level. The function must read all
    /// keys except "name", "stars" and "level".
    Registry<std::unique_ptr<Spell>(GameUnit& man, const Record& entry)> spells;
    Registry<std::unique_ptr<Cast>(GameUnit& man, const CastData& data)> casts;
    /// Casts a magic card; `numbers` are its values for the card's level. If a card is cast with
    /// one tap, its function must ignore `place`.
    Registry<void(GameEngine& battle, const Record& numbers, Vec2 place)> magic;
    /// Starts the tasks and listeners of a level's script. They must use `scope`, which ends when
    /// the level is unloaded.
    Registry<void(GameEngine& battle, Scope& scope)> elements;
    /// Contains, by name, the skills, cards and scripts that add something to the field. Most add
    /// nothing and have no entry. If a skill's data has the key `type`, units of this type are
    /// loaded even without an entry.
    std::map<std::string, Preloads, std::less<>> preloads;
};

}  // namespace ravel
