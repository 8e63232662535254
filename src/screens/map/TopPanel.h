// The player's stars, energy and gems, in the upper right corner of the map. Energy comes back
// while it is shown, and a film fills it up for whoever can't pay the next battle.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"

namespace ravel {

class AdBadge;
class Counter;
class Countdown;

class TopPanel final : public Scoped<> {
public:
    /// Stars that were won just now are counted as the map shows them.
    TopPanel(Game& game, int stars);

private:
    /// Every second.
    void update();
    void checkEnergy();
    void openShop();
    void showBadge(Ref<AdBadge>& badge, bool isDue, Vec2 position);
    void buyEnergy();
    void watchForEnergy();
    void celebrate(const Counter& counter);

    Game& game_;
    Ref<Counter> stars_, energy_, gems_;
    int starCount_;
    const bool hasShop_;
    Ref<Countdown> countdown_;
    bool isFull_ = false;  // no more energy comes back during this visit
    const bool hadAd_;     // as the map was built; else it offers none during this visit
    // What a film brings there.
    Ref<AdBadge> freeEnergyBadge_, freeGemsBadge_;
    bool hasSeenFreeGems_ = false;  // since the last film was loaded: the shop offers it, too
};

}  // namespace ravel
