// The room where the player equips heroes by dragging cards from the shelf to a hero's places. The
// hero wears them at once, here and in the next battle.
#pragma once

#include "ui/CardTray.h"
#include "ui/HelpElements.h"
#include "ui/HeroStrip.h"
#include "ui/Room.h"
#include "ui/SmallHelpManager.h"

namespace ravel {

class SetsMenu;
struct HeroSetup;
struct SetOffer;

class HeroItemsMenu final : public Room {
public:
    /// Opens the room with that hero, or with the first one by default. If it is open already, it
    /// comes to the front and shows that hero.
    static HeroItemsMenu& open(Game& game, const std::string& hero = {});

    HeroItemsMenu(Game& game, const std::string& hero);

    /// Shows that hero, and adds cards that the player has received meanwhile.
    void selectHero(const std::string& hero);

private:
    void addCards();
    void listenToCards();
    void addPlaces();
    void showHero();
    void showStrength(const HeroSetup& hero);
    /// Shows where the card fits: its place blinks, or the heroes who can wear it if this one
    /// can't.
    void markWhereItFits(const Card& item);
    /// Highlights the cards that fit an empty place of the selected hero.
    void highlightUseful();
    /// Shows the sets that the hero can buy, if the story has unlocked them already.
    void showSets();
    void buySet(const SetOffer& offer);
    Vec2 shelfStart() const;
    /// Shows how bought cards fly in. The player owns them already, and the hero may be wearing
    /// some.
    Task showCardsArriving(std::vector<std::string> items);
    /// Shows how the card that the hero has worn in that place drops to the shelf.
    void showReplacedCard(const std::string& place, Vec2 from);
    void onClose() override;

    std::string hero_;
    Ref<HeroStrip> heroes_;
    Ref<Group> stand_;
    Ref<Group> about_;
    Ref<SetsMenu> sets_;
    Ref<CardTray> cards_;
    SmallHelpManager tips_;
    HelpElements teacher_;
};

}  // namespace ravel
