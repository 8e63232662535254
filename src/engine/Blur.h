// Shows a blurred picture of another object, such as the field behind a result window. The picture
// is taken when the Blur is first drawn, and again if the window's shape changes; otherwise drawing
// it costs a single quad. Without a renderer, nothing is shown.
#pragma once

#include "engine/Node.h"
#include "engine/Page.h"

namespace ravel {

class Blur final : public Node {
public:
    /// The picture is opaque, and black where `subject` shows nothing. `radius` is in screen units.
    explicit Blur(const Ref<Node>& subject, float radius = 6)
        : subject_(subject), radius_(radius) {}

    /// Empty, so that touches go through.
    Rect localBounds() const override { return {}; }

protected:
    void draw(DrawList& list, const Paint& paint) const override;

private:
    void photograph(const Node& subject, const DrawList& screen, const Affine& own) const;

    std::weak_ptr<Node> subject_;
    float radius_;
    mutable std::unique_ptr<Page> page_;
    mutable Rect shown_;
    mutable Vec2 screenSize_;
    mutable bool isPhotographing_ = false;
};

}  // namespace ravel
