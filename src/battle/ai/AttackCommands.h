// Attacks of units: blows, shots and magic. An `AttackCommand` is read once from the data of a unit
// or skill and can be used many times. Projectiles belong to the battle, so they hit even if the
// attacker has died meanwhile.
#pragma once

#include "battle/ai/AIManager.h"
#include "engine/Record.h"

namespace ravel {

class GameUnit;

class AttackCommand {
public:
    /// The key "command" in the record is the kind of attack; each kind reads its own keys. Throws
    /// DataError if the kind is unknown.
    explicit AttackCommand(Record record);

    /// By default, the unit's current target and a new random damage are used.
    void execute(GameUnit& man, GameUnit* target = nullptr,
                 std::optional<double> damage = {}) const;

    /// Read by the shooting states: a sound, and its delay in ticks after the start of the clip.
    std::optional<std::string> sound;
    int soundTime = 0;

    using Strike = std::function<void(GameUnit& man, GameUnit* target, double damage)>;

private:
    Strike strike_;
};

/// Returns the unit's ranged attack. Throws DataError if it has none.
AttackCommand distAttackOf(const GameUnit& man);

/// The random damage is chosen with the first call and used for all later ones. `command` must
/// exist as long as the action.
Action ActAttack(GameUnit& man, const AttackCommand& command, GameUnit& target);

}  // namespace ravel
