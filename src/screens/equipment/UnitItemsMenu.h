// The room where the player trains towers by putting cards into slots. Warriors, archers and mages
// have a column of slots each, and the cards in it strengthen all of them. The last column holds
// magic cards, which are spells for battles.
#pragma once

#include "services/constants/UnitType.h"
#include "ui/CardTray.h"
#include "ui/HelpElements.h"
#include "ui/Room.h"

namespace ravel {

class UnitItemsMenu final : public Room {
public:
    explicit UnitItemsMenu(Game& game);

private:
    void addCards();
    void addColumn(UnitType type, float x);
    void listenToCards();
    void onClose() override;

    Ref<Group> stand_;
    Ref<CardTray> cards_;
    HelpElements teacher_;
};

}  // namespace ravel
