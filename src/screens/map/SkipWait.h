// What stands beside a wait on the map: the time that is left, gems that end it, and films that
// shorten it, a few in a row and then none for a while.
#pragma once

#include "engine/Scoped.h"
#include "model/map/SideBattles.h"

namespace ravel {

class SkipWait final : public Scoped<> {
public:
    struct Look {
        Vec2 countdown;
        float buttonsY;
        std::string text;       ///< of the button that takes gems
        std::string placement;  ///< of the films
    };
    struct Answers {
        /// The price is `WaitRules::price` at that moment. The button may still show what it was
        /// when the wait was longer.
        Callback pay;
        /// How many in a row it were; 0 once the pause has begun.
        std::function<void(int count)> filmSeen;
        /// The wait has ended by itself or by a film. The widget is gone by then.
        Callback over;
    };

    /// For a place where somebody has to wait now.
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
    const bool hadAd_;  ///< as it came; else it offers none
    int adsInRow_ = 0;
};

}  // namespace ravel
