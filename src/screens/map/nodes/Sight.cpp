#include "screens/map/nodes/Sight.h"

#include "screens/map/LockMenus.h"

namespace ravel {

Sight::Sight(MapMenu& map, const NodeData& data, Standing standing, const std::string& picture)
    : MapNode(map, data, standing) {
    const auto view = add<Image>(game.pictures.get(picture));
    scope.tweenFrom(view, ms(500), {.alpha = 0});
    // It has no alert, so it beckons by itself.
    scope.tween(view, ms(750), {.scale = 0.94F},
                {.ease = Ease::inOutSine, .runs = Motion::FOR_EVER, .isPingPong = true});
    listenToTaps();
}

StoryNode::StoryNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing) {
    addLock(add<Image>(game.pictures.get(data.skin)));
    listenToTaps();
}

void StoryNode::showMenu() { scope.own(game.stage.add<StoryMenu>(game, levelData)); }

}  // namespace ravel
