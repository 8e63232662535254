// The screen where the player chooses five cards for a duel: slots for the deck, and below them the
// rest of the collection, strongest first. The values of the cards come from the server.
#pragma once

#include "screens/minigames/GameServer.h"
#include "ui/BtnNew.h"
#include "ui/CardTray.h"
#include "ui/Screen.h"

namespace ravel {

class DuelDeckMenu final : public Screen {
public:
    DuelDeckMenu(Game& game, Group& parent);

private:
    /// Maps a card's name to its values at each level.
    using ValueTable = std::map<std::string, std::vector<DuelValues>, std::less<>>;

    void addRoom();
    void addTray();
    void eventCards(const BackEndReply& reply);
    ValueTable readTable(const Record& reply) const;
    void fill(const ValueTable& table);
    void updateStart();

    GameServer server_;
    Ref<Text> playerName_;
    Ref<Text> hint_;
    Ref<CardTray> tray_;
    Ref<BtnNew> start_;
};

}  // namespace ravel
