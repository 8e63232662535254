// The free space in front of a battle's field. Everything that is shown there registers its area,
// so that speech bubbles and signs can avoid it. Owned by the battle.
#pragma once

#include "engine/Node.h"

namespace ravel {

class ScreenRoom {
public:
    /// Tells which objects avoid each other: each object avoids those whose value is the same or
    /// comes earlier in this list.
    enum class Use {
        Staying,  ///< counters, buttons, portraits, cards, signs that wait for a tap
        Passing,  ///< tower menus, and speakers
        Words,    ///< speech bubbles
    };

    /// Registers the node's area until the node is removed. `box` is the area in the node's own
    /// coordinates; if the node is still moving, pass its final area.
    void take(const Ref<Node>& node, Use use, std::optional<Rect> box = {});
    /// Returns the areas that `node` must avoid if it has this use, in screen coordinates.
    std::vector<Rect> takenFrom(const Node& node, Use use) const;

private:
    struct Taken {
        std::weak_ptr<Node> node;
        Use use;
        std::optional<Rect> box;
    };
    std::vector<Taken> taken_;
};

}  // namespace ravel
