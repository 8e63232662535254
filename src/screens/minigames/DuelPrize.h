// Shows five cards face down, one of which the player wins or loses. The result is settled before,
// so this window changes nothing. Duels for cards don't exist yet.
#pragma once

#include "engine/Task.h"
#include "model/cards/Card.h"
#include "ui/Window.h"

namespace ravel {

class DuelPrize final : public Window {
public:
    enum class Result {
        Won,  ///< the player taps any card, and it turns out to be the prize
        Lost,
    };

    /// `card` is the card that is won or lost. `cards` contains it and at least four others; four
    /// of them, chosen at random, are shown with it. The player can't close the window.
    DuelPrize(Game& game, Result result, std::vector<Card> cards, Card card,
              const Callback& onClosed = {});

private:
    void choose(std::size_t place);
    Task loseOne();
    Task showAll(std::size_t chosen);
    Task reveal(std::size_t place, Card card);

    Result result_;
    std::vector<Card> others_;
    Card prize_;
    std::vector<Ref<Group>> cardViews_;
    std::vector<Handle> taps_;
};

}  // namespace ravel
