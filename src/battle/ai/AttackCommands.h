// The blows and shots of units. A command is what a unit's definition, or a spell's entry, says
// about an attack; it is read once and then serves for any number of them. What it launches belongs
// to the battle, and lands though the attacker has fallen.
#pragma once

#include "battle/ai/AIManager.h"
#include "engine/Record.h"

namespace ravel {

class GameUnit;

class AttackCommand {
public:
    /// "command" names the kind, which reads its own keys; any other is a DataError.
    explicit AttackCommand(Record record);

    /// Without a target it takes the unit's, and without a damage it rolls the unit's.
    void execute(GameUnit& man, GameUnit* target = nullptr,
                 std::optional<double> damage = {}) const;

    /// For the state that shoots: a sound, and the ticks from the start of the clip until it plays.
    std::optional<std::string> sound;
    int soundTime = 0;

    using Strike = std::function<void(GameUnit& man, GameUnit* target, double damage)>;

private:
    Strike strike_;
};

/// What it shoots with; a DataError if it has nothing.
AttackCommand distAttackOf(const GameUnit& man);

/// The damage is rolled at the first call and stays for later ones. `command` must last.
Action ActAttack(GameUnit& man, const AttackCommand& command, GameUnit& target);

}  // namespace ravel
