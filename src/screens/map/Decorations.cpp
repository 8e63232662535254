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
    // Figures with another first clip switch between that clip and standing, and mostly stand.
    if (clip != "stay") {
        figure->finishedRun.connect(map.scope, [&map, clip, figure = figure.get()] {
            figure->setSequence(map.game.random.chance(0.9) ? "stay" : clip);
        });
    }
    return figure;
}

/// The shortest time until a figure hides a gem again. The longest is twice as long.
Seconds shortestPause(const MapMenu& map) {
    return map.game.levels.definitions.world().MAR_RESET_ITEMS_TIME;
}

/// Gives a gem at the first touch. The gem appears at the finger if `thing` is a figure, and at the
/// thing's own position if it is small.
void hideGem(MapMenu& map, const Ref<Animation>& thing, const std::string& timer, bool isFigure) {
    thing->isControl = true;
    thing->onTouch([&map, &thing = *thing, timer, isFigure](const Touch& touch) {
        if (!touch.isBegan()) return false;
        const auto shortest = static_cast<int>(shortestPause(map));
        map.game.timers.start(timer, map.game.random.integer(shortest, 2 * shortest));
        const Vec2 gemPosition =
            isFigure ? map.things().contentToLocal(touch.point) : thing.position();
        map.things().addAt<GemUp>(gemPosition, map.game, 1);
        thing.removeSelf();
        return false;  // so that the same finger can also move the map
    });
}

void addDecoration(MapMenu& map, const Record& thing) {
    const auto name = thing.get<std::string>("name");
    const Vec2 position{thing.get<float>("x"), thing.get<float>("y")};
    const auto scale = thing.get<float>("scale", 1);
    const auto timer = thing.get<std::string>("timer", "");
    const bool isFigure = thing.choice("kind", {"bone", "sprite"}) == 0;
    const auto frame = thing.get<int>("frame", 1);
    const float facing = thing.get<bool>("isMirrored", false) ? -1 : 1;
    const bool hidesGem = !timer.empty();
    const bool isGemTaken = hidesGem && map.game.timers.get(timer, 2 * shortestPause(map)) > 0;
    if (isGemTaken) return;

    const Ref<Animation> animation =
        isFigure ? addFigure(map, thing, name)
                 : Ref<Animation>(map.game.effects.createAnimation(map.things(), name, {}));
    animation->name = name;
    animation->setPosition(position);
    animation->xScale = scale * facing;
    animation->yScale = scale;
    animation->setFrame(frame);
    if (hidesGem) hideGem(map, animation, timer, isFigure);
}

}  // namespace

void addDecorations(MapMenu& map) {
    const Record file = Record::load(map.game.folders.data + "/map/decorations.json");
    for (const Record& thing : file["decorations"].items()) addDecoration(map, thing);
}

}  // namespace ravel
