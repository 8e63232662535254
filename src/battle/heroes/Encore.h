// A scene that comes once in the life of a save, after a shotgun blast of the captain's that kills
// more than three: a new hat falls on his head, and is his for good.
#pragma once

namespace ravel {

class GameUnit;

/// Does nothing for other heroes, or a second time. The hat is the captain's at once, whatever
/// becomes of the scene.
void callForEncore(GameUnit& hero);

}  // namespace ravel
