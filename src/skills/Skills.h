// Spells, status effects and magic cards.
#pragma once

namespace ravel {
class Game;
}

namespace ravel::skills {

/// Registers all skills, status effects and magic cards in the game's `BattleKinds`.
void registerAll(Game& game);

}  // namespace ravel::skills
