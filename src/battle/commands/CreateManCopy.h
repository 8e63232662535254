// Copies of units and of their parts, for effects that throw, drag or break them. Each copy belongs
// to the group that it is added to.
#pragma once

#include "animation/BoneSprite.h"
#include "engine/Image.h"

namespace ravel {

class AddBlood;
class GameEngine;
class GameUnit;

/// Gives the node the position, rotation, scale and mirroring of `m`, but not its skew.
void placeAs(Node& node, const Affine& m);

/// Copies the unit's figure in its current pose, without health bar and effects.
Ref<BoneSprite> createManCopy(const GameUnit& man, Group& parent);

/// Stops the figure in one of two poses of its animation. Called repeatedly, it makes the figure
/// twitch.
void twitch(BoneSprite& figure, bool isBent, int bentFrame = 10);

/// Replaces the figure by its parts, which look the same and keep their names. The front part comes
/// first.
std::vector<Ref<Image>> getParts(BoneSprite& copy, Group& target);

struct Fling {
    Vec2 from{};  ///< where the part's shadow starts
    Vec2 to{};
    int time = 25;  ///< ticks
    int turn = 0;   ///< maximum random rotation in degrees, to either side
};
/// Throws a loose part, which bursts with blood where it lands.
void flingPart(GameEngine& battle, const Ref<Image>& part, const AddBlood& blood,
               const Fling& fling);

/// Copies all parts of the figure with this name into `target`, at the same place on the screen:
/// for example the arrows on a tower, or its rocket.
std::vector<Ref<Image>> copyParts(const BoneSprite& figure, std::string_view name, Group& target);

/// Returns one part of a figure with this skin and these variants, as a still picture in its size
/// on the field. Null if the skin has no such part.
Ref<Sprite> getManPart(GameEngine& battle, Group& parent, std::string_view skin,
                       std::string_view part, const SkinVariants& variants = {});

}  // namespace ravel
