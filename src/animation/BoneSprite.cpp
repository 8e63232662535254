/*
 * Plays a track of poses and draws the parts of the current frame from back to front. A clip
 * supplies a range of frames, and `startFrame_` together with `frame()` selects the poses that all
 * methods read. `parts_` holds the changeable look of each part, under the same index as in the
 * shared definition, which stays untouched. Guests are drawn next to their part without being
 * children of the figure, so stage, clock and removal are passed on to them by hand. A loan sits
 * in another group and calls the figure's `render` again, with `drawnBy_` telling `draw` whose
 * turn it is.
 */
#include "animation/BoneSprite.h"

#include "engine/DrawList.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "services/constants/UnitType.h"

namespace ravel {

class BoneSprite::Loan final : public Node {
public:
    Loan(BoneSprite& figure, std::string_view part)
        : figure_(figure),
          part_(part),
          following_(figure.stepped.connect([this] { moveToPart(); })) {}

    void moveToPart() {
        const std::optional<Affine> part = figure_.getPart(part_);
        if (!part || !parent()) return;
        const Vec2 middle = *part * Vec2{};
        setPosition(figure_.pointIn(*parent(), middle));
    }

    Rect localBounds() const override { return {}; }

private:
    // Lets the figure draw the part, so that the part has its current position and look.
    void draw(DrawList& list, const Paint& paint) const override {
        if (!figure_.parent()) return;
        Paint paintOfFigure = paint;
        // The loan's own transform is taken out and that of the figure's parent put in its place,
        // so the part appears where the figure would have drawn it. The loan's position therefore
        // affects only its order in the layer.
        paintOfFigure.transform =
            paint.transform * contentTransform().inverse() * figure_.parent()->contentTransform();
        figure_.drawnBy_ = this;
        figure_.render(list, paintOfFigure);
        // Must be reset, or the figure's next ordinary pass would draw only the parts of this
        // loan.
        figure_.drawnBy_ = nullptr;
    }

    void onRemove() override {
        following_.cancel();
        for (Part& part : figure_.parts_) {
            // If the part has been lent again since, it points to the newer loan and stays with
            // it.
            if (part.loan == this) part.loan = nullptr;
        }
    }

