// What makes fun of a defeat: the field grows grey, slow and large, and two words say it all.
#pragma once

#include "engine/Handle.h"

namespace ravel {

class GameEngine;

/// Calls back once the field is as it was. Nothing can be touched until then.
void showWasted(GameEngine& battle, const Callback& done);

}  // namespace ravel
