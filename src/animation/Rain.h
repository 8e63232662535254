// Rain or snow in front of a scene.
#pragma once

#include "animation/EffectsEngine.h"
#include "engine/Random.h"
#include "engine/ScreenGeometry.h"

namespace ravel {

struct RainLook {
    bool isSnow = false;
    float angle = 110;  ///< the direction of the fall, in degrees
    bool toRight = false;
    int count = 500;
    float speed = 1.2F;
    float floor = 0;    ///< how far above the bottom of the screen the drops end
    float length = 45;  ///< of a drop; at speed 1 a drop falls by its length in each tick
    float width = 1;
    float radius = 6;  ///< of a snowflake
    float alpha = 0.3F;
    float grey = 1;
    /// If true, splashes appear only on the visible part of the ground, and grow when the player
    /// zooms in. Otherwise they are spread over the whole ground, as a part of it.
    bool isFollowingView = false;

    static RainLook snow() {
        return {.isSnow = true, .speed = 0.6F, .length = 6, .width = 6, .alpha = 0.1F};
    }
};

/// The falling drops or flakes, in screen units.
class Rain final : public Node {
public:
    struct Drop {
        Vec2 start;
        Vec2 position;
        float speed;
        float radius = 0;
        float alpha = 0;
    };

    Rain(Random& random, float screenWidth, const RainLook& look);

    void step();
    const std::vector<Drop>& drops() const { return drops_; }

    Rect localBounds() const override { return {0, 0, GW, GH}; }
    bool hitTest(Vec2, std::vector<Hit>&) override { return false; }

protected:
    void draw(DrawList& list, const Paint& paint) const override;

private:
    RainLook look_;
    Vec2 fall_;
    std::vector<Drop> drops_;
};

/// Shows rain in `front` and splashes in `back`, which may be moved and zoomed. It follows the
/// ticks of the scope, so it stops during a battle's pause, and it ends with the scope.
void startRain(Scope& scope, EffectsEngine& effects, Random& random, const ScreenGeometry& screen,
               Group& front, const Ref<Group>& back, const RainLook& look = {});

}  // namespace ravel
