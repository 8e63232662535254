// Somebody who plays a part in a scene and none in the fight: a figure that looks like a unit, and
// that nobody can hit. It is a light value; the battle owns the figure.
#pragma once

#include "animation/BoneSprite.h"
#include "levels/Script.h"

namespace ravel::levels {

class Actor {
public:
    /// Looks to the left, since scenes come in from the right.
    Actor(GameEngine& battle, int type, Vec2 place);

    Vec2 position() const { return figure->position(); }
    void face(int facing) const;
    /// Looks where it runs, and stands when it is there.
    Handle runTo(Vec2 place, int time) const;
    /// The same, and is gone then.
    Handle leave(Vec2 place, int time) const;
    Handle say(std::string_view key) const;

    Ref<BoneSprite> figure;

private:
    GameEngine* battle_;
};

}  // namespace ravel::levels
