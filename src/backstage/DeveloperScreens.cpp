#include "backstage/DeveloperScreens.h"

#include "backstage/gallery/Gallery.h"
#include "backstage/theatre/Theatre.h"
#include "screens/Screens.h"

namespace ravel {

void addDeveloperScreens(Game& game) {
    game.shared<Screens>().add<Theatre>(MENU_THEATRE);
    game.shared<Screens>().add<Gallery>(MENU_GALLERY);
}

}  // namespace ravel
