// A sign that something can be had for watching a film: it beats while there is one to show, and is
// grey while there is none. If there was none when it came, it stays grey. What a tap does is up to
// whatever it sits on, which asks `Stage::canMean` whether the player can have seen it.
#pragma once

#include "engine/Image.h"
#include "engine/Scoped.h"
#include "engine/Task.h"
#include "model/Game.h"
#include "services/state/Calendar.h"

namespace ravel {

/// It shrinks and swells now and then, so that it is noticed.
Task beckon(Scope& scope, Ref<Node> sign, float size = 1);

class AdBadge final : public Scoped<> {
public:
    /// Grey for the length of the pause, too, after which it looks for a film again.
    explicit AdBadge(Game& game, float size = 0.5F, Seconds pause = 0);

private:
    void update();

    Game& game_;
    Ref<Image> sign_;
    float size_;
    bool hadAd_;
    Scope beating_;
};

}  // namespace ravel
