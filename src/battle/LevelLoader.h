// Puts up what a field shows before anybody is on it, the ground and its decorations, and has the
// pictures of all who will come read in the background.
#pragma once

#include "model/levels/BattleSetup.h"

namespace ravel {

class Game;
class GameEngine;
struct ScreenGeometry;

/// Returns the setup with a pause for every enemy of its waves whose type doesn't exist, and logs
/// these types.
BattleSetup withoutUnknownUnits(const Game& game, BattleSetup setup);

void loadLevel(GameEngine& battle);

/// How far beside the design area the field is seen, clear of the groves that edge it on a wide
/// screen.
float openIndent(const ScreenGeometry& screen);

/// For scripts: loops of "backs/" that appear on the ground one after another, two ticks apart.
void addBackAnim(GameEngine& battle, const std::vector<Field::Decoration>& row);

}  // namespace ravel
