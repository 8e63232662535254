// The blows and shots of units.
#pragma once

namespace ravel {

class GameUnit;

/// A blow at the unit's target, if it has one.
void AtMelle(GameUnit& man);

}  // namespace ravel
