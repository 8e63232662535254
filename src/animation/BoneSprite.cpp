#include "animation/BoneSprite.h"

#include "engine/DrawList.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "services/constants/UnitType.h"

namespace ravel {

class BoneSprite::Loan final : public Node {
public:
    Loan(BoneSprite& figure, std::string_view part)
        : figure_(figure), part_(part), following_(figure.stepped.connect([this] { follow(); })) {}

    void follow() {
        const std::optional<Affine> part = figure_.getPart(part_);
        if (part && parent()) setPosition(figure_.pointIn(*parent(), *part * Vec2{}));
    }

    Rect localBounds() const override { return {}; }

private:
    // Through the figure, so that the part has its place and look of this very moment.
    void draw(DrawList& list, const Paint& paint) const override {
        if (!figure_.parent()) return;
        Paint outer = paint;
        outer.transform =
            paint.transform * contentTransform().inverse() * figure_.parent()->contentTransform();
        figure_.drawnBy_ = this;
        figure_.render(list, outer);
        figure_.drawnBy_ = nullptr;
    }

    void onRemove() override {
        following_.cancel();
        for (Part& part : figure_.parts_) {
            if (part.loan == this) part.loan = nullptr;
        }
    }

    BoneSprite& figure_;  // removes its loans when it goes
    std::string part_;
    Handle following_;
};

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

BoneSprite::~BoneSprite() { dismissAll(); }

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
    unhideAbsentParts();
    clipBegan.emit();
}

void BoneSprite::playOnce(std::string_view clip, std::string_view next) {
    setSequence(clip);
    play();
    sequel_ = atEnd([this, next = std::string(next)] { setSequence(next); });
}

void BoneSprite::stop() {
    sequel_.cancel();
    startFrame_ += frame() - 1;
    restart(1);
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

void BoneSprite::setPartVisible(std::string_view name, bool isShown, int number) {
    int found = 0;
    for (std::size_t i = 0; i < parts_.size(); ++i) {
        if (definition_.parts[i].name != name) continue;
        if (++found == number || number == 0) parts_[i].isShown = isShown;
    }
    if (!isShown && !hiding_.isActive()) hiding_ = stepped.connect([this] { unhideAbsentParts(); });
}

Sequence BoneSprite::changePart(std::string_view name, Sequence pictures) {
    Sequence before;
    for (std::size_t i = 0; i < parts_.size(); ++i) {
        if (definition_.parts[i].name == name) before = std::exchange(parts_[i].pictures, pictures);
    }
    partChanged.emit(name);
    return before;
}

void BoneSprite::unhideAbsentParts() {
    for (std::size_t i = 0; i < parts_.size(); ++i) {
        if (!parts_[i].isShown && !getPart(definition_.parts[i].name)) parts_[i].isShown = true;
    }
}

// Each guest sits in a group of its own, which it leaves as it would any other.
void BoneSprite::attach(std::string_view part, Ref<Node> guest, Seat seat) {
    if (isRemoved()) return guest->removeSelf();
    std::erase_if(guests_, [](const Guest& old) { return old.holder->children().empty(); });
    const auto holder = std::make_shared<Group>();
    guests_.push_back({std::string(part), seat, holder});
    putOnStage(*holder, stage(), clock_);
    holder->insert(std::move(guest));
}

Ref<Node> BoneSprite::lendPart(std::string_view name, Group& layer) {
    std::erase_if(loans_, [](const Ref<Loan>& old) { return old->isRemoved(); });
    const Ref<Loan> loan = loans_.emplace_back(layer.add<Loan>(*this, name));
    if (isRemoved()) loan->removeSelf();
    if (loan->isRemoved()) return loan;
    for (std::size_t i = 0; i < parts_.size(); ++i) {
        if (definition_.parts[i].name == name) parts_[i].loan = loan.get();
    }
    loan->follow();
    return loan;
}

void BoneSprite::onPlaced(Stage* stage, Clock* clock) {
    Animation::onPlaced(stage, clock);
    clock_ = clock;
    for (const Guest& guest : guests_) putOnStage(*guest.holder, stage, clock);
}

void BoneSprite::onRemove() {
    dismissAll();
    Animation::onRemove();
}

void BoneSprite::dismissAll() {
    for (const Guest& guest : std::exchange(guests_, {})) guest.holder->removeSelf();
    for (const Ref<Loan>& loan : std::exchange(loans_, {})) loan->removeSelf();
}

const Picture& BoneSprite::pictureOf(const AnimationDefinition::Pose& pose) const {
    const Sequence pictures = parts_[pose.part].pictures;
    if (pose.picture == 0)
        return pictures[static_cast<std::size_t>(framesPlayed()) % pictures.size()];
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
    const bool hasGuests = !guests_.empty();
    for (const auto& pose : poses()) {
        const Part& part = parts_[pose.part];
        if (part.loan != drawnBy_) continue;
        if (hasGuests) drawGuests(list, paint, pose, true);
        if (part.isShown && pose.alpha != 0) {
            const Ink ink = pose.alpha == 255
                                ? opaque
                                : Ink(paint, WHITE.withAlpha(static_cast<float>(pose.alpha) / 255));
            list.picture(pictureOf(pose), paint.transform * transformOf(pose), ink, paint.clip);
        }
        if (hasGuests) drawGuests(list, paint, pose, false);
    }
    for (const Guest& guest : guests_) {
        if (guest.part.empty() && !drawnBy_) guest.holder->render(list, paint);
    }
}

void BoneSprite::drawGuests(DrawList& list, const Paint& paint,
                            const AnimationDefinition::Pose& pose, bool isBehind) const {
    const auto nameOf = [this](const AnimationDefinition::Pose& of) -> const std::string& {
        return definition_.parts[of.part].name;
    };
    for (const Guest& guest : guests_) {
        if (guest.seat.isBehind != isBehind || guest.part != nameOf(pose)) continue;
        // Of several parts of one name it is with the one that `getPart` tells of.
        if (&*std::ranges::find(poses(), guest.part, nameOf) != &pose) continue;
        Paint seated = paint;
        if (guest.seat.follows == Seat::Follows::Picture) {
            seated.transform = paint.transform * transformOf(pose);
        } else if (guest.seat.follows == Seat::Follows::Place) {
            seated.transform = paint.transform * Affine::of(pose.transform * Vec2{}, 0, {1, 1});
        }
        guest.holder->render(list, seated);
    }
}

}  // namespace ravel
