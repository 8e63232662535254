// Spells, status effects and magic cards.
#pragma once

namespace ravel {
class Game;
}

namespace ravel::skills {

/// Registers all of them in the game's `BattleKinds`.
void registerAll(Game& game);

}  // namespace ravel::skills