    BoneSprite& figure_;  // this figure removes its loans before it is destroyed
    std::string part_;
    Handle following_;
};

BoneSprite::BoneSprite(const AnimationDefinition& definition, const SkinVariants& variants,
                       Random& random, Log& log)
    : definition_(definition), random_(random), log_(log) {
    parts_.reserve(definition.parts.size());
    for (const auto& part : definition.parts) parts_.push_back({part.pictures});
    // Variants without a counterpart on the other side are ignored, so an empty list leaves the
    // plain look. If two active variants change the same part, the later one wins.
    for (std::size_t i = 0; i < std::min(variants.size(), definition.variants.size()); ++i) {
        if (!variants[i]) continue;
        for (const auto& change : definition.variants[i])
            parts_[change.part].pictures = change.pictures;
    }
}

BoneSprite::~BoneSprite() { removeGuestsAndLoans(); }

void BoneSprite::setSequence(std::string_view clip) {
    animation_ = clip;
    // Cancelled before the lookup, so this also happens for an unknown clip. `playOnce` sets its
    // own sequel only after this call, or it would be cancelled here.
    sequel_.cancel();
    const auto found = definition_.clips.find(clip);
    if (found == definition_.clips.end()) {
        return log_.warning("No move <" + animation_ + "> in BoneSprite = " + definition_.skin);
    }
    const AnimationDefinition::Range& range = random_.pick(found->second);
    startFrame_ = range.first;
    // For a range from 11 to 20, `startFrame_` is 11 and the animation has 10 frames. Its frame 4
    // is then frame 11 + 4 - 1 = 14 of the track.
    restart(range.last - range.first + 1);
    // The pose has already changed, so this doesn't wait for the next step.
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
    // Turns the current frame into a range of its own: with `startFrame_` 11 and frame 4, it
    // becomes 14 with a length of 1. `frame()` has to be read before `restart`.
    startFrame_ += frame() - 1;
    restart(1);
}

std::optional<Affine> BoneSprite::getPart(std::string_view name) const {
    // If several parts of the frame have this name, the rearmost one is returned.
    for (const auto& pose : poses()) {
        if (definition_.parts[pose.part].name == name) return transformOf(pose);
    }
    return std::nullopt;
}

std::vector<BoneSprite::ShownPart> BoneSprite::shownParts() const {
    std::vector<ShownPart> shown;
    for (const auto& pose : poses()) {
        // Lent parts are included, because `loan` isn't checked here.
        if (!parts_[pose.part].isShown || pose.alpha == 0) continue;
        shown.push_back({definition_.parts[pose.part].name, &pictureOf(pose), transformOf(pose)});
    }
    return shown;
}

void BoneSprite::setPartVisible(std::string_view name, bool isShown, int number) {
    int found = 0;
    for (std::size_t i = 0; i < parts_.size(); ++i) {
        if (definition_.parts[i].name != name) continue;
        // Counts in the order of the definition, not in drawing order, and includes parts that the
        // current frame lacks.
        ++found;
        const bool isChosen = number == 0 || number == found;
        if (isChosen) parts_[i].isShown = isShown;
    }
    // One connection serves all hidden parts, so a second one is made only if the first has ended.
    if (!isShown && !unhiding_.isActive())
        unhiding_ = stepped.connect([this] { unhideAbsentParts(); });
}

Sequence BoneSprite::changePart(std::string_view name, Sequence pictures) {
    Sequence formerPictures;
    for (std::size_t i = 0; i < parts_.size(); ++i) {
        if (definition_.parts[i].name != name) continue;
        // All parts with this name get the new pictures, but only the former ones of the last are
        // returned.
        formerPictures = parts_[i].pictures;
        parts_[i].pictures = pictures;
    }
    partChanged.emit(name);
    return formerPictures;
}

void BoneSprite::unhideAbsentParts() {
    for (std::size_t i = 0; i < parts_.size(); ++i) {
        // The test goes by name: while one part of this name is in the frame, hidden namesakes
        // stay hidden.
        if (!parts_[i].isShown && !getPart(definition_.parts[i].name)) parts_[i].isShown = true;
    }
}

// Each guest has a group of its own. A guest that has left its group has also left the figure.
void BoneSprite::attach(std::string_view part, Ref<Node> guest, Seat seat) {
    if (isRemoved()) return guest->removeSelf();
    // Groups whose guest has left are cleared away here, so they don't pile up in a figure that
    // gets many short effects.
    std::erase_if(guests_, [](const Guest& other) { return other.holder->children().empty(); });
    const auto holder = std::make_shared<Group>();
    guests_.push_back({std::string(part), seat, holder});
    // Done before the guest is inserted, so that it enters a group that already has the figure's
    // stage and clock. `onPlaced` repeats this when the figure itself is placed.
    putOnStage(*holder, stage(), clock_);
    holder->insert(std::move(guest));
}

Ref<Node> BoneSprite::lendPart(std::string_view name, Group& layer) {
    std::erase_if(loans_, [](const Ref<Loan>& other) { return other->isRemoved(); });
    const Ref<Loan> loan = loans_.emplace_back(layer.add<Loan>(*this, name));
    if (isRemoved()) loan->removeSelf();
    // A removed loan must not be entered in `parts_`: the figure would leave the part to an object
    // that no longer draws it.
    if (loan->isRemoved()) return loan;
    for (std::size_t i = 0; i < parts_.size(); ++i) {
        if (definition_.parts[i].name == name) parts_[i].loan = loan.get();
    }
    // Without this, the loan would have no proper position in the layer until the next step.
    loan->moveToPart();
    return loan;
}

void BoneSprite::onPlaced(Stage* stage, Clock* clock) {
    Animation::onPlaced(stage, clock);
    clock_ = clock;
    for (const Guest& guest : guests_) putOnStage(*guest.holder, stage, clock);
}

void BoneSprite::onRemove() {
    removeGuestsAndLoans();
    Animation::onRemove();
}

void BoneSprite::removeGuestsAndLoans() {
    // The lists are emptied first, so whatever the removals trigger finds no guests or loans here
    // and can't disturb the loops.
    const std::vector<Guest> guests = std::exchange(guests_, {});
    for (const Guest& guest : guests) guest.holder->removeSelf();
    const std::vector<Ref<Loan>> loans = std::exchange(loans_, {});
    for (const Ref<Loan>& loan : loans) loan->removeSelf();
}

const Picture& BoneSprite::pictureOf(const AnimationDefinition::Pose& pose) const {
    const Sequence pictures = parts_[pose.part].pictures;
    const bool runsByItself = pose.picture == 0;
    // With 3 pictures and 7 frames played, this is index 7 % 3 = 1. The count doesn't depend on
    // the clip's frame, so it goes on after `stop`.
    if (runsByItself) return pictures[static_cast<std::size_t>(framesPlayed()) % pictures.size()];
    // Replacement pictures may be fewer than the track expects: number 5 of a sequence of 3 shows
    // the third.
    const std::size_t number = std::min<std::size_t>(pose.picture, pictures.size());
    return pictures[number - 1];
}

// `pose.transform` expects a picture that is measured in pixels. Our pictures are measured in
// units, each as long as `density` pixels, so the scale is multiplied by `density`. The position
// needs no change, because it is in the figure's units.
Affine BoneSprite::transformOf(const AnimationDefinition::Pose& pose) const {
    const float density = pictureOf(pose).density;
    const Affine& m = pose.transform;
    return {m.a * density, m.b * density, m.c * density, m.d * density, m.tx, m.ty};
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
        // In the ordinary pass `drawnBy_` is null, which selects the parts that aren't lent.
        // During a loan's pass, only the parts of that loan match.
        const bool isDrawnElsewhere = part.loan != drawnBy_;
        if (isDrawnElsewhere) continue;
        if (hasGuests) drawGuests(list, paint, pose, Side::Behind);
        if (part.isShown && pose.alpha != 0) {
            // An alpha of 51 gives 51 / 255 = 0.2. Opaque parts share one `Ink`.
            const Ink ink = pose.alpha == 255
                                ? opaque
                                : Ink(paint, WHITE.withAlpha(static_cast<float>(pose.alpha) / 255));
            list.addPicture(pictureOf(pose), paint.transform * transformOf(pose), ink, paint.clip);
        }
        if (hasGuests) drawGuests(list, paint, pose, Side::InFront);
    }
    for (const Guest& guest : guests_) {
        // Only in the ordinary pass, or each loan would draw these guests once more.
        if (guest.part.empty() && !drawnBy_) guest.holder->render(list, paint);
    }
}

