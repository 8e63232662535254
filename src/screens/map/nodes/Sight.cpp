#include "screens/map/nodes/Sight.h"

#include "screens/map/LockMenus.h"

namespace ravel {

Sight::Sight(MapMenu& map, const NodeData& data, Standing standing, const std::string& skin)
    : MapNode(map, data, standing) {
    if (skin.starts_with("map/")) {
        const auto picture = add<Image>(game.pictures.get(skin));
        addLock(picture);
        // It has no alert, so it beckons by itself.
        if (!isPreview) {
            scope.tween(picture, ms(750), {.scale = 0.94F},
                        {.ease = Ease::inOutSine, .runs = Motion::FOR_EVER, .isPingPong = true});
        }
    } else {
        const Ref<BoneSprite> figure = addFigure(skin);
        addLock(figure);
        stirNowAndThen(figure);
    }
    if (screensOf(data.type).startDialog) listenToTaps();
}

StoryNode::StoryNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing) {
    addLock(add<Image>(game.pictures.get(data.skin)));
    listenToTaps();
}

void StoryNode::showMenu() { scope.own(game.stage.add<StoryMenu>(game, levelData)); }

}  // namespace ravel
