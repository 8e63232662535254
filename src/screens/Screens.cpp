#include "screens/Screens.h"

#include "screens/map/BattleList.h"

namespace ravel::screens {

void registerAll(Game& game) { game.shared<Screens>().add<BattleList>(MENU_MAP); }

}  // namespace ravel::screens
