#include "battle/commands/Beams.h"

#include "battle/GameEngine.h"
#include "battle/commands/Flights.h"

namespace ravel {

Ref<Sprite> createLineEffect(GameEngine& battle, std::string_view name, Vec2 from, Vec2 to,
                             const Beam& beam) {
    Ref<Sprite> effect = battle.effects.createEffect(
        beam.parent ? *beam.parent : *battle.mcEffectsContainer, name, from,
        {.rotation = headingOf(to - from), .facing = battle.looks.sign()});
    effect->yScale = (to - from).length() / beam.length;
    effect->toBack();
    return effect;
}

std::vector<RingPoint> createRound(Vec2 centre, float radius, int count, float turn) {
    constexpr float FLATNESS = 0.7F;
    std::vector<RingPoint> ring;
    for (int i = 0; i < count; ++i) {
        Vec2 way = alongHeading(360 * static_cast<float>(i) / static_cast<float>(count) - turn);
        way.y *= FLATNESS;
        ring.push_back({centre + way * radius, headingOf(way)});
    }
    return ring;
}

}  // namespace ravel
