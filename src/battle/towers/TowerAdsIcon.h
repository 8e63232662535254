// An offer above a tower: its next level for watching an ad. The icon shows the remaining seconds,
// and disappears when the tower changes. Owned by the `TowerMenu`.
#pragma once

#include "battle/towers/Tower.h"
#include "engine/Scoped.h"
#include "engine/Text.h"

namespace ravel {

class TowerAdsIcon final : public Scoped<> {
public:
    TowerAdsIcon(Tower& tower, int time);

    /// Lets the icon grow and fade, then removes it.
    void hide();
    /// Makes the icon invisible while the tower's ring is open.
    void stepAside(bool isAside);

private:
    void update(Step step, int time);
    void followTower();
    void watchAdForLevel();

    Tower& tower_;
    const int level_;
    Ref<Text> seconds_;
    bool isAside_ = false;
    bool isHiding_ = false;
};

}  // namespace ravel
