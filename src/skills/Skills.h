// Spells, status effects and magic cards.
#pragma once

namespace ravel {
class Game;
}

namespace ravel::skills {

/// Makes them known to the game's battles.
void registerAll(Game& game);

}  // namespace ravel::skills
