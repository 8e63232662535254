// Figures by skin name: their parts, variants, clips and tracks, as the forge wrote them (see
// docs/assets.md). Each is read when first asked for and then shared; references stay valid.
#pragma once

#include <map>

#include "engine/Pictures.h"

namespace ravel {

class Random;

/// Which of a skin's variants are on. Empty is the plain look.
using SkinVariants = std::vector<bool>;

struct AnimationDefinition {
    struct Part {
        std::string name;
        Sequence pictures;
    };
    /// A part of a variant, in place of the plain one.
    struct Change {
        std::size_t part;
        Sequence pictures;
    };
    /// Frames of the track, both included, from 1.
    struct Range {
        int first, last;
    };
    /// Where a part is in one frame.
    struct Pose {
        Affine transform;  ///< from the part's picture, in pixels, to the figure
        std::uint8_t part;
        std::uint8_t picture;  ///< from 1; 0: it runs through them by itself
        std::uint8_t alpha;
    };

    std::string skin;
    std::string sheet;
    float scale = 1;
    /// How far its feet go back in a frame of "run", at scale 1; 0 if no unit walks in it.
    double pace = 0;
    std::vector<Part> parts;
    std::vector<std::vector<Change>> variants;
    std::map<std::string, std::vector<Range>, std::less<>> clips;
    /// The place in `poses` at which each frame begins, and at last the end of them all.
    std::vector<std::uint32_t> starts;
    std::vector<Pose> poses;

    /// The parts of a frame of the track, from back to front.
    std::span<const Pose> frame(int number) const {
        const std::uint32_t first = starts[number - 1];
        const std::uint32_t end = starts[number];
        return std::span(poses).subspan(first, end - first);
    }
};

class AnimationsManager {
public:
    AnimationsManager(Log& log, Pictures& pictures, std::string assetsFolder);

    /// A skin that can't be read is logged and answered with a stand-in that has the usual clips.
    const AnimationDefinition& getUnitData(std::string_view skin);
    /// Draws lots: each of n variants that change the same part is on with chance 1 / (n + 1).
    SkinVariants getSkinRandomArray(std::string_view skin, Random& random);

private:
    AnimationDefinition read(const std::string& path);
    AnimationDefinition standIn();

    Log& log_;
    Pictures& pictures_;
    std::string folder_;
    std::map<std::string, AnimationDefinition, std::less<>> definitions_;
};

}  // namespace ravel
