// Shows cards that the player has received. They fly in one by one, turn over and land on the
// shelf, where a tap opens their description. `CardManager::grantCards` has granted them before, so
// nothing is lost if the player closes the window early.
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
    /// `onClosed` is called once, after the player has closed the window.
    ShowCardsMenu(Game& game, const std::vector<CardRecord>& cards, Callback onClosed = {});

    void close();

private:
    Task fly(CardRecord record);
    void land(const Ref<CardModel>& card);
    /// `fadeIn` is a time in ms.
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
    std::vector<Ref<CardModel>> landed_;  // the newest one first
    Ref<CardInfoMenu> info_;
};

/// Shows the cards and waits until the player has closed the window. Ends at once if there are no
/// cards.
Wait cardsShown(Game& game, const std::vector<CardRecord>& cards);

}  // namespace ravel
