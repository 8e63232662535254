// Flames, sparks, smoke and steam that come out of a part of a figure, and the wind that they
// drift in. An emitter is a guest of its figure: it works while that plays, and goes with it, or
// when its part is exchanged.
#pragma once

#include "animation/EffectsEngine.h"
#include "animation/Outfit.h"

namespace ravel {

/// The game has one: `game.shared<Weather>()`.
class Weather {
public:
    /// While `scope` lasts the wind turns every few seconds, in a pause too. Harmless a second
    /// time.
    void start(Scope& scope, Random& random);
    /// From -1, to the left, to 1.
    float wind() const { return wind_; }

private:
    Task blow(Scope& scope, Random& random);

    float wind_ = 0;
    Handle blowing_;
};

/// What emitters draw on; all of it must outlive them.
struct EmitterWorld {
    Scope& scope;
    Pictures& pictures;
    EffectsEngine& effects;
    Random& random;
    const Weather& weather;
    Group& sparks;  ///< where those go that stay behind when the figure walks on
};

/// Answers the group of what it shows; removing that ends the emitter.
Ref<Group> attachEmitter(const EmitterWorld& world, BoneSprite& figure, std::string_view part,
                         const EmitterData& data);

/// The folder of figures and sheets that are drawn for windows, where they stand several times as
/// large as on a field.
inline constexpr std::string_view LARGE = "large/";

/// Exchanges the parts, and attaches the emitters that come with them.
void wear(const EmitterWorld& world, BoneSprite& figure, const Outfit& outfit);

}  // namespace ravel
