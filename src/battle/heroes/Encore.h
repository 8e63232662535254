// The audience goes wild about a hero: a hat falls on his head, and is his for good.
#pragma once

namespace ravel {

class GameUnit;

/// Once in the life of a save, and only for the captain. The hat is his at once, whatever becomes
/// of the show.
void callForEncore(GameUnit& hero);

}  // namespace ravel
