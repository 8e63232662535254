// Shows the player what he has received: the cards fly in one by one, turn over, and come to lie on
// the shelf, where a tap on one tells all about it. They were granted before
// (`CardManager::grantCards`); whatever happens here changes nothing.
#pragma once

#include "engine/Scoped.h"
#include "engine/Task.h"
#include "model/Game.h"
#include "model/cards/Card.h"
#include "screens/cards/CardFlight.h"
#include "ui/Scroller.h"

namespace ravel {

class CardInfoMenu;
class CardModel;

class ShowCardsMenu final : public Scoped<> {
public:
    /// Calls back once, when it is gone.
    ShowCardsMenu(Game& game, const std::vector<CardRecord>& cards, Callback onClosed = {});

    void close();

private:
    Task fly(CardRecord record);
    void land(const Ref<CardModel>& card);
    /// `fadeIn`: over how many milliseconds.
    void showInfo(const CardRecord& record, int fadeIn = 0);
    void leave();
    void onRemove() override;

    Game& game_;
    Callback onClosed_;
    Ref<Node> backdrop_;
    Ref<Group> infos_;
    Ref<Scroller> strip_;
    Ref<Group> overlay_;
    std::optional<CardFlight> flight_;
    std::vector<Ref<CardModel>> landed_;  // the newest first
    Ref<CardInfoMenu> info_;
};

/// For scripts: shows them until the player has seen all, and is over at once if there are none.
Wait cardsShown(Game& game, const std::vector<CardRecord>& cards);

}  // namespace ravel
