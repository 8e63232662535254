// Rain or snow over a scene.
#pragma once

#include "animation/EffectsEngine.h"
#include "engine/Random.h"
#include "engine/ScreenGeometry.h"

namespace ravel {

struct RainLook {
    bool isSnow = false;
    float angle = 110;  ///< of the fall, in degrees
    bool toRight = false;
    int count = 500;
    float speed = 1.2F;
    float floor = 0;    ///< how far above the lower edge of the screen the drops end
    float length = 45;  ///< of a drop; at speed 1 it falls as far in a tick
    float width = 1;
    float radius = 6;  ///< of a flake
    float alpha = 0.3F;
    float grey = 1;
    /// Splashes only fall where the ground is seen, and grow as it is seen closer. Else they fall
    /// all over it, and are a part of it.
    bool isFollowingView = false;

    static RainLook snow() {
        return {.isSnow = true, .speed = 0.6F, .length = 6, .width = 6, .alpha = 0.1F};
    }
};

/// The drops, in screen units.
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

/// Lets it rain in `front`, with splashes in `back`, which may be panned and zoomed. It falls on
/// the ticks of the scope, so it stands in a battle's pause, and ends with it.
void startRain(Scope& scope, EffectsEngine& effects, Random& random, const ScreenGeometry& screen,
               Group& front, const Ref<Group>& back, const RainLook& look = {});

}  // namespace ravel
