/*
 * Squashes a grey circle on the back layer into an ellipse and hands it to the battle's scope to
 * own.
 */
#include "battle/commands/Shadows.h"

#include "battle/GameEngine.h"

namespace ravel {

Ref<Shape> addShadow(GameEngine& battle, Vec2 ground, float radius, Vec2 scale) {
    Ref<Shape> shadow = battle.scope.own(
        battle.mcBackContainer->addAt<Shape>(ground, radius, Color::grey(0.1F, 0.3F)));
    shadow->xScale = scale.x;
    shadow->yScale = scale.y;
    return shadow;
}

}  // namespace ravel
