// Drones that attack, bring or fetch somebody. Their numbers are in data/effects/drones.json.
#pragma once

#include <optional>

#include "animation/BoneSprite.h"

namespace ravel {

class GameEngine;
class GameUnit;

struct DroneStrike {
    Vec2 from{};
    int count = 3;  ///< dives, before it crashes
    double damage = 0;
    std::optional<int> team{};
};
void createDrone(GameEngine& battle, const DroneStrike& strike);

struct DroneDelivery {
    Vec2 point{};
    std::optional<int> type{}, team{};
    std::optional<int> time{};  ///< ticks until the unit is fetched again; 0: never
    bool isOnRoad = false;      ///< it goes on along the nearest road, where it else stays
};
void createDroneDog(GameEngine& battle, const DroneDelivery& delivery);

/// Flies to where the unit will be, and takes away whoever of its side is there first; perhaps
/// somebody else, perhaps nobody.
void droneStealMan(const GameUnit& man);
/// The same, but what it has taken falls down again.
void droneDogKill(const GameUnit& man);
/// It takes away a mere figure.
void droneCarryOff(GameEngine& battle, const Ref<BoneSprite>& figure);

}  // namespace ravel
