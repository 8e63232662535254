// Where a hero is dressed: cards are drawn from the shelf into his places, and he wears them at
// once, here and in his next battle.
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
    /// There is one at a time: if it is open already, it comes to the front and turns to that hero.
    /// Without a name it shows the first.
    static HeroItemsMenu& open(Game& game, const std::string& hero = {});

    HeroItemsMenu(Game& game, const std::string& hero);

    /// With all that the player has got by now.
    void selectHero(const std::string& hero);

private:
    void addCards();
    void listenToCards();
    void addPlaces();
    void showHero();
    void showStrength(const HeroSetup& hero);
    /// Lets all the places blink where a card could go.
    void markWhereItFits(const Card& item);
    /// What would fill an empty place of his glows.
    void highlightUseful();
    /// Beside him, once the third battle is won.
    void showSets();
    void buySet(const SetOffer& offer);
    Vec2 shelfStart() const;
    /// They are the player's already: some of them he wears by then.
    Task bringCards(std::vector<std::string> items);
    /// What he has worn there so far goes down to the shelf.
    void showTakenOff(const std::string& place, Vec2 from);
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
