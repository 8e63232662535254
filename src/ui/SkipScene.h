// The player's way past what he is told. A scene is whatever goes on without a gap: dialogue, the
// dark bars over a battle, and both by turns. While a part of it is shown, a button skips all of
// it; whoever tells a part says so, and cuts it short.
#pragma once

#include "engine/Task.h"
#include "engine/Token.h"
#include "model/Game.h"

namespace ravel {

/// A part of a scene goes on for as long as it is held. One that begins in the frame in which
/// another has ended belongs to the same scene, unless `isNew`.
[[nodiscard]] Token tellScene(Game& game, bool isNew = false);

void skipScene(Game& game);
/// Until the last part of the scene is over.
bool isSceneSkipped(Game& game);
/// At once if it is skipped already.
Wait sceneSkipped(Game& game);

/// The button, at the top of that layer for as long as one waits. `done` follows its tap.
Wait skipButton(Game& game, Group& layer);

}  // namespace ravel
