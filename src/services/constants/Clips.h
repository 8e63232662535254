// The names of the clips (animations) that the figures of fighters have.
#pragma once

#include <array>
#include <string_view>

namespace ravel {

inline constexpr std::string_view ANIM_STAY = "stay";
inline constexpr std::string_view ANIM_RUN = "run";
inline constexpr std::string_view ANIM_DEATH = "death";
inline constexpr std::string_view ANIM_WAIT = "wait";
inline constexpr std::string_view ANIM_ATTACK1 = "melee";
inline constexpr std::string_view ANIM_ATTACK_HAND = "meleeHand";  ///< for a hero without a sword
inline constexpr std::string_view ANIM_ATTACK2 = "dist";
inline constexpr std::string_view ANIM_CAST = "cast";
inline constexpr std::string_view ANIM_CAST2 = "cast2";
inline constexpr std::string_view ANIM_CAST3 = "cast3";
/// Only some figures have these two clips: for creatures that race, spin or die in their shells.
inline constexpr std::string_view ANIM_RUN_FAST = "runFast";
inline constexpr std::string_view ANIM_DEATH2 = "death2";
/// After one of these clips, a unit doesn't return to ANIM_STAY by itself.
inline constexpr std::array NOT_GO_STAY_ANIM{ANIM_STAY, ANIM_RUN, ANIM_DEATH};

constexpr bool isMeleeSwing(std::string_view clip) {
    return clip == ANIM_ATTACK1 || clip == ANIM_ATTACK_HAND;
}

}  // namespace ravel
