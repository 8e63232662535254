/*
 * Creates a unit's animated figure, scales it to fit a given space and centres it there.
 */
#include "ui/UnitFigure.h"

#include "model/Game.h"
#include "model/units/Roster.h"

namespace ravel {

Ref<BoneSprite> addUnitFigure(Game& game, Group& parent, int type, Vec2 place, Vec2 room,
                              std::string_view clip, float largest) {
    const auto figure = game.effects.createAnim(parent, game.roster.getData(type).skin, {}, clip);
    const Vec2 size = figure->bounds().size();
    // With `largest` 1, a figure of 80 x 200 in a room of 100 x 100 is scaled by min(1, 0.5, 1.25)
    // = 0.5.
    figure->setScale(figure->xScale * std::min({largest, room.y / size.y, room.x / size.x}));
    // The bounds are measured again here, because scaling has changed them.
    figure->setPosition(place - figure->bounds().centre());
    return figure;
}

}  // namespace ravel
