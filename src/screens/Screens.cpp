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
    game.shared<Screens>().add<MapMenu>(MENU_COMIX_MAP);
    game.shared<Screens>().add<SelectCardsMenu>(MENU_CARDS);
    game.shared<Screens>().add<ComixMenu>(MENU_GAME_COMIX, true);
    game.shared<Screens>().add<ComixMenu>(MENU_MAP_COMIX, false);
    game.shared<Screens>().add<DuelDeckMenu>(MENU_CARD_GAME_SELECT);
    game.shared<Screens>().add<CardGame>(MENU_CARD_GAME);
    game.shared<Screens>().add<StartMenu>(MENU_START);
    game.shared<Screens>().add<CreditsMenu>(
        CREDITS_MENU, [&game] { game.observer.dispatchEvent(SHOW_MENU, MENU_START); });
    game.shared<PayDoors>().openRefill = openEnergyRefill;
    BuyMenu::registerShop(game);
    CardsMenu::offerOnMap(game);
    HeroRoom::offerOnMap(game);
    showOffersOnMap(game);
    TaskAlertShower::watchQuests(game);
    NewMedalShower::watchMedals(game);
}

}  // namespace ravel::screens
