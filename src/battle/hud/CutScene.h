// Dark bars that tell the player to watch a scene. They close open menus. While they are visible,
// the battle and its buttons get no touches. The battle owns them.
#pragma once

#include "engine/Node.h"

namespace ravel {

class GameEngine;

class CutScene {
public:
    CutScene(GameEngine& battle, Scope& scope, Group& parent)
        : battle_(battle), parent_(parent), shown_(scope) {}

    /// Slides the bars in, unless they are already visible.
    void addRect();
    /// Slides the bars out.
    void hideRect();
    /// Removes the bars at once.
    void removeRect();
    /// Also true while the bars are sliding.
    bool isShown() const { return layer_ != nullptr; }

private:
    void slide(float inwards);

    GameEngine& battle_;
    Group& parent_;
    Scope shown_;
    Ref<Group> layer_;
    Ref<Node> top_, bottom_;
    Handle leaving_;
};

}  // namespace ravel
