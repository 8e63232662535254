// The battles that can be played until the world map, the prizes and the deck screen exist, and the
// way into them.
#pragma once

#include <string>
#include <vector>

namespace ravel {

class Game;
struct NodeData;

std::vector<const NodeData*> firstChapter(const Game& game);

/// Whether there is such a level of the map, or else a battle of that name.
bool hasBattle(const Game& game, const std::string& level);
/// Asks for the battle screen with it.
void startBattle(Game& game, const std::string& level);

}  // namespace ravel
