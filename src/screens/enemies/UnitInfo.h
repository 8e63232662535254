// Who an enemy is and what he can do: his name, his kin, a line about him and his numbers, one
// under the other. Its middle is that of its first line.
#pragma once

#include "engine/Node.h"

namespace ravel {

class Game;
class SmallHelpManager;

class UnitInfo : public Group {
public:
    /// `tips` tell what the numbers mean.
    UnitInfo(Game& game, int type, float width, SmallHelpManager& tips);
};

}  // namespace ravel
