// A small sign that marks what the player can get by watching an ad. It pulses while an ad is
// available, and is grey otherwise; if there was no ad when the sign appeared, it stays grey. It
// doesn't react to taps itself: the object below it does, after asking `Stage::canMean` whether the
// player can have seen the sign.
#pragma once

#include "engine/Image.h"
#include "engine/Scoped.h"
#include "engine/Task.h"
#include "model/Game.h"
#include "services/state/Calendar.h"

namespace ravel {

/// Makes the sign shrink and grow from time to time, so that the player notices it.
Task beckon(Scope& scope, Ref<Node> sign, float size = 1);

class AdBadge final : public Scoped<> {
public:
    /// The sign is also grey for `pause` seconds. It then checks again whether there is an ad.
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
