#include "screens/map/Decorations.h"

#include "engine/Record.h"
#include "model/map/MapDefinitions.h"
#include "screens/map/MapMenu.h"
#include "services/state/GameData.h"
#include "ui/GemUp.h"

namespace ravel {
namespace {

Ref<Animation> addFigure(MapMenu& map, const Record& thing, const std::string& name) {
    const auto figure = map.game.effects.createBoneAnimation(map.things(), name);
    const auto clip = thing.get<std::string>("clip", "stay");
    figure->setSequence(clip);
    figure->play();
    // Who begins with another clip changes between the two, and mostly stands.
    if (clip != "stay") {
        figure->finishedRun.connect(map.scope, [&map, clip, figure = figure.get()] {
            figure->setSequence(map.game.random.chance(0.9) ? "stay" : clip);
        });
    }
    return figure;
}

/// Until there is another gem; it may be twice as long.
Seconds shortestPause(const MapMenu& map) {
    return map.game.levels.definitions.world().MAR_RESET_ITEMS_TIME;
}

void hideGem(MapMenu& map, const Ref<Animation>& thing, const std::string& timer) {
    map.ground.zoom.addListener(map.scope, *thing, [&map, thing, timer] {
        if (thing->isRemoved()) return;
        const auto least = static_cast<int>(shortestPause(map));
        map.game.timers.start(timer, map.game.random.integer(least, 2 * least));
        map.things().addAt<GemUp>(thing->bounds().centre(), map.game, 1);
        thing->removeSelf();
    });
}

void addDecoration(MapMenu& map, const Record& thing) {
    const auto name = thing.get<std::string>("name");
    const Vec2 place{thing.get<float>("x"), thing.get<float>("y")};
    const auto scale = thing.get<float>("scale", 1);
    const auto timer = thing.get<std::string>("timer", "");
    const bool isFigure = thing.choice("kind", {"bone", "sprite"}) == 0;
    const auto frame = thing.get<int>("frame", 1);
    const float facing = thing.get<bool>("isMirrored", false) ? -1 : 1;
    if (!timer.empty() && map.game.timers.get(timer, 2 * shortestPause(map)) > 0) return;

    const Ref<Animation> animation =
        isFigure ? addFigure(map, thing, name)
                 : Ref<Animation>(map.game.effects.createAnimation(map.things(), name, {}));
    animation->name = name;
    animation->setPosition(place);
    animation->xScale = scale * facing;
    animation->yScale = scale;
    animation->setFrame(frame);
    if (!timer.empty()) hideGem(map, animation, timer);
}

}  // namespace

void addDecorations(MapMenu& map) {
    const Record file = Record::load(map.game.folders.data + "/map/decorations.json");
    for (const Record& thing : file["decorations"].items()) addDecoration(map, thing);
}

}  // namespace ravel
