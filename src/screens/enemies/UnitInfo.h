// Describes an enemy. Shows its kind, a short text, its numbers and, if wanted, its name.
#pragma once

#include "engine/Node.h"

namespace ravel {

class Game;
class SmallHelpManager;

class UnitInfo : public Group {
public:
    /// Vertical positions of the texts. Without `name` the enemy's name isn't shown, for windows
    /// that have it as their title.
    struct Places {
        std::optional<float> name{};
        float kin, description, numbers;
    };

    /// `tips` explain the numbers when they are touched.
    UnitInfo(Game& game, int type, float width, SmallHelpManager& tips, const Places& places);

    static std::string nameOfUnit(Game& game, int type);
};

}  // namespace ravel
