/*
 * Builds one-shot light effects and computes ring layouts. The lightning functions reduce to
 * createLineEffect, which turns and stretches a picture between two points, and add flashes,
 * sparks or sound. createRound draws nothing and leaves the use of its points to the caller.
 */
#include "battle/commands/Beams.h"

#include "battle/commands/Flights.h"
#include "battle/commands/Impacts.h"
#include "battle/units/GameUnit.h"

namespace ravel {

Ref<Sprite> createLineEffect(GameEngine& battle, std::string_view name, Vec2 from, Vec2 to,
                             const Beam& beam) {
    Group& layer = beam.parent ? *beam.parent : *battle.mcEffectsContainer;
    Ref<Sprite> effect = battle.effects.createEffect(
        layer, name, from,
        {.rotation = headingOf(to - from), .facing = battle.visualRandom.sign()});
    // A distance of 300 with pictures of length 200 gives a scale of 1.5, so `beam.length` must
    // not be 0.
    effect->yScale = (to - from).length() / beam.length;
    effect->toBack();
    return effect;
}

void createLightJump(std::string_view name, const GameUnit& from, GameUnit& to) {
    GameEngine& battle = to.battle;
    createLineEffect(battle, name, from.firePoint(), to.hartPoint());
    battle.playSound("sndLight");
    if (const Ref<Sprite> sparks = to.showEffect("effEll", to.data.hartPoint))
        sparks->rotation = battle.visualRandom.offset(1, 360);
}

void createSkyBeam(GameEngine& battle, Vec2 feet, float width) {
    Group& layer = *battle.mcUnitsContainer;
    battle.effects.createEffect(layer, "eff/21YLuch", feet + Vec2{0, 2})->yScale = 2;
    battle.effects.createEffect(layer, "effGLightUp", feet + Vec2{0, 1}, {.scale = 2})->xScale =
        width;
    createFlash(battle, feet);
}

void callLightning(GameEngine& battle, Vec2 feet) {
    battle.effects.createEffect(*battle.mcBackContainer, "effRoundEll", feet);
    createLineEffect(battle, "light/BlueLight", feet - Vec2{0, 400}, feet - Vec2{0, 45});
    createFlash(battle, feet);
    shaker(battle);
}

std::vector<RingPoint> createRound(Vec2 centre, float radius, int count, float turn) {
    constexpr float FLATNESS = 0.7F;
    std::vector<RingPoint> ring;
    for (int i = 0; i < count; ++i) {
        const float degrees = 360 * static_cast<float>(i) / static_cast<float>(count);
        Vec2 outwards = alongHeading(degrees - turn);
        // Flattening comes before headingOf, so the rotation follows the ellipse: a direction of
        // 45 degrees becomes about 55. A `count` of 0 skips the loop and its division.
        outwards.y *= FLATNESS;
        ring.push_back({.place = centre + outwards * radius, .rotation = headingOf(outwards)});
    }
    return ring;
}

}  // namespace ravel
