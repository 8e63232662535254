// Puts up what a field shows before anybody is on it, the ground and its decorations, and has the
// pictures of all who will come read in the background.
#pragma once

#include "model/levels/BattleSetup.h"

namespace ravel {

class Game;
class GameEngine;
struct ScreenGeometry;

/// The same, with a pause in the waves where a type is asked for that no unit has.
BattleSetup withoutUnknownUnits(const Game& game, BattleSetup setup);

void loadLevel(GameEngine& battle);

/// Whether the screen shows more than the field's picture.
bool isBeyondField(const ScreenGeometry& screen);

/// For scripts: loops of "backs/" that appear on the ground one after another, two ticks apart.
void addBackAnim(GameEngine& battle, const std::vector<Field::Decoration>& row);

}  // namespace ravel
