// Where the five cards for a card duel are chosen: slots across the room, and on the shelf the rest
// of the collection, the strongest first. What a card is worth only the server knows.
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
    /// By the card's name, for each of its levels.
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
