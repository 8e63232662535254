/*
 * Shows a status effect on its unit and keeps its duration. The constructor merges the giver's
 * choices into the defined looks, starts the timer, and then shows the lasting mark and the
 * opening animation. `undo` takes the mark and the layers away and shows the closing animation.
 */
#include "skills/casts/ShownCast.h"

#include "model/effects/EffectDefinitions.h"

namespace ravel {
namespace {

Vec2 offsetOf(const CastLook& look, const UnitDefinition& body) {
    Vec2 offset = look.at == CastLook::At::Feet ? Vec2{} : body.hartPoint;
    // Up is negative: a `hartPoint.y` of -30, a `unitHeight` of 40 and a `height` of 5 give -75.
    if (look.at == CastLook::At::Head) offset.y -= body.unitHeight;
    return offset - Vec2{0, look.height};
}

CastDefinition withChosenLooks(CastDefinition definition, const CastData& data) {
    const auto replace = [](std::optional<CastLook>& look, const std::string& effect) {
        if (look && !effect.empty()) look->effect = effect;
        // A look without an effect is dropped, so later code need only check whether the look
        // exists.
        if (look && look->effect.empty()) look.reset();
    };
    replace(definition.loop, data.loop);
    replace(definition.start, data.flash);
    replace(definition.end, data.flash);
    if (definition.loop && data.height) definition.loop->height = *data.height;
    return definition;
}

}  // namespace

ShownCast::ShownCast(GameUnit& man, std::string_view name, const CastData& data)
    : Cast(man, 0),
      definition(withChosenLooks(man.battle.game.effectDefinitions.cast(name), data)),
      name_(name) {
    ShownCast::update(data);
    if (const auto& loop = definition.loop) {
        const Ref<Sprite> mark =
            man.addEffect(loop->effect, offsetOf(*loop, man.data), loop->isBehind);
        if (mark) mark->setScale(loop->scale);
    }
    showOnce(definition.start);
    if (!definition.sound.empty()) man.battle.playSound(definition.sound);
}

// Starts the full duration again, without repeating the opening animation or the sound.
void ShownCast::update(const CastData& data) {
    timer = 0;
    time = data.time.value_or(definition.time);
}

void ShownCast::undo() {
    man.removeLayers(this);
    if (definition.loop) man.removeEffect(definition.loop->effect);
    showOnce(definition.end);
}

void ShownCast::showOnce(const std::optional<CastLook>& look) const {
    if (look) man.showEffect(look->effect, offsetOf(*look, man.data), look->scale, look->isBehind);
}

}  // namespace ravel
