// A reel of the slot machine: a ring of cards that turns behind a window. Once it has got going, a
// tap stops it, and it says so; without one it stops by itself.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"
#include "model/cards/Card.h"

namespace ravel {

class Reel final : public Scoped<Container> {
public:
    static constexpr Vec2 SIZE{150, 320};

    /// The card of that place, counted from 1, is in the middle.
    Reel(Game& game, const std::vector<CardRecord>& cards, int place);

    void spin();
    /// It is going to come to rest on that place: the moment at which the prize is decided.
    Signal<int> stopping;
    Signal<> stopped;

private:
    void turnTo(float passedCards);
    void allowStopping();
    void stop();

    Game& game_;
    std::vector<Ref<Node>> cards_;
    int startPlace_;         ///< from which it started
    float passedCards_ = 0;  ///< the cards that have gone by since then
    Handle turning_;
    Handle waiting_;
    Ref<Node> hint_;  ///< while a tap stops it
};

}  // namespace ravel
