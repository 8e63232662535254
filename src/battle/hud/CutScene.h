// Dark bars that tell the player to watch a scene. While they are visible, the battle and its
// buttons get no touches. The battle owns them.
#pragma once

#include "engine/Node.h"

namespace ravel {

class Game;

class CutScene {
public:
    CutScene(Game& game, Scope& scope, Group& parent)
        : game_(game), parent_(parent), shown_(scope) {}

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

    Game& game_;
    Group& parent_;
    Scope shown_;
    Ref<Group> layer_;
    Ref<Node> top_, bottom_;
    Handle leaving_;
};

}  // namespace ravel
