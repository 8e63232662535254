// The names of the clips that every figure of a fighter has.
#pragma once

#include <array>
#include <string_view>

namespace ravel {

inline constexpr std::string_view ANIM_STAY = "stay";
inline constexpr std::string_view ANIM_RUN = "run";
inline constexpr std::string_view ANIM_DEATH = "death";
inline constexpr std::string_view ANIM_WAIT = "wait";
inline constexpr std::string_view ANIM_ATTACK1 = "melee";
inline constexpr std::string_view ANIM_ATTACK_HAND = "meleeHand";  ///< of a hero without a sword
inline constexpr std::string_view ANIM_ATTACK2 = "dist";
inline constexpr std::string_view ANIM_CAST = "cast";
inline constexpr std::string_view ANIM_CAST2 = "cast2";
inline constexpr std::string_view ANIM_CAST3 = "cast3";
/// Only some creatures race, spin or die in their shells.
inline constexpr std::string_view ANIM_RUN_FAST = "runFast";
inline constexpr std::string_view ANIM_DEATH2 = "death2";
/// A unit that plays one of these does not fall back to standing at its end.
inline constexpr std::array NOT_GO_STAY_ANIM{ANIM_STAY, ANIM_RUN, ANIM_DEATH};

constexpr bool isMeleeSwing(std::string_view clip) {
    return clip == ANIM_ATTACK1 || clip == ANIM_ATTACK_HAND;
}

}  // namespace ravel
