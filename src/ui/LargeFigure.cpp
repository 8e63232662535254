/*
 * Creates figures for display at a large size, choosing the picture set by the skin's scale, and
 * gives units their size and standing clip.
 */
#include "ui/LargeFigure.h"

#include "animation/Emitters.h"
#include "model/Game.h"
#include "model/units/Roster.h"

namespace ravel {

Ref<BoneSprite> addLargeFigure(Game& game, Group& parent, std::string_view skin) {
    // Portraits and giants are already drawn at this size.
    const bool isSharp = game.animations.getUnitData(skin).scale <= 2;
    // A skin with scale 2 keeps its plain name; one with scale 3 gets the `LARGE` prefix.
    return game.effects.createBoneAnimation(parent, std::string(isSharp ? "" : LARGE).append(skin));
}

Ref<BoneSprite> addLargeUnit(Game& game, Group& parent, int type, float zoom) {
    const UnitDefinition& unit = game.roster.getData(type);
    const auto figure = addLargeFigure(game, parent, unit.skin);
    figure->setScale(unit.scale * zoom);
    figure->setSequence("stay");
    figure->play();
    return figure;
}

void cheer(Game& game, BoneSprite& figure) {
    figure.setSequence("cheer");
    // Needs the sequence set first, since `numFrames` depends on it.
    figure.setFrame(game.random.integer(1, figure.numFrames()));
}

}  // namespace ravel
