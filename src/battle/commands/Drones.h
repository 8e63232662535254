// Drones that attack units, bring them or take them away. Most of their numbers are in
// data/effects/drones.json.
#pragma once

#include <optional>

#include "animation/BoneSprite.h"

namespace ravel {

class GameEngine;
class GameUnit;

struct DroneStrike {
    Vec2 from{};
    int count = 3;  ///< attacks before the drone crashes
    double damage = 0;
    std::optional<int> team{};
};
void createDrone(GameEngine& battle, const DroneStrike& strike);

struct DroneDelivery {
    Vec2 point{};
    std::optional<int> type{}, team{};
    std::optional<int> time{};  ///< ticks until a drone takes the unit away again; 0: never
    bool isOnRoad = false;      ///< if true, the unit follows the nearest road
};
void createDroneDog(GameEngine& battle, const DroneDelivery& delivery);

/// A drone flies to where `man` will be and takes away a unit of the same side. This may be another
/// unit, or none if nobody is there.
void droneStealMan(const GameUnit& man);
/// Like `droneStealMan`, but the drone then drops the unit, which dies.
void droneDogKill(const GameUnit& man);
/// A drone takes away a figure that isn't a unit.
void droneCarryOff(GameEngine& battle, const Ref<BoneSprite>& figure);

}  // namespace ravel
