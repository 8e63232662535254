// Stand-ins for what set pieces throw, drag and break: a still copy of a unit, its loose parts, one
// part of any skin. They belong to the group that they are put in; the unit is left as it is.
#pragma once

#include "animation/BoneSprite.h"
#include "engine/Image.h"

namespace ravel {

class AddBlood;
class GameEngine;
class GameUnit;

/// Places, turns, scales and mirrors the node as `m` does. A slant is lost.
void placeAs(Node& node, const Affine& m);

/// The unit as it stands, without its health bar and effects.
Ref<BoneSprite> createManCopy(const GameUnit& man, Group& parent);

/// Jerks a figure into one of two poses of the clip that it is in, and leaves it there.
void twitch(BoneSprite& figure, bool isBent, int bentFrame = 10);

/// Replaces the figure by its parts, which look as they did and bear their names. Topmost first.
std::vector<Ref<Image>> getParts(BoneSprite& copy, Group& target);

struct Fling {
    Vec2 from{};  ///< where its shadow sets out
    Vec2 to{};
    int time = 25;  ///< ticks
    int turn = 0;   ///< degrees, at most, to either side
};
/// A loose part flies off and bursts where it lands.
void flingPart(GameEngine& battle, const Ref<Image>& part, const AddBlood& blood,
               const Fling& fling);

/// Stand-ins for the parts of that name, which stay: a tower's arrows, its rocket. They are where
/// the figure shows them, in another group.
std::vector<Ref<Image>> copyParts(const BoneSprite& figure, std::string_view name, Group& target);

/// A part as a figure with those variants wears it, at its size on the field, not playing. Null if
/// the skin has no such part.
Ref<Sprite> getManPart(GameEngine& battle, Group& parent, std::string_view skin,
                       std::string_view part, const SkinVariants& variants = {});

}  // namespace ravel
