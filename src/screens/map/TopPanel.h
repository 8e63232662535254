// The player's stars, energy and gems, in the upper right corner of the map. Energy grows while the
// map is shown. A player who has too little for a battle can get some for an ad.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"

namespace ravel {

class AdBadge;
class Counter;
class Countdown;

class TopPanel final : public Scoped<> {
public:
    /// `stars` doesn't include new stars that the map has yet to show; ADD_STAR adds these one by
    /// one.
    TopPanel(Game& game, int stars);

private:
    /// Called every second.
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
    const bool hadAd_;  // an ad was ready when the map opened; if not, the panel never offers one
    // Shown if the player can get energy or gems for an ad.
    Ref<AdBadge> freeEnergyBadge_, freeGemsBadge_;
    // True if the player has opened the shop from this panel since the last ad was loaded. There he
    // has seen that the shop also gives gems for an ad.
    bool hasSeenFreeGems_ = false;
};

}  // namespace ravel
