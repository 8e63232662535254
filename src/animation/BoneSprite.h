// A cut-out figure: a unit, a building, a portrait. It is one object in the display tree and draws
// its parts itself, from the shared track; its point is on the ground between its feet.
#pragma once

#include "animation/AnimationsManager.h"
#include "engine/Animation.h"

namespace ravel {

class BoneSprite : public Animation {
public:
    /// `random` chooses among the ranges of a clip and must outlive the figure's playing.
    BoneSprite(const AnimationDefinition& definition, const SkinVariants& variants, Random& random,
               Log& log);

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

    /// From the picture of a part to the figure, if the present frame shows that part.
    std::optional<Affine> getPart(std::string_view name) const;
    struct ShownPart {
        std::string_view name;
        const Picture* picture;
        Affine transform;  ///< from the picture to the figure
    };
    /// What the present frame is made of, from back to front: to cover it, or to break it up.
    std::vector<ShownPart> shownParts() const;
    void setPartVisible(std::string_view name, bool isShown);
    /// Draws other pictures in place of a part's; answers those that it had, if there is such a
    /// part.
    Sequence changePart(std::string_view name, Sequence pictures);

    Rect localBounds() const override;

protected:
    void draw(DrawList& list, const Paint& paint) const override;

private:
    struct Part {
        Sequence pictures;
        bool isShown = true;
    };

    std::span<const AnimationDefinition::Pose> poses() const {
        return definition_.frame(startFrame_ + frame() - 1);
    }
    const Picture& pictureOf(const AnimationDefinition::Pose& pose) const;
    Affine transformOf(const AnimationDefinition::Pose& pose) const;

    const AnimationDefinition& definition_;
    Random& random_;
    Log& log_;
    std::vector<Part> parts_;
    std::string animation_;
    int startFrame_ = 1;
    Handle sequel_;
};

}  // namespace ravel
