// Shows the wait of a place on the map: the time that is left, a button that ends the wait for
// gems, and a button that shortens it for an ad. After a few ads in a row there are none for a
// while.
#pragma once

#include "engine/Scoped.h"
#include "model/map/SideBattles.h"

namespace ravel {

class SkipWait final : public Scoped<> {
public:
    struct Look {
        Vec2 countdown;
        float buttonsY;
        std::string text;       ///< on the button that takes gems
        std::string placement;  ///< of the ads, such as "Rew_PortalTime"
    };
    struct Answers {
        /// Called at a tap on the button for gems. The current price is `WaitRules::price`; the
        /// button may still show an older, higher one.
        Callback pay;
        /// Called after each ad, with the number of ads in a row; 0 if a pause has begun. An ad
        /// that ends the wait isn't counted.
        std::function<void(int count)> filmSeen;
        /// Called when the wait has ended by itself or by an ad. The widget has removed itself
        /// before.
        Callback over;
    };

    /// `place` is a place where the player has to wait now.
    SkipWait(Game& game, const NodeData& place, const WaitRules& rules, Look look, Answers answers);

private:
    /// `isAdLeaving`: the player has just watched the last ad, so its button shrinks away.
    void show(bool isAdLeaving = false);
    void addGemButton(float x);
    void addAdButton(bool isLeaving);
    void afterAd(bool wasLast);

    Game& game_;
    const NodeData& place_;
    const WaitRules& rules_;
    const Look look_;
    const Answers answers_;
    const bool hadAd_;  ///< an ad was ready when the widget appeared; if not, it never offers one
    int adsInRow_ = 0;
};

}  // namespace ravel
