// A player who only does what the hand of a lesson shows.
#pragma once

#include "support/TestGame.h"

namespace ravel {

/// Watches the hand of a lesson, then taps or drags exactly as it did. Taps through texts that ask
/// for a tap.
class Copier {
public:
    explicit Copier(TestGame& game) : game_(game) {}

    void watch(int frames) {
        for (int frame = 0; frame < frames; ++frame) {
            game_.frame();
            ++framesSinceTap_;
            if (framesSinceTap_ < PATIENCE) continue;
            if (game_.stage.find("tap to go on")) {
                framesSinceTap_ = 0;
                game_.tap(SCREEN_CENTRE);
            } else if (const Ref<Node> hand = game_.stage.find("hand")) {
                copy(*hand);
            }
        }
    }

private:
    static constexpr int PATIENCE = 20;

    void copy(const Node& hand) {
        const Vec2 tip = hand.localToContent({});
        const bool isSeen = hand.alpha > 0.99F && game_.screen.visible().contains(tip);
        const bool isPressing = std::abs(hand.xScale) < 0.81F;
        if (isSeen && isPressing) {
            if (!dragStart_) dragStart_ = tip;
            dragEnd_ = tip;
        } else if (dragStart_) {
            const Vec2 from = *dragStart_;
            dragStart_.reset();
            game_.drag(from, dragEnd_);
        } else if (isSeen) {
            framesSinceTap_ = 0;
            game_.tap(tip);
        }
    }

    TestGame& game_;
    int framesSinceTap_ = 0;
    std::optional<Vec2> dragStart_;
    Vec2 dragEnd_;
};

}  // namespace ravel
