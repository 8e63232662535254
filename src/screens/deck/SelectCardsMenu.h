// The deck screen between the map and a battle, where the player chooses towers and heroes. Each
// change is stored at once, so the next visit starts with the last choice.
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
    /// Prepares `game.nextBattle`, which stores the towers that the player chooses here.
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
    /// Adds a slot that opens when the player has enough stars. If an ad is available, the first
    /// locked slot is offered for an ad instead.
    void addLockedSlot(const TraySlot& slot, int place);
    void offerSlotForAd(TraySlot& slot);
    void offerGoldForAd();
    void hideGoldOffer();
    void reportClicks(BtnNew& adButton, int addSlot);
    /// Opens the heroes' room at `hero`, or at the first hero by default. Heroes whom the player
    /// hires there can be chosen on this screen at once.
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
    std::optional<Guests> guests_;  ///< only at an outpost
    Ref<Group> buttons_;
    HelpElements teacher_;
};

}  // namespace ravel
