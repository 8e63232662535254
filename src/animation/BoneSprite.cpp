#include "animation/BoneSprite.h"

#include "engine/DrawList.h"
#include "engine/Log.h"
#include "engine/Random.h"

namespace ravel {

BoneSprite::BoneSprite(const AnimationDefinition& definition, const SkinVariants& variants,
                       Random& random, Log& log)
    : definition_(definition), random_(random), log_(log) {
    parts_.reserve(definition.parts.size());
    for (const auto& part : definition.parts) parts_.push_back({part.pictures});
    for (std::size_t i = 0; i < std::min(variants.size(), definition.variants.size()); ++i) {
        if (!variants[i]) continue;
        for (const auto& change : definition.variants[i])
            parts_[change.part].pictures = change.pictures;
    }
}

void BoneSprite::setSequence(std::string_view clip) {
    animation_ = clip;
    sequel_.cancel();
    const auto found = definition_.clips.find(clip);
    if (found == definition_.clips.end()) {
        return log_.warning("No move <" + animation_ + "> in BoneSprite = " + definition_.skin);
    }
    const AnimationDefinition::Range& range = random_.pick(found->second);
    startFrame_ = range.first;
    restart(range.last - range.first + 1);
}

void BoneSprite::playOnce(std::string_view clip, std::string_view next) {
    setSequence(clip);
    play();
    sequel_ = atEnd([this, next = std::string(next)] { setSequence(next); });
}

std::optional<Affine> BoneSprite::getPart(std::string_view name) const {
    for (const auto& pose : poses()) {
        if (definition_.parts[pose.part].name == name) return transformOf(pose);
    }
    return std::nullopt;
}

std::vector<BoneSprite::ShownPart> BoneSprite::shownParts() const {
    std::vector<ShownPart> shown;
    for (const auto& pose : poses()) {
        if (!parts_[pose.part].isShown || pose.alpha == 0) continue;
        shown.push_back({definition_.parts[pose.part].name, &pictureOf(pose), transformOf(pose)});
    }
    return shown;
}

void BoneSprite::setPartVisible(std::string_view name, bool isShown) {
    for (std::size_t i = 0; i < parts_.size(); ++i) {
        if (definition_.parts[i].name == name) parts_[i].isShown = isShown;
    }
}

Sequence BoneSprite::changePart(std::string_view name, Sequence pictures) {
    Sequence before;
    for (std::size_t i = 0; i < parts_.size(); ++i) {
        if (definition_.parts[i].name == name) before = std::exchange(parts_[i].pictures, pictures);
    }
    return before;
}

const Picture& BoneSprite::pictureOf(const AnimationDefinition::Pose& pose) const {
    const Sequence pictures = parts_[pose.part].pictures;
    if (pose.picture == 0) return pictures[static_cast<std::size_t>(age()) % pictures.size()];
    return pictures[std::min<std::size_t>(pose.picture, pictures.size()) - 1];
}

// Tracks count in pixels of the sheet, pictures in units.
Affine BoneSprite::transformOf(const AnimationDefinition::Pose& pose) const {
    const float k = pictureOf(pose).density;
    const Affine& m = pose.transform;
    return {m.a * k, m.b * k, m.c * k, m.d * k, m.tx, m.ty};
}

Rect BoneSprite::localBounds() const {
    Rect box;
    for (const auto& pose : poses()) {
        if (parts_[pose.part].isShown) box = box.united(transformOf(pose) * pictureOf(pose).shown);
    }
    return box;
}

void BoneSprite::draw(DrawList& list, const Paint& paint) const {
    const Ink opaque(paint);
    for (const auto& pose : poses()) {
        if (!parts_[pose.part].isShown || pose.alpha == 0) continue;
        const Ink ink = pose.alpha == 255
                            ? opaque
                            : Ink(paint, WHITE.withAlpha(static_cast<float>(pose.alpha) / 255));
        list.picture(pictureOf(pose), paint.transform * transformOf(pose), ink, paint.clip);
    }
}

}  // namespace ravel
