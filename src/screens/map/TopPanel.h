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
    /// Says a text beside a number.
    using Explain = std::function<void(const Node& number, std::string_view textKey)>;

    /// Stars that were won just now are counted as the map shows them. A tap on a number with which
    /// nothing can be done explains what it is for.
    TopPanel(Game& game, int stars, Explain explain);

private:
    /// Every second.
    void update();
    void checkEnergy();
    void showOffer(Ref<AdBadge>& offer, bool isDue, Vec2 place);
    void getEnergy();
    void watchForEnergy();
    void celebrate(const Counter& counter);

    Game& game_;
    const Explain explain_;
    Ref<Counter> stars_, energy_, gems_;
    int starCount_;
    const bool hasShop_;
    Ref<Countdown> countdown_;
    bool isFull_ = false;  // no more energy comes back during this visit
    const bool hadFilm_;   // as the map was built; else it offers none during this visit
    // What a film brings there.
    Ref<AdBadge> freeEnergy_, freeGems_;
};

}  // namespace ravel
