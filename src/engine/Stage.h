// The root of the display tree, where touches come in. Every phase is hit-tested anew at the
// finger's place and offered to those who listen there, topmost first and children before their
// group, until one takes it; unless an object has that finger's focus, which then gets it alone.
#pragma once

#include <map>

#include "engine/Node.h"
#include "engine/Token.h"

namespace ravel {

class Stage final : public Group {
public:
    explicit Stage(Clock& frames);
    ~Stage() override;

    /// The stage keeps track of where each finger began.
    void touch(Touch::Phase phase, int id, Vec2 point);
    /// Ends every touch as cancelled: the window has lost the focus, the screen changes.
    void cancelTouches();

    /// Every phase, after it was delivered, whoever took it.
    Signal<const Touch&> touched;

    /// Gives the rest of that finger's touch to `node`; null gives it back to the hit test.
    /// False if the finger is gone.
    bool setFocus(int id, const Ref<Node>& node);

    /// While a token is held no touch begins, and those under way are cancelled.
    [[nodiscard]] Token lockTouches() { return lock_.take(); }

private:
    struct Finger {
        Vec2 start;
        Vec2 point;
        std::weak_ptr<Node> focus;
    };

    void deliver(const Touch& touch, const Ref<Node>& focus);

    Log& log_;
    std::map<int, Finger> fingers_;
    Hold lock_;
};

}  // namespace ravel
