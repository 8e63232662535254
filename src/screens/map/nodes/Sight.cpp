#include "screens/map/nodes/Sight.h"

#include "screens/map/LockMenus.h"

namespace ravel {

Sight::Sight(MapMenu& map, const NodeData& data, Standing standing, const std::string& picture)
    : MapNode(map, data, standing) {
    // The place has no alert, so it pulses to attract the player.
    scope.start(pulse(add<Image>(game.pictures.get(picture))));
    listenToTaps();
}

StoryNode::StoryNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing) {
    addLockUnlessOpen(add<Image>(game.pictures.get(data.skin)));
    listenToTaps();
}

void StoryNode::showMenu() { scope.own(game.stage.add<StoryMenu>(game, levelData)); }

}  // namespace ravel
