// A cut-out figure: a unit, a building, a portrait. It is one object in the display tree and draws
// its parts itself, from the shared track; its point is on the ground between its feet.
#pragma once

#include "animation/AnimationsManager.h"
#include "engine/Animation.h"

namespace ravel {

/// How a guest goes with the part of a figure that it is attached to.
struct Seat {
    enum class Follows {
        Place,    ///< upright, measured from the part's middle in the figure's units: a rider
        Picture,  ///< turned and stretched with it, in the units of its picture: ice, an arrow
        Depth,    ///< only drawn beside it, measured from the figure's point
    };

    Follows follows = Follows::Place;
    bool isBehind = false;
};

class BoneSprite : public Animation {
public:
    /// `random` chooses among the ranges of a clip and must outlive the figure's playing.
    BoneSprite(const AnimationDefinition& definition, const SkinVariants& variants, Random& random,
               Log& log);
    ~BoneSprite() override;

    /// Sent when a new clip changes its pose between two steps.
    Signal<> clipBegan;
    /// The part of that name has other pictures.
    Signal<std::string_view> partChanged;

    const AnimationDefinition& definition() const { return definition_; }

    /// Goes to the first frame of one of the clip's ranges, drawn by lot, which then repeats. So
    /// ask for `numFrames` afterwards. A clip that the figure lacks is reported and changes
    /// nothing.
    void setSequence(std::string_view clip);
    bool hasClip(std::string_view clip) const { return definition_.clips.contains(clip); }
    /// The clip last asked for.
    const std::string& animation() const { return animation_; }

    /// Plays the clip once and then goes on with `next`.
    void playOnce(std::string_view clip, std::string_view next = "stay");
    /// Keeps this pose until the next clip, whatever `setFrame` asks for. Unlike in a pause, flags
    /// and smoke go on.
    void stop();

    /// From the picture of a part to the figure, if the present frame shows that part.
    std::optional<Affine> getPart(std::string_view name) const;
    struct ShownPart {
        std::string_view name;
        const Picture* picture;
        Affine transform;  ///< from the picture to the figure
    };
    /// What the present frame is made of, from back to front: to cover it, or to break it up.
    std::vector<ShownPart> shownParts() const;
    /// A hidden part is seen again once it has been out of a frame. Of several with that name,
    /// `number` picks one, from 1; 0 means all.
    void setPartVisible(std::string_view name, bool isShown, int number = 0);
    /// Draws other pictures in place of a part's; answers those that it had, if there is such a
    /// part.
    Sequence changePart(std::string_view name, Sequence pictures);

    /// Draws `guest` between the parts, right beside this one and only while a frame has it, even
    /// if the part is hidden; with an empty name in front of all. It shares the figure's clock,
    /// look and end, and leaves by being removed or put into a group. It takes no touches and
    /// doesn't know where it is on the screen: ask `getPart`.
    void attach(std::string_view part, Ref<Node> guest, Seat seat = {});
    /// Has a part and its guests drawn in another group, by an object whose y is the part's, so
    /// that a giant's hand sorts among the units. Removing that object gives the part back.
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
    mutable const Loan* drawnBy_ = nullptr;  // whose parts `draw` is asked for; null: its own
};

}  // namespace ravel
