// Makes fun of a defeat: the field turns grey, slows down and grows, and a short text covers it.
#pragma once

#include "engine/Handle.h"

namespace ravel {

class GameEngine;

/// Calls `done` once the field looks as before. Until then the player can't touch anything.
void showWasted(GameEngine& battle, const Callback& done);

}  // namespace ravel
