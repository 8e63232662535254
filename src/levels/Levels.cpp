#include "levels/Levels.h"

#include "battle/BattleKinds.h"
#include "levels/Stories.h"
#include "levels/meadows/Meadows.h"
#include "model/Game.h"

namespace ravel::levels {

void registerAll(Game& game) {
    auto& scripts = game.shared<BattleKinds>().elements;
    addStories(game);
    addMeadows(scripts);
}

}  // namespace ravel::levels
