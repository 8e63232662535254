// A scene that is shown only once in a save, when the captain kills more than three enemies with
// one shot of his shotgun. A new hat falls on his head, and he keeps it.
#pragma once

namespace ravel {

class GameUnit;

/// Shows the scene and gives the captain the hat. Does nothing if `hero` isn't the captain, or if
/// the scene was shown before. He keeps the hat even if the scene is interrupted.
void callForEncore(GameUnit& hero);

}  // namespace ravel
