#include "animation/EffectsEngine.h"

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

Ref<BoneSprite> EffectsEngine::createBoneAnimation(Group& parent, std::string_view skin,
                                                   const std::optional<SkinVariants>& variants) {
    return parent.add<BoneSprite>(
        animations_.getUnitData(skin),
        variants ? *variants : animations_.getSkinRandomArray(skin, random_), random_, log_);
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
