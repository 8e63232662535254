// Loads figures by the name of their skin: parts, variants, clips and tracks, in the format of
// docs/assets.md. A figure is read when it is first needed, and then shared.
#pragma once

#include <map>

#include "engine/Pictures.h"

namespace ravel {

class Random;

/// For each variant of a skin, whether it is on. If empty, the figure has its plain look.
using SkinVariants = std::vector<bool>;

struct AnimationDefinition {
    struct Part {
        std::string name;
        Sequence pictures;
    };
    /// The pictures that a variant gives to one part, instead of the plain ones.
    struct Change {
        std::size_t part;
        Sequence pictures;
    };
    /// A range of frames in the track, both included, counted from 1.
    struct Range {
        int first, last;
    };
    /// The position and look of a part in one frame.
    struct Pose {
        Affine transform;  ///< from the pixels of the part's picture to the figure
        std::uint8_t part;
        std::uint8_t picture;  ///< counted from 1; 0: shows all pictures in turn
        std::uint8_t alpha;
    };

    std::string skin;
    std::string sheet;
    float scale = 1;
    /// How far the feet move back in a frame of "run", at scale 1; 0 if no unit walks with this
    /// figure.
    double pace = 0;
    std::vector<Part> parts;
    std::vector<std::vector<Change>> variants;
    std::map<std::string, std::vector<Range>, std::less<>> clips;
    /// The index in `poses` at which each frame begins. The last entry is the end of the last
    /// frame.
    std::vector<std::uint32_t> starts;
    std::vector<Pose> poses;

    /// Returns the parts of a frame of the track, from back to front. `number` counts from 1.
    std::span<const Pose> frame(int number) const {
        const std::uint32_t first = starts[number - 1];
        const std::uint32_t end = starts[number];
        return std::span(poses).subspan(first, end - first);
    }
};

class AnimationsManager {
public:
    AnimationsManager(Log& log, Pictures& pictures, std::string assetsFolder);

    /// Returns the figure with this skin. The reference stays valid. If the skin can't be read, an
    /// error is logged, and the result is a substitute with the usual clips.
    const AnimationDefinition& getUnitData(std::string_view skin);
    /// Switches variants on or off at random. If n variants change the same part, each of them is
    /// on with probability 1 / (n + 1).
    SkinVariants getSkinRandomArray(std::string_view skin, Random& random);

private:
    AnimationDefinition read(const std::string& path);
    AnimationDefinition placeholder();

    Log& log_;
    Pictures& pictures_;
    std::string folder_;
    std::map<std::string, AnimationDefinition, std::less<>> definitions_;
};

}  // namespace ravel
