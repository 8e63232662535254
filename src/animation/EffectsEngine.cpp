#include "animation/EffectsEngine.h"

#include "engine/Random.h"

namespace ravel {

Ref<Sprite> EffectsEngine::createSprite(Group& parent, std::string_view name, Vec2 place,
                                        Placing how) {
    Ref<Sprite> sprite = parent.addAt<Sprite>(place, pictures_.sequence(name));
    sprite->xScale = how.scale * static_cast<float>(how.facing);
    sprite->yScale = how.scale;
    sprite->rotation = how.rotation;
    return sprite;
}

Ref<Sprite> EffectsEngine::createAnimation(Group& parent, std::string_view name, Vec2 place,
                                           Placing how) {
    Ref<Sprite> sprite = createSprite(parent, name, place, how);
    sprite->play();
    return sprite;
}

Ref<Sprite> EffectsEngine::createEffect(Group& parent, std::string_view name, Vec2 place,
                                        Placing how) {
    Ref<Sprite> sprite = createAnimation(parent, name, place, how);
    sprite->isRemovedAtEnd = true;
    return sprite;
}

Handle EffectsEngine::tCreateBitmapEffect(Scope& scope, Group& parent, std::string_view name,
                                          Vec2 place, Entrance entrance, Placing how) {
    const auto group = std::static_pointer_cast<Group>(parent.shared_from_this());
    return scope.after(ticks(entrance.delay), [=, this, &scope, name = std::string(name)] {
        const Ref<Sprite> effect = createEffect(*group, name, place, how);
        if (!entrance.isFadingIn) return;
        effect->alpha = 0;
        scope.tween(effect, ms(10 * effect->numFrames()), {.alpha = 0.9F});
    });
}

void EffectsEngine::createLiteEffects(Scope& scope, Group& parent, std::string_view name,
                                      Vec2 place, const Shower& shower) {
    const auto aside = [this](float most) {
        return random_.offset(-static_cast<int>(most), static_cast<int>(most));
    };
    for (int i = 0; i < shower.count; ++i) {
        const Vec2 offset{aside(shower.spread.x), aside(shower.spread.y)};
        tCreateBitmapEffect(scope, parent, name, place + offset,
                            {shower.step * i, shower.isFadingIn});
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

Ref<BoneSprite> EffectsEngine::createAnim(Group& parent, std::string_view skin, Vec2 place,
                                          std::string_view clip) {
    Ref<BoneSprite> figure = createBoneAnimation(parent, skin);
    figure->setPosition(place);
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
