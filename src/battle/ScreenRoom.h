// The room on a battle's screen. Whatever is shown over the field registers what it takes, so that
// words and signs that come to stand there find a place beside it. The battle owns it.
#pragma once

#include "engine/Node.h"

namespace ravel {

class ScreenRoom {
public:
    /// Each keeps clear of its like and of those before it.
    enum class Use {
        Staying,  ///< buttons, portraits, cards, signs that wait
        Passing,  ///< a tower's ring, a face that words must not hide
        Words,    ///< but of others only for what is said later, and never end up below that
        Face,     ///< of somebody who speaks: words spare it, if they can
    };

    /// Until the node is removed. `box`, in its own units: where it comes to rest, if it still
    /// moves.
    void take(const Ref<Node>& node, Use use, std::optional<Rect> box = {});
    /// What a node that has taken some must keep clear of, if it would like to stand at `wanted`.
    /// All of this is on the screen.
    std::vector<Rect> takenFrom(const Node& node, const Rect& wanted) const;
    std::vector<Rect> faces() const;

private:
    struct Taken {
        std::weak_ptr<Node> node;
        Use use;
        std::optional<Rect> box;
    };
    std::vector<Taken> taken_;
};

/// The middle of the place nearest to `wanted` where a box of that size hides least of what is
/// taken and, if there are several, least of what it `spares`. All places are in `room`, as
/// `wanted` is.
Vec2 freePlace(const Rect& wanted, const Rect& room, const std::vector<Rect>& taken,
               const std::vector<Rect>& spares = {});

}  // namespace ravel
