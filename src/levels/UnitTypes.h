// Numbers of the unit types that level scripts use, as in data/units/.
#pragma once

namespace ravel::levels {

inline constexpr int DOG = 1, SHEEP = 2, PANDA = 39;
inline constexpr int KNIGHT = 100;
inline constexpr int FANFARE = 1001;  ///< the captain, the first hero
inline constexpr int TAMSIN = 36;     ///< the princess
/// Sir Dunstan: searching for the princess, guarding the captain, and in polished armour.
inline constexpr int DUNSTAN = 101, DUNSTAN_ON_GUARD = 104, DUNSTAN_POLISHED = 8;

inline constexpr int SMALL_ORC = 41, SNEAKY_ORC = 42, ARMOURED_ORC = 43;
inline constexpr int SMALL_MINOTAUR = 49, MINOTAUR = 51, ORC_KING = 53, HORACE = 12;
inline constexpr int SMALL_TREE = 59;
inline constexpr int SMALL_SPIDER = 81, WIDOW = 82, TRAVELLER = 83, GREEN_SPIDER = 85, LADY = 86;
inline constexpr int STARFISH = 91;
inline constexpr int DUSK_ELF = 139, QUEENS_BROTHER = 14;

}  // namespace ravel::levels
