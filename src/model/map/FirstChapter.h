// The battles that can be played until the world map, the prizes and the deck screen exist, and the
// way into them.
#pragma once

#include <string>
#include <vector>

namespace ravel {

class Game;
struct NodeData;

std::vector<const NodeData*> firstChapter(const Game& game);

/// Asks for the battle screen with that level of the map, or else with the battle of that name.
void startBattle(Game& game, const std::string& level);

}  // namespace ravel
