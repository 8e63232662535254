/*
 * Ties the menus to the names under which they are opened, by filling the shared Screens object.
 * Then it lets the shop, cards, heroes, offers, quests and medals connect themselves to the game.
 * Nothing is opened here.
 */
#include "screens/Screens.h"

#include "screens/cards/CardsMenu.h"
#include "screens/comics/ComixMenu.h"
#include "screens/deck/SelectCardsMenu.h"
#include "screens/heroes/HeroRoom.h"
#include "screens/map/MapMenu.h"
#include "screens/minigames/CardGame.h"
#include "screens/minigames/DuelDeckMenu.h"
#include "screens/minigames/NewMedalShower.h"
#include "screens/quests/TaskAlertShower.h"
#include "screens/shop/BuyMenu.h"
#include "screens/shop/EnergyRefill.h"
#include "screens/shop/MapOffers.h"
#include "screens/start/CreditsMenu.h"
#include "screens/start/StartMenu.h"
#include "services/events/ScreenEvents.h"
#include "ui/Pay.h"

namespace ravel::screens {

void registerAll(Game& game) {
    constexpr bool BEFORE_BATTLE = true, AFTER_BATTLE = false;
    // The credits lead back to the start menu by an event, so they needn't know that screen.
    const Callback showStartMenu = [&game] { game.observer.dispatchEvent(SHOW_MENU, MENU_START); };
    Screens& screens = game.shared<Screens>();
    screens.add<MapMenu>(MENU_COMIX_MAP);
    screens.add<SelectCardsMenu>(MENU_CARDS);
    // One class serves two names; the flag tells it on which side of the battle it is shown.
    screens.add<ComixMenu>(MENU_GAME_COMIX, BEFORE_BATTLE);
    screens.add<ComixMenu>(MENU_MAP_COMIX, AFTER_BATTLE);
    screens.add<DuelDeckMenu>(MENU_CARD_GAME_SELECT);
    screens.add<CardGame>(MENU_CARD_GAME);
    screens.add<StartMenu>(MENU_START);
    screens.add<CreditsMenu>(CREDITS_MENU, showStartMenu);

    // Code that has only PayDoors can open the refill through this function.
    game.shared<PayDoors>().openRefill = openEnergyRefill;
    BuyMenu::registerShop(game);
    CardsMenu::offerOnMap(game);
    HeroRoom::offerOnMap(game);
    showOffersOnMap(game);
    TaskAlertShower::watchQuests(game);
    NewMedalShower::watchMedals(game);
}

}  // namespace ravel::screens
