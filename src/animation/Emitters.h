// Flames, sparks, smoke and steam that come out of a part of a figure, and the wind that moves
// some of them. New particles come only while the figure plays. An emitter is removed with the
// figure, or when its part gets other pictures.
#pragma once

#include "animation/EffectsEngine.h"
#include "animation/Outfit.h"

namespace ravel {

/// The wind. There is one for the whole game.
class Weather {
public:
    /// Changes the wind every few seconds until `scope` ends, even during a pause. A second call
    /// does nothing.
    void start(Scope& scope, Random& random);
    /// From -1 (to the left) to 1 (to the right).
    float wind() const { return wind_; }

private:
    Task blow(Scope& scope, Random& random);

    float wind_ = 0;
    Handle blowing_;
};

/// What emitters need from the game or the battle. All these objects must exist longer than the
/// emitters.
struct EmitterWorld {
    Scope& scope;
    Pictures& pictures;
    EffectsEngine& effects;
    Random& random;
    const Weather& weather;
    Group& sparks;  ///< for sparks, which stay behind when the figure walks on
};

/// Attaches an emitter to a part of the figure, and returns the group that contains the particles.
/// Removing the group ends the emitter.
Ref<Group> attachEmitter(const EmitterWorld& world, BoneSprite& figure, std::string_view part,
                         const EmitterData& data);

/// The folder of the figures and sheets for windows, where figures are several times as large as in
/// battles.
inline constexpr std::string_view LARGE = "large/";

/// Puts the outfit on the figure: changes the pictures of its parts, and attaches the emitters of
/// the equipment.
void wear(const EmitterWorld& world, BoneSprite& figure, const Outfit& outfit);

}  // namespace ravel
