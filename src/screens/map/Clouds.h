// The fog over what the player has not come to yet: a field of clouds with holes about all that is
// open. Those at its rim drift in small circles. It lies on the map, in the map's units.
#pragma once

#include <span>

#include "engine/Image.h"
#include "engine/Scoped.h"
#include "model/Game.h"

namespace ravel {

class Clouds final : public Scoped<> {
public:
    static constexpr float LEVEL_RANGE = 480;  ///< how far it is clear around a place
    static constexpr float DOT_RANGE = 460;    ///< how far it is clear around a dot of a way

    struct Clearing {
        Vec2 point;
        float range = DOT_RANGE;
    };

    /// `light` is the grey of the clouds: 1 for white.
    Clouds(Game& game, Vec2 mapSize, std::span<const Clearing> clearings, float light = 1);

    /// Opens it around a point: the clouds shrink and fade, or are gone at once.
    void removeCloudPos(const Clearing& hole, bool isAtOnce = false);
    int count() const;
    /// Those that drift.
    int rimCount() const;

private:
    struct Cloud {
        Ref<Image> image{}, shadow{};
        int turn = 1;
        float speed = 0;    // units per frame
        float turning = 0;  // degrees per frame
        bool isAtRim = false;
    };

    const Picture& randomPicture();
    void updateRim();
    /// How many clouds there are in a cell and the eight around it, and in which of their rows.
    struct Neighbours {
        int all = 0, above = 0, below = 0;
    };
    Neighbours neighboursOf(int column, int row) const;
    void drift();
    void blowAway(const Cloud& cloud);

    Game& game_;
    int columns_;
    int rows_;
    std::vector<Cloud> field_;  // row by row; where there is none it has no image
    Ref<Group> shadows_;
    int frame_ = 0;
};

}  // namespace ravel
