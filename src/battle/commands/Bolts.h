// Lightning that falls on a place: of magic cards, and of wishes.
#pragma once

#include "battle/units/GameUnit.h"

namespace ravel {

inline constexpr std::string_view THUNDER = "magic_lightning";

struct Bolt {
    double damage = 0;
    int stun = 0;
    float radius = 0;
    int team = TEAM_PLAYER;  ///< whose enemies it hits
    float flash = 1;
    std::string_view sound{};     ///< as it comes down
    std::string_view hitSound{};  ///< for everybody whom it hits
};

/// Only seen and heard.
void showBolt(GameEngine& battle, Vec2 place, const Bolt& bolt);
/// Stuns and hurts whoever is there.
void strikeBolt(GameEngine& battle, Vec2 place, const Bolt& bolt);
/// Both, after `delay` ticks: at `target`, wherever he has got to, or without one at the place.
void throwBolt(GameEngine& battle, const GameUnit* target, Vec2 place, const Bolt& bolt, int delay);

}  // namespace ravel
