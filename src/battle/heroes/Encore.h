// A scene that is shown only once in a save, when the captain kills more than three enemies with
// one shot of his shotgun. A new hat falls on his head, and he keeps it.
#pragma once

namespace ravel {

class GameUnit;

/// Does nothing for other heroes, or if the captain has the hat already. He gets it at once, even
/// if the scene is interrupted.
void callForEncore(GameUnit& hero);

}  // namespace ravel
