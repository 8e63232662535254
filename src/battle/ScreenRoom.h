// The free space in front of a battle's field. Everything that is shown there registers its area,
// so that speech bubbles and signs can avoid it. Owned by the battle.
#pragma once

#include "engine/Node.h"

namespace ravel {

class ScreenRoom {
public:
    /// Objects avoid those with the same or an earlier value.
    enum class Use {
        Staying,  ///< buttons, portraits, cards, signs that wait for a tap
        Passing,  ///< tower menus, and faces that bubbles must not cover
        Words,    ///< speech bubbles; they avoid only newer ones and stay above them
        Face,     ///< faces of speakers, which bubbles avoid if possible
    };

    /// Registers the node's area until the node is removed. `box` is the area in the node's own
    /// coordinates; if the node is still moving, pass its final area.
    void take(const Ref<Node>& node, Use use, std::optional<Rect> box = {});
    /// Returns the areas that `node` must avoid if it is to be placed at `wanted`. The node must be
    /// registered. All areas have screen coordinates.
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

/// Returns the centre of the place where a box of this size covers least of `taken`. Of several
/// such places, it returns the one that covers least of `spares` and then the nearest one. All of
/// them are in `room`, as `wanted` must be.
Vec2 freePlace(const Rect& wanted, const Rect& room, const std::vector<Rect>& taken,
               const std::vector<Rect>& spares = {});

}  // namespace ravel
