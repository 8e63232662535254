// A blurred photograph of another object, lying over it: the field behind a result window. It is
// taken when it is first drawn, and again only if the window changes its shape; from then on it
// costs one quad and spares the renderer all that it covers. Without a renderer it does nothing.
#pragma once

#include "engine/Node.h"
#include "engine/Page.h"

namespace ravel {

class Blur final : public Node {
public:
    /// It is opaque, and black where `subject` shows nothing. `radius` is in screen units.
    explicit Blur(const Ref<Node>& subject, float radius = 6)
        : subject_(subject), radius_(radius) {}

    /// None: touches go through it.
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
