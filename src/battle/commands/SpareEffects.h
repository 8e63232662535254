// Effects that no battle uses yet. The developers' gallery shows them on its page "Shows".
#pragma once

#include "animation/BoneSprite.h"
#include "animation/EffectsEngine.h"
#include "battle/commands/Beams.h"

namespace ravel {

/// Like `createLineEffect`, but the effect is repeated until the caller removes it.
Ref<Sprite> createLineAnimation(GameEngine& battle, std::string_view name, Vec2 from, Vec2 to,
                                const Beam& beam = {});

// ---- rings

struct RoundEffect {
    float radius = 0;  ///< for effects with the scale 1
    int count = 1;
    float scale = 1;
    float turn = 0;          ///< turns the ring anticlockwise, in degrees
    bool isUpright = false;  ///< if false, each effect points away from the centre
    bool isBehind = false;
};
/// Plays the effect once at each point of the ring.
void createRoundEffect(GameEngine& battle, Group& layer, std::string_view name, Vec2 centre,
                       const RoundEffect& ring);
/// Plays effects in ten growing rings within a second, which form a spiral.
void createRoundWave(GameEngine& battle, const Ref<Group>& layer, const std::string& name,
                     Vec2 centre);

struct ScaleRound {
    int steps = 5;  ///< number of rings; the last one has the full radius
    int delay = 1;  ///< ticks between two rings
    float turn = 0;
    bool isGrowing = false;  ///< the effects grow together with the rings
};
void createScaleRound(GameEngine& battle, const Ref<Group>& layer, const std::string& name,
                      Vec2 centre, const RoundEffect& ring, const ScaleRound& how = {});

// ---- moving objects

struct Homing {
    float speed = 10;
    float rot = 5;  ///< maximum turn per tick, in degrees
    bool isStraying = true;
};
/// Steers a sprite to `target`, leaving smoke behind it. When it arrives, or after ten seconds,
/// `callBack` is called and the sprite removed.
void createRocket(GameEngine& battle, const Ref<Sprite>& rocket, Vec2 target, const Homing& how,
                  std::function<void(const Ref<Sprite>&)> callBack);

struct SpiderNest {
    int count = 5;
    int type = 81;
};
/// A spider comes down on its thread, leaves small spiders that fight for the enemy, and climbs up
/// again.
void createSpider(GameEngine& battle, Vec2 place, const SpiderNest& nest = {});

// ---- changing figures

/// Attaches a repeated effect, such as an arrow that sticks in a unit, to the figure's part at
/// `point`. It is removed after `time` ticks, or when the figure no longer shows this part. Returns
/// null if there is no part at `point`.
Ref<Sprite> addAnimCommand(GameEngine& battle, const Ref<BoneSprite>& figure, std::string_view name,
                           Vec2 point, Placing how = {}, std::optional<int> time = std::nullopt);
/// Throws the figure's parts apart. `onDone` is called for each part when it stops, and must remove
/// it.
void spriteBangCommand(GameEngine& battle, BoneSprite& figure,
                       std::function<void(const Ref<Image>&)> onDone);

/// Writes both numbers to the log every `time` + 1 ticks.
void testCommand(GameEngine& battle, double a, double b, int time);

}  // namespace ravel
