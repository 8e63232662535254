// The animated figure of a unit, a building or a portrait, made of cut-out parts. It is a single
// object in the display tree and draws its parts itself. Its position is the point on the ground
// between its feet.
#pragma once

#include "animation/AnimationsManager.h"
#include "engine/Animation.h"

namespace ravel {

/// How a guest follows the part of the figure to which it is attached.
struct Seat {
    enum class Follows {
        Place,    ///< moves with the part but stays upright, in the figure's units: a rider
        Picture,  ///< turned and stretched like the part, in its picture's units: ice, an arrow
        Depth,    ///< drawn next to the part, but placed relative to the figure
    };

    Follows follows = Follows::Place;
    bool isBehind = false;
};

class BoneSprite : public Animation {
public:
    /// `random` chooses among the ranges of a clip. It must exist for as long as the figure plays.
    BoneSprite(const AnimationDefinition& definition, const SkinVariants& variants, Random& random,
               Log& log);
    ~BoneSprite() override;

    /// Sent when a new clip has changed the pose at once, before the next step of the animation.
    Signal<> clipBegan;
    /// Sent after `changePart`, with the name of the part.
    Signal<std::string_view> partChanged;

    const AnimationDefinition& definition() const { return definition_; }

    /// Goes to the first frame of a clip and repeats the clip. If it has several ranges, one is
    /// chosen at random, so read `numFrames` only afterwards. If the figure doesn't have the clip,
    /// a warning is logged and the current clip goes on, without the `next` of `playOnce`.
    void setSequence(std::string_view clip);
    bool hasClip(std::string_view clip) const { return definition_.clips.contains(clip); }
    /// The clip that was last asked for, even if the figure doesn't have it.
    const std::string& animation() const { return animation_; }

    /// Plays the clip once, and then repeats `next`.
    void playOnce(std::string_view clip, std::string_view next = "stay");
    /// Keeps the current pose until another clip is set; `setFrame` has no effect. Flags and smoke
    /// go on moving. After `pause`, they would stop, too.
    void stop();

    /// Returns the transform from a part's picture to the figure, if the current frame contains the
    /// part, even a hidden one.
    std::optional<Affine> getPart(std::string_view name) const;
    struct ShownPart {
        std::string_view name;
        const Picture* picture;
        Affine transform;  ///< from the picture to the figure
    };
    /// The visible parts of the current frame, from back to front. Used to cover the figure or to
    /// break it into pieces.
    std::vector<ShownPart> shownParts() const;
    /// Shows or hides a part. After a frame that doesn't contain the part, a hidden part is shown
    /// again. If several parts have this name, `number` chooses one, counted from 1; 0 means all.
    void setPartVisible(std::string_view name, bool isShown, int number = 0);
    /// Gives a part other pictures, and returns its former ones. They are empty if there is no such
    /// part.
    Sequence changePart(std::string_view name, Sequence pictures);

    /// Draws `guest` directly behind or in front of a part, and only in frames with this part, even
    /// if the part is hidden. If `part` is empty, the guest is in front of the whole figure. The
    /// guest has the figure's clock and look, and is removed with the figure. It can also be
    /// removed or moved to another group before. The guest gets no touches and doesn't know its
    /// position on the screen: use `getPart` for that.
    void attach(std::string_view part, Ref<Node> guest, Seat seat = {});
    /// Draws a part and its guests in another group, for example to sort a giant's hand among the
    /// units. The returned object has the part's y position. Removing the object gives the part
    /// back to the figure.
    Ref<Node> lendPart(std::string_view name, Group& layer);

    Rect localBounds() const override;

protected:
    void draw(DrawList& list, const Paint& paint) const override;
    void onPlaced(Stage* stage, Clock* clock) override;
    void onRemove() override;

private:
    class Loan;

    struct Part {
        Sequence pictures;
        bool isShown = true;
        const Loan* loan = nullptr;
    };
    struct Guest {
        std::string part;
        Seat seat;
        Ref<Group> holder;
    };

    std::span<const AnimationDefinition::Pose> poses() const {
        return definition_.frame(startFrame_ + frame() - 1);
    }
    const Picture& pictureOf(const AnimationDefinition::Pose& pose) const;
    Affine transformOf(const AnimationDefinition::Pose& pose) const;
    enum class Side { Behind, InFront };
    void drawGuests(DrawList& list, const Paint& paint, const AnimationDefinition::Pose& pose,
                    Side side) const;
    void unhideAbsentParts();
    void removeGuestsAndLoans();

    const AnimationDefinition& definition_;
    Random& random_;
    Log& log_;
    std::vector<Part> parts_;
    std::string animation_;
    int startFrame_ = 1;
    Handle sequel_;
    Handle unhiding_;
    Clock* clock_ = nullptr;
    std::vector<Guest> guests_;
    std::vector<Ref<Loan>> loans_;
    mutable const Loan* drawnBy_ = nullptr;  // the loan that is being drawn, if any
};

}  // namespace ravel
