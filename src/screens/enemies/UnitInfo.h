// Who an enemy is and what he can do: his name, his kin, a line about him and his numbers, one
// under the other.
#pragma once

#include "engine/Node.h"

namespace ravel {

class Game;
class SmallHelpManager;

class UnitInfo : public Group {
public:
    /// How far below its middle each of them is. The name may be told elsewhere.
    struct Places {
        std::optional<float> name{};
        float kin, description, numbers;
    };

    /// `tips` tell what the numbers mean.
    UnitInfo(Game& game, int type, float width, SmallHelpManager& tips, const Places& places);

    static std::string nameOfUnit(Game& game, int type);
};

}  // namespace ravel
