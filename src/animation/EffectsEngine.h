// Makes whatever moves by itself: one-shot effects, loops, progress bars, figures. They belong to
// the group that they are put in and run on its clock. The game has one of these for the menus, and
// each battle one of its own.
#pragma once

#include "animation/BoneSprite.h"
#include "engine/Image.h"

namespace ravel {

/// How an effect stands at its position.
struct Placing {
    float scale = 1;
    float rotation = 0;
    int facing = 1;  ///< -1 mirrors it
};

/// When an effect comes that is not shown at once.
struct Entrance {
    int delay = 0;  ///< ticks; 0 is the next one
    bool isFadingIn = false;
};

/// Effects of one kind, one after another about a position.
struct Shower {
    int count = 7;
    int step = 20;  ///< ticks from one to the next
    Vec2 spread{};  ///< to either side
    bool isFadingIn = false;
};

class EffectsEngine {
public:
    EffectsEngine(Log& log, Pictures& pictures, AnimationsManager& animations, Random& random)
        : log_(log), pictures_(pictures), animations_(animations), random_(random) {}

    /// Goes round until it is removed.
    Ref<Sprite> createAnimation(Group& parent, std::string_view name, Vec2 position,
                                Placing placing = {});
    /// Plays once and removes itself.
    Ref<Sprite> createEffect(Group& parent, std::string_view name, Vec2 position,
                             Placing placing = {});
    /// The same later, unless the scope ends or the group is removed first.
    Handle tCreateBitmapEffect(Scope& scope, Group& parent, std::string_view name, Vec2 position,
                               Entrance entrance, Placing placing = {});
    void createLiteEffects(Scope& scope, Group& parent, std::string_view name, Vec2 position,
                           const Shower& shower = {});
    /// Stands still on its first frame.
    Ref<Sprite> createSprite(Group& parent, std::string_view name, Vec2 position,
                             Placing placing = {});

    /// At the size of its track, without a clip and not playing. Without `variants` they are drawn
    /// by lot. `clipRandom` chooses which range of a clip is played: a unit passes the `Random` of
    /// its battle, since the length of a clip decides the fight.
    Ref<BoneSprite> createBoneAnimation(Group& parent, std::string_view skin,
                                        const std::optional<SkinVariants>& variants = std::nullopt,
                                        Random* clipRandom = nullptr);
    /// At the size it has on the field, playing.
    Ref<BoneSprite> createAnim(Group& parent, std::string_view skin, Vec2 position,
                               std::string_view clip = "stay");

    /// Has a figure's pictures read in the background.
    void preload(std::string_view skin);

private:
    Log& log_;
    Pictures& pictures_;
    AnimationsManager& animations_;
    Random& random_;
};

}  // namespace ravel
