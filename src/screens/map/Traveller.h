// The player's first hero, who stands on the map beside the battle that comes next, with an arrow
// over it, or beside the gate that shuts the road. When another one opens he walks there.
#pragma once

#include "animation/BoneSprite.h"
#include "engine/Scoped.h"

namespace ravel {

class MapMenu;

class Traveller final : public Scoped<> {
public:
    explicit Traveller(MapMenu& map);

    /// To the newest battle that is open and not won, or else to the gate; and shows it, if it lies
    /// out of sight.
    void moveOn();

private:
    Task walk(std::vector<Vec2> way);
    Task cross(Vec2 place);
    void arrive(float size);
    void showArrow();

    MapMenu& map_;
    Ref<BoneSprite> hero_;
    Ref<Node> stand_, arrow_;
};

}  // namespace ravel
