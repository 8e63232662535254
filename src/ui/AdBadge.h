// A small sign that marks what the player can get by watching an ad. It pulses while an ad is
// available, and is grey otherwise. If there was no ad when the sign appeared, it stays grey. The
// sign doesn't react to taps. The object below it does, but should ask `Stage::canMean` first
// whether the player can have seen the sign.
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
    /// For the first `pause` seconds, the sign is grey in any case. It then checks whether there is
    /// an ad.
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
