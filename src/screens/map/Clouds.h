// The fog over the places that the player has not reached yet: a grid of clouds with holes around
// all that is open. Clouds at the edges of the holes drift in small circles. Positions are in the
// map's units.
#pragma once

#include <span>

#include "engine/Image.h"
#include "engine/Scoped.h"
#include "model/Game.h"

namespace ravel {

class Clouds final : public Scoped<> {
public:
    static constexpr float LEVEL_RANGE = 480;  ///< the radius without clouds around a place
    static constexpr float DOT_RANGE = 460;    ///< the same around a dot of a way

    struct Clearing {
        Vec2 point;
        float range = DOT_RANGE;
    };

    /// `light` is the brightness of the clouds, from 0 for black to 1 for white.
    Clouds(Game& game, Vec2 mapSize, std::span<const Clearing> clearings, float light = 1);

    /// Removes the clouds around a point: they shrink and fade, or disappear at once.
    void removeCloudPos(const Clearing& hole, bool isAtOnce = false);
    int count() const;
    /// The number of clouds that drift.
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
    /// The number of clouds in a cell and the eight cells around it, and how many of them are in
    /// the rows above and below.
    struct Neighbours {
        int all = 0, above = 0, below = 0;
    };
    Neighbours neighboursOf(int column, int row) const;
    void drift();
    void blowAway(const Cloud& cloud);

    Game& game_;
    int columns_;
    int rows_;
    std::vector<Cloud> field_;  // row by row; a cell without a cloud has no image
    Ref<Group> shadows_;
    int frame_ = 0;
};

}  // namespace ravel