void BoneSprite::drawGuests(DrawList& list, const Paint& paint,
                            const AnimationDefinition::Pose& pose, Side side) const {
    const auto partNameOf = [this](const AnimationDefinition::Pose& posed) -> const std::string& {
        return definition_.parts[posed.part].name;
    };
    for (const Guest& guest : guests_) {
        const Side sideOfGuest = guest.seat.isBehind ? Side::Behind : Side::InFront;
        if (sideOfGuest != side || guest.part != partNameOf(pose)) continue;
        // If several parts have this name, the guest is drawn only with the first one, whose
        // position `getPart` returns.
        const AnimationDefinition::Pose& firstOfName =
            *std::ranges::find(poses(), guest.part, partNameOf);
        // Comparing addresses works because `poses()` is a view of the definition's own list, not
        // a copy.
        if (&firstOfName != &pose) continue;

        Paint paintOfGuest = paint;
        if (guest.seat.follows == Seat::Follows::Picture) {
            paintOfGuest.transform = paint.transform * transformOf(pose);
        } else if (guest.seat.follows == Seat::Follows::Place) {
            // Only the position is taken over, without the part's rotation and stretch.
            // `Follows::Depth` reaches neither branch and keeps the figure's transform.
            const Vec2 middle = pose.transform * Vec2{};
            paintOfGuest.transform = paint.transform * Affine::of(middle, 0, {1, 1});
        }
        guest.holder->render(list, paintOfGuest);
    }
}

}  // namespace ravel
