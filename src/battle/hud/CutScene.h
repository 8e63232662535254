// The dark bars that tell the player to watch: while they are there, no touch reaches the battle or
// its buttons. The battle owns it.
#pragma once

#include "engine/Node.h"

namespace ravel {

class Game;

class CutScene {
public:
    CutScene(Game& game, Scope& scope, Group& parent)
        : game_(game), parent_(parent), shown_(scope) {}

    /// Slides them in; nothing if they are in already.
    void addRect();
    /// Slides them out.
    void hideRect();
    /// Takes them away at once.
    void removeRect();
    /// Also while they slide.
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
