// An actor in a scene: a figure that looks like a unit, but takes no part in the fight and can't be
// hit. Copies of an `Actor` share one figure, which the battle owns.
#pragma once

#include "animation/BoneSprite.h"
#include "levels/Script.h"

namespace ravel::levels {

class Actor {
public:
    /// Faces left, because actors usually enter from the right.
    Actor(GameEngine& battle, int type, Vec2 place);

    Vec2 position() const { return figure->position(); }
    void face(int facing) const;
    /// Runs there in `time` ticks, facing that way, and then stands still.
    Handle runTo(Vec2 place, int time) const;
    /// Runs there and is removed.
    Handle leave(Vec2 place, int time) const;
    Handle say(std::string_view key) const;

    Ref<BoneSprite> figure;

private:
    GameEngine* battle_;
};

}  // namespace ravel::levels
