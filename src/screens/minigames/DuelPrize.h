// Five cards face down, one of which is won or lost. It shows what was settled before, and changes
// nothing; no duel is played for cards yet.
#pragma once

#include "engine/Task.h"
#include "model/cards/Card.h"
#include "ui/Window.h"

namespace ravel {

class DuelPrize final : public Window {
public:
    enum class Result {
        Won,  ///< the player turns one over, whichever he likes
        Lost,
    };

    /// `cards` hold that card and at least four others, of which the rest are drawn. There is no
    /// way out but the end.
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
