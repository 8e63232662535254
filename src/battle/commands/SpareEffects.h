// Effects and small shows that no battle calls yet. The gallery has them on its page "Shows".
#pragma once

#include "animation/BoneSprite.h"
#include "animation/EffectsEngine.h"
#include "battle/commands/Beams.h"

namespace ravel {

/// A loop that is stretched like the beam of `createLineEffect`, until it is removed.
Ref<Sprite> createLineAnimation(GameEngine& battle, std::string_view name, Vec2 from, Vec2 to,
                                const Beam& beam = {});

// ---- rings

struct RoundEffect {
    float radius = 0;  ///< for effects of scale 1
    int count = 1;
    float scale = 1;
    float turn = 0;          ///< of the first one, back from the top
    bool isUpright = false;  ///< else each points away from the middle
    bool isBehind = false;
};
/// Each plays once.
void createRoundEffect(GameEngine& battle, Group& layer, std::string_view name, Vec2 centre,
                       const RoundEffect& ring);
/// A spiral of ten rings that grows for a second.
void createRoundWave(GameEngine& battle, const Ref<Group>& layer, const std::string& name,
                     Vec2 centre);

struct ScaleRound {
    int steps = 5;  ///< rings, the last of which is as large as `ring` says
    int delay = 1;  ///< ticks from one to the next
    float turn = 0;
    bool isGrowing = false;  ///< not only the rings: their effects, too
};
void createScaleRound(GameEngine& battle, const Ref<Group>& layer, const std::string& name,
                      Vec2 centre, const RoundEffect& ring, const ScaleRound& how = {});

// ---- what moves

struct Homing {
    float speed = 10;
    float rot = 5;  ///< degrees per tick
    bool isStraying = true;
};
/// Steers a sprite, nose first, to the point and leaves smoke behind it. It is removed after
/// `callBack`, on arrival or after ten seconds.
void createRocket(GameEngine& battle, const Ref<Sprite>& rocket, Vec2 target, const Homing& how,
                  std::function<void(const Ref<Sprite>&)> callBack);

struct SpiderNest {
    int count = 5;
    int type = 81;
};
/// A spider comes down on its thread, leaves small ones there as enemies, and climbs up again.
void createSpider(GameEngine& battle, Vec2 place, const SpiderNest& nest = {});

// ---- what is done to a figure

/// Fixes a loop to the part that the figure has at that point of the field: an arrow sticks in it.
/// It goes with the part, with the first frame without that, or after `time` ticks. Null if there
/// is no part.
Ref<Sprite> addAnimCommand(GameEngine& battle, const Ref<BoneSprite>& figure, std::string_view name,
                           Vec2 point, Placing how = {}, std::optional<int> time = std::nullopt);
/// The figure's parts fly apart. Each is handed over as it comes to rest, for the caller to remove.
void spriteBangCommand(GameEngine& battle, BoneSprite& figure,
                       std::function<void(const Ref<Image>&)> onDone);

/// Writes two numbers into the log, again and again, `time` ticks apart and one.
void testCommand(GameEngine& battle, double a, double b, int time);

}  // namespace ravel
