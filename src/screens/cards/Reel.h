// A reel of the slot machine: a ring of cards that turns behind a window. At full speed a hint
// tells the player that a tap stops it; without a tap it stops by itself.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"
#include "model/cards/Card.h"

namespace ravel {

class Reel final : public Scoped<Container> {
public:
    static constexpr Vec2 SIZE{150, 320};

    /// `place` is the card in the middle, counted from 1.
    Reel(Game& game, const std::vector<CardRecord>& cards, int place);

    void spin();
    /// Emitted when the reel begins to slow down, with the place where it will stop. This decides
    /// the prize.
    Signal<int> stopping;
    Signal<> stopped;

private:
    void turnTo(float passedCards);
    void allowStopping();
    void stop();

    Game& game_;
    std::vector<Ref<Node>> cards_;
    int startPlace_;         ///< the place in the middle before the reel began to turn
    float passedCards_ = 0;  ///< number of cards that have passed since then
    Handle turning_;
    Handle waiting_;
    Ref<Node> hint_;  ///< visible while a tap can stop the reel
};

}  // namespace ravel
