// The offer over a tower to raise it for a film, as long as its seconds run. It follows the tower
// on the screen, and goes when the tower changes. Its menu owns it.
#pragma once

#include "battle/towers/Tower.h"
#include "engine/Scoped.h"
#include "engine/Text.h"

namespace ravel {

class TowerAdsIcon final : public Scoped<> {
public:
    TowerAdsIcon(Tower& tower, int time);

    /// Grows and fades.
    void hide();
    /// While the tower's ring is open.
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
