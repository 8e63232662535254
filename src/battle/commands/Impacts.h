// Small effects for explosions and landings: flashes, shaking, dust, shadows, and objects that
// stick in the ground. They belong to the battle, and are removed automatically, except shadows and
// objects without `isRemove`.
#pragma once

#include "engine/Node.h"

namespace ravel {

class GameEngine;
class Shape;

/// How wide and high the shadow of an object is when the object has reached the ground.
inline constexpr Vec2 GROUND_SHADOW{1, 0.7F};
/// Adds the shadow of an object in the air: small while the object is high, `GROUND_SHADOW` when it
/// has reached the ground. The caller must move, scale and remove the shadow.
Ref<Shape> addShadow(GameEngine& battle, Vec2 place, float radius, Vec2 scale = {0.3F, 0.2F});

struct Flash {
    float scale = 1;
    Color color = WHITE;
    int time = 5;             ///< ticks
    Group* parent = nullptr;  ///< if null, the layer on the ground
};
void createFlash(GameEngine& battle, Vec2 place, const Flash& flash = {});

/// A colour that briefly covers the whole field, but not the buttons. If there is a flash of the
/// same colour already, a stronger one replaces it and a weaker one is ignored. Many flashes at
/// once would dazzle the player.
struct ScreenFlash {
    float alpha = 1;
    int fadeIn = 100, hold = 100, fadeOut = 200;  ///< milliseconds
    Color color = WHITE;
    Group* parent = nullptr;  ///< if null, the flash is in front of the whole field
};
void flashScreen(GameEngine& battle, const ScreenFlash& flash = {});

struct Shake {
    float dy = 2;
    std::optional<float> dx{};  ///< if empty, half of `dy`, starting to a random side
    int time = 2;               ///< ticks for each of the four movements
    Ref<Node> parent{};         ///< if null, the whole field shakes
};
/// Several shakes can run at the same time, and other code can move the field meanwhile. Each shake
/// undoes only its own movement, even if it is cancelled.
Handle shaker(GameEngine& battle, const Shake& shake = {});

/// Throws up pieces of earth that fade on the ground.
void createGroundDust(GameEngine& battle, Vec2 place, float scale = 1);
/// Shows a bomb's explosion and plays its sound. The caller must do the damage.
void bombBlast(GameEngine& battle, Vec2 place, std::string_view effect = "effFMBang");
/// Returns a random sound for the explosion of something small or magical.
std::string popSound(GameEngine& battle);
/// Shows the explosion of something small or magical, such as a rabbit. The caller must do the
/// damage.
void showPop(GameEngine& battle, Vec2 place);
/// Like `showPop`, but also plays a random sound.
void popBlast(GameEngine& battle, Vec2 place);

/// Roots grow out of the ground and stay for `time` ticks. The caller must stun the units.
void growRoots(GameEngine& battle, Vec2 feet, int time);

struct Stuck {
    float addDist = 0;        ///< distance from the object's position down to the ground
    bool isRemove = true;     ///< the object fades after three seconds
    Group* parent = nullptr;  ///< if null, the layer of the units
};
/// Lets the object stick in the ground at its current position.
void createFallObject(GameEngine& battle, const Ref<Node>& object, const Stuck& stuck = {});

}  // namespace ravel
