// What makes a landing felt: a flash on the ground, a shake of the field, an arrow left sticking.
// All of it belongs to the battle and clears up after itself.
#pragma once

#include "engine/Node.h"

namespace ravel {

class GameEngine;
class Shape;

/// The round shadow of what is in the air, small while that is high; at {1, 0.7} it has come down.
/// The caller moves it along with that, and removes it.
Ref<Shape> addShadow(GameEngine& battle, Vec2 place, float radius, Vec2 scale = {0.3F, 0.2F});

struct Flash {
    float scale = 1;
    Color color = WHITE;
    int time = 5;             ///< ticks
    Group* parent = nullptr;  ///< none: on the ground
};
void createFlash(GameEngine& battle, Vec2 place, const Flash& flash = {});

/// Light, or darkness, over the whole field; the buttons stay as they are. While one lasts another
/// of its colour is seen only if it is stronger, and takes its place: a storm of them would blind
/// the player.
struct ScreenFlash {
    float alpha = 1;
    int fadeIn = 100, hold = 100, fadeOut = 200;  ///< milliseconds
    Color color = WHITE;
    Group* parent = nullptr;  ///< none: in front of all of it
};
void flashScreen(GameEngine& battle, const ScreenFlash& flash = {});

struct Shake {
    float dy = 2;
    std::optional<float> dx{};  ///< none: half of `dy`, to either side
    int time = 2;               ///< ticks of each of its four swings
    Ref<Node> parent{};         ///< none: the whole field
};
/// Adds to whatever else moves the field, other shakes too, and takes all of it back, even if it is
/// cut short.
Handle shaker(GameEngine& battle, const Shake& shake = {});

/// Clods that fly up and fade on the ground.
void createGroundDust(GameEngine& battle, Vec2 place, float scale = 1);
/// All that is seen and heard of a bomb; whom it hurts is up to its thrower.
void bombBlast(GameEngine& battle, Vec2 place, float scale = 1, const Shake& shake = {},
               std::string_view effect = "effFMBang");
/// One of the sounds with which small and magical things burst.
std::string popSound(GameEngine& battle);
/// All that is seen when such a thing bursts, a rabbit for instance; whom it hurts is up to the
/// caller.
void showPop(GameEngine& battle, Vec2 place);
/// The same, with one of those sounds.
void popBlast(GameEngine& battle, Vec2 place);

/// Roots shoot out of the ground and hold on for `time` ticks. Whom they stun is up to the caster.
void growRoots(GameEngine& battle, Vec2 feet, int time);

struct Stuck {
    float addDist = 0;        ///< how far below the object's point the ground begins
    bool isRemove = true;     ///< it fades after three seconds
    Group* parent = nullptr;  ///< none: among the units
};
/// Leaves the object in the ground where it is.
void createFallObject(GameEngine& battle, const Ref<Node>& object, const Stuck& stuck = {});

}  // namespace ravel
