// Keeps a finger that means what was there before from what has just come under it. Whatever costs
// gems, energy, money or a film has a shield, and so has every window, since many open by
// themselves. Battle coins are spent as fast as a finger is.
#pragma once

#include "engine/Node.h"

namespace ravel {

class Game;

class Shield {
public:
    /// In display frames.
    static constexpr int LENGTH = 10;

    Shield(Game& game, const Node& node);

    /// Up again: something else is for sale there now, or at another price. A finger that is down
    /// by then meant what was there before.
    void raise() {
        seen_ = 0;
        fingers_.clear();
    }
    /// Up again after each purchase, since that may move things under the finger.
    void heedPurchases(Game& game);
    /// Until the player could see the node for long enough. Sliding in counts.
    bool isUp() const { return seen_ < LENGTH; }
    /// Whether that finger came down, anywhere on the screen, when the shield was no longer up.
    /// Only then may it do something by lifting.
    bool lets(int finger) const;

private:
    Scope scope_;
    int seen_ = 0;
    std::vector<int> fingers_;
};

/// Covers the place of a button that has gone, a thumb wide, for a second: whoever taps it twice,
/// or a little late, doesn't mean what comes to light there.
void coverPlaceOf(Game& game, const Rect& button);

/// `Node::onTap` for what costs something and is no button.
void onCostlyTap(Game& game, Node& node, const Callback& callback);

}  // namespace ravel
