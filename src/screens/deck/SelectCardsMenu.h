// Who comes along: between the map and a battle the player lays towers and heroes into the deck.
// Every move changes the collection at once, so the next visit begins with what he has left.
#pragma once

#include "screens/deck/Guests.h"
#include "ui/HelpElements.h"
#include "ui/Screen.h"

namespace ravel {

class BtnNew;
struct BattlePlan;
struct LevelRules;

class SelectCardsMenu final : public Screen {
public:
    /// For `game.nextBattle`, which gets what is chosen here.
    SelectCardsMenu(Game& game, Group& parent);

    void onCurtain(Curtain curtain) override;

private:
    const LevelRules& rules() const;

    void addRoom();
    void fitWallMapToSeats();
    void addButtons();
    void addTowerSlots();
    void addHeroSlots();
    void fillTowers();
    void fillHeroes();
    void unlockHero(const std::string& name);
    void listenToTrays();
    /// Locked places: the first one can be opened for a film, the others wait for stars.
    void addLockedSlot(const TraySlot& slot, int place);
    void offerSlotForAd(TraySlot& slot);
    void offerGoldForAd();
    void hideGoldOffer();
    void reportClicks(BtnNew& adButton, int addSlot);
    /// On that hero, or on the first. Who was hired there can come along at once.
    void openHeroRoom(const std::string& hero = {});
    Task teachIfDue();

    void start();
    void askForHero();
    void goToBattle();
    void goBack();

    std::shared_ptr<const BattlePlan> plan_;
    Ref<Group> room_;
    Ref<Panel> wallMap_;
    Ref<Image> west_, east_;
    Ref<Group> seats_;
    Ref<Group> overlay_;
    Ref<CardTray> cards_;
    Ref<CardTray> heroes_;
    std::optional<Guests> guests_;  ///< at the outpost
    Ref<Group> buttons_;
    HelpElements teacher_;
};

}  // namespace ravel
