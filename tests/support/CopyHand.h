// Who does what he is shown, and has no thought of his own.
#pragma once

#include "support/TestGame.h"

namespace ravel {

/// He watches the hand of a lesson, and then taps or drags exactly as it did. He taps on when he is
/// told to.
class Copier {
public:
    explicit Copier(TestGame& game) : game_(game) {}

    void watch(int frames) {
        for (; frames > 0; --frames) {
            game_.frame();
            if (++rest_ < PATIENCE) continue;
            if (game_.stage.find("tap to go on")) {
                rest_ = 0;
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
            if (!start_) start_ = tip;
            end_ = tip;
        } else if (start_) {
            game_.drag(*std::exchange(start_, std::nullopt), end_);
        } else if (isSeen) {
            rest_ = 0;
            game_.tap(tip);
        }
    }

    TestGame& game_;
    int rest_ = 0;  ///< frames since he has last tapped
    std::optional<Vec2> start_;
    Vec2 end_;
};

}  // namespace ravel
