// Flames, sparks, smoke and steam that come out of a part of a figure, and the wind that they
// drift in. An emitter is a guest of its figure: it works while that plays, and goes with it.
#pragma once

#include "animation/EffectsEngine.h"

namespace ravel {

/// The game has one: `game.shared<Weather>()`.
class Weather {
public:
    /// From now on the wind turns every few seconds, in a pause too. Harmless a second time.
    void start(Scope& scope, Random& random);
    /// From -1, to the left, to 1.
    float wind() const { return wind_; }

private:
    Task blow(Scope& scope, Random& random);

    float wind_ = 0;
    Handle blowing_;
};

enum class EmitterKind {
    Animation,
    Emitter,  ///< sparks
    Fire,
    FireEmitter,
    FireSword,
    FireSwordEmmiter,
    Smoke,
    Steam,
};

struct EmitterData {
    EmitterKind name = EmitterKind::Emitter;
    Vec2 offset{};  ///< from the part's middle
    float scale = 1;
    std::string type{};               ///< Animation: the effect
    std::optional<float> rotation{};  ///< Animation: turns with the part, and so much further
    int random = 0;                   ///< Smoke: of ten ticks so many go without a puff
};

/// What emitters draw on; all of it must outlive them.
struct EmitterWorld {
    Scope& scope;
    EffectsEngine& effects;
    Random& random;
    const Weather& weather;
    Group& sparks;  ///< where those go that stay behind when the figure walks on
};

/// Answers the group of what it shows; removing that ends the emitter.
Ref<Group> attachEmitter(const EmitterWorld& world, BoneSprite& figure, std::string_view part,
                         const EmitterData& data);

}  // namespace ravel
