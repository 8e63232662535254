// Creates everything that moves by itself: effects that play once, loops, progress bars, figures.
// They belong to the group in which they are created, and use its clock. The game has one
// EffectsEngine for the menus, and each battle has its own.
#pragma once

#include "animation/BoneSprite.h"
#include "engine/Image.h"

namespace ravel {

/// The size and direction of an effect.
struct Placing {
    float scale = 1;
    float rotation = 0;
    int facing = 1;  ///< -1 mirrors the effect
};

/// When and how an effect appears later.
struct Entrance {
    int delay = 0;  ///< in ticks; 0 is the next tick
    bool isFadingIn = false;
};

/// Several effects of one kind, which appear one after another around a position.
struct Shower {
    int count = 7;
    int step = 20;  ///< ticks from one effect to the next
    Vec2 spread{};  ///< the largest random distance from the position
    bool isFadingIn = false;
};

class EffectsEngine {
public:
    EffectsEngine(Log& log, Pictures& pictures, AnimationsManager& animations, Random& random)
        : log_(log), pictures_(pictures), animations_(animations), random_(random) {}

    /// Repeats until it is removed.
    Ref<Sprite> createAnimation(Group& parent, std::string_view name, Vec2 position,
                                Placing placing = {});
    /// Plays once and removes itself.
    Ref<Sprite> createEffect(Group& parent, std::string_view name, Vec2 position,
                             Placing placing = {});
    /// Like `createEffect`, but later. Nothing happens if the scope ends or the group is removed
    /// before.
    Handle tCreateBitmapEffect(Scope& scope, Group& parent, std::string_view name, Vec2 position,
                               Entrance entrance, Placing placing = {});
    void createLiteEffects(Scope& scope, Group& parent, std::string_view name, Vec2 position,
                           const Shower& shower = {});
    /// Doesn't move, and shows its first picture.
    Ref<Sprite> createSprite(Group& parent, std::string_view name, Vec2 position,
                             Placing placing = {});

    /// Creates a figure at the size of its track, without a clip and not playing. If `variants` is
    /// missing, they are chosen at random. `clipRandom` chooses the range of a clip: a unit passes
    /// the `Random` of its battle, since the length of a clip influences the fight.
    Ref<BoneSprite> createBoneAnimation(Group& parent, std::string_view skin,
                                        const std::optional<SkinVariants>& variants = std::nullopt,
                                        Random* clipRandom = nullptr);
    /// Creates a figure at the size it has in a battle, and plays the clip.
    Ref<BoneSprite> createAnim(Group& parent, std::string_view skin, Vec2 position,
                               std::string_view clip = "stay");

    /// Loads a figure's pictures in the background.
    void preload(std::string_view skin);

private:
    Log& log_;
    Pictures& pictures_;
    AnimationsManager& animations_;
    Random& random_;
};

}  // namespace ravel
