// Builds the ground and decorations of a field, and preloads in the background the pictures of
// everything that can appear.
#pragma once

#include "model/levels/BattleSetup.h"

namespace ravel {

class Game;
class GameEngine;
struct ScreenGeometry;

/// Returns the setup without enemies whose type doesn't exist; a pause replaces each of them. The
/// missing types are logged.
BattleSetup withoutUnknownUnits(const Game& game, BattleSetup setup);

void loadLevel(GameEngine& battle);

/// Returns the visible width of the field on each side of the design area. On wide screens, the
/// groves at the edges don't count.
float openIndent(const ScreenGeometry& screen);

/// Used by scripts. Adds looped animations from "backs/" to the ground, one every two ticks.
void addBackAnim(GameEngine& battle, const std::vector<Field::Decoration>& row);

}  // namespace ravel
