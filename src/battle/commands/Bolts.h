// Lightning from the sky that stuns and hurts units. Magic cards and wishes use it.
#pragma once

#include "battle/units/GameUnit.h"

namespace ravel {

inline constexpr std::string_view THUNDER = "magic_lightning";

struct Bolt {
    double damage = 0;
    int stun = 0;
    float radius = 0;
    int team = TEAM_PLAYER;  ///< its enemies are hit
    float flash = 1;
    std::string_view sound{};     ///< played when the lightning comes down
    std::string_view hitSound{};  ///< played for each unit that is hit
};

/// Only shows the lightning and plays its sound.
void showBolt(GameEngine& battle, Vec2 place, const Bolt& bolt);
/// Stuns and hurts the enemies around `place`.
void strikeBolt(GameEngine& battle, Vec2 place, const Bolt& bolt);
/// Shows the lightning after `delay` ticks, then hits the units there. It follows `target`; if that
/// is null, it strikes at `place`.
void throwBolt(GameEngine& battle, const GameUnit* target, Vec2 place, const Bolt& bolt, int delay);

}  // namespace ravel
