// What all windows have: a dark backdrop that takes every touch, a parchment that slides in and
// out, a ribbon with the title. A window is a display object and belongs to the group that it is
// put in; what it starts in its scope ends when it is removed.
#pragma once

#include "model/Game.h"
#include "ui/BtnNew.h"

namespace ravel {

class Window : public Group {
public:
    Window(Game& game, Vec2 size, const std::string& title = {});

    /// Slides out, taking no more touches, and removes itself.
    void close();
    bool isClosing() const { return isClosing_; }
    /// Once it has slid out; not if it is removed in another way.
    Signal<> closed;

    Game& game;
    Scope scope;
    /// The parchment; its origin is its middle.
    const Ref<Group> body;

protected:
    void addCloseButton();
    void onRemove() override;

private:
    Vec2 size_;
    Ref<Node> backdrop_;
    bool isClosing_ = false;
};

}  // namespace ravel
