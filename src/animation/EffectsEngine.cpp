/*
 * Creates sprites and figures in a given group, in steps that build on each other: a still sprite,
 * one that plays, and one that also removes itself at its end. Delayed effects and showers wait in
 * a `Scope` and then take the same path. Figures get their definition from the
 * `AnimationsManager`, and everything random comes from `random_` unless a caller supplies its own
 * source for clips.
 */
#include "animation/EffectsEngine.h"

#include "engine/Random.h"

namespace ravel {

Ref<Sprite> EffectsEngine::createSprite(Group& parent, std::string_view name, Vec2 position,
                                        Placing placing) {
    Ref<Sprite> sprite = parent.addAt<Sprite>(position, pictures_.sequence(name));
    // Mirroring negates only the horizontal scale: scale 2 with facing -1 gives -2 and 2.
    sprite->xScale = placing.scale * static_cast<float>(placing.facing);
    sprite->yScale = placing.scale;
    sprite->rotation = placing.rotation;
    return sprite;
}

Ref<Sprite> EffectsEngine::createAnimation(Group& parent, std::string_view name, Vec2 position,
                                           Placing placing) {
    Ref<Sprite> sprite = createSprite(parent, name, position, placing);
    sprite->play();
    return sprite;
}

Ref<Sprite> EffectsEngine::createEffect(Group& parent, std::string_view name, Vec2 position,
                                        Placing placing) {
    Ref<Sprite> sprite = createAnimation(parent, name, position, placing);
    sprite->isRemovedAtEnd = true;
    return sprite;
}

Handle EffectsEngine::tCreateBitmapEffect(Scope& scope, Group& parent, std::string_view name,
                                          Vec2 position, Entrance entrance, Placing placing) {
    const auto group = std::static_pointer_cast<Group>(parent.shared_from_this());
    // The closure runs later, so it holds the group by shared pointer and has its own copy of the
    // name, whose characters may be gone by then.
    return scope.after(ticks(entrance.delay), [=, this, &scope, name = std::string(name)] {
        const Ref<Sprite> effect = createEffect(*group, name, position, placing);
        if (!entrance.isFadingIn) return;
        effect->alpha = 0;
        // Takes 10 ms per picture: 30 pictures fade in over 300 ms, up to an alpha of 0.9.
        scope.tween(effect, ms(10 * effect->numFrames()), {.alpha = 0.9F});
    });
}

void EffectsEngine::createLiteEffects(Scope& scope, Group& parent, std::string_view name,
                                      Vec2 position, const Shower& shower) {
    const auto randomUpTo = [this](float limit) {
        // The limit loses its fraction: a spread of 12.7 gives offsets of at most 12.
        return random_.offset(-static_cast<int>(limit), static_cast<int>(limit));
    };
    for (int i = 0; i < shower.count; ++i) {
        const Vec2 offset{randomUpTo(shower.spread.x), randomUpTo(shower.spread.y)};
        // With a step of 20, the effects get the delays 0, 20, 40 and so on.
        const Entrance entrance{.delay = shower.step * i, .isFadingIn = shower.isFadingIn};
        tCreateBitmapEffect(scope, parent, name, position + offset, entrance);
    }
}

Ref<BoneSprite> EffectsEngine::createBoneAnimation(Group& parent, std::string_view skin,
                                                   const std::optional<SkinVariants>& variants,
                                                   Random* clipRandom) {
    return parent.add<BoneSprite>(
        animations_.getUnitData(skin),
        variants ? *variants : animations_.getSkinRandomArray(skin, random_),
        clipRandom ? *clipRandom : random_, log_);
}

Ref<BoneSprite> EffectsEngine::createAnim(Group& parent, std::string_view skin, Vec2 position,
                                          std::string_view clip) {
    Ref<BoneSprite> figure = createBoneAnimation(parent, skin);
    figure->setPosition(position);
    // Undoes the scale of the track: a definition with scale 4 is shown at 0.25.
    figure->setScale(1 / figure->definition().scale);
    figure->setSequence(clip);
    figure->play();
    return figure;
}

void EffectsEngine::preload(std::string_view skin) {
    const std::string& sheet = animations_.getUnitData(skin).sheet;
    if (!sheet.empty()) pictures_.preload(sheet);
}

}  // namespace ravel
