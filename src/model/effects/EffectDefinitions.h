// The definitions of projectiles, status effects, drones and skills. They are read once from
// data/effects (its README explains the keys) and data/heroes/skills.json, and never change
// afterwards.
#pragma once

#include <map>

#include "engine/Record.h"
#include "model/effects/CastDefinition.h"
#include "model/effects/ProjectileKind.h"

namespace ravel {

/// Each drone uses only a few of these numbers; the others are 0.
struct DroneDefinition {
    float height = 0;
    std::optional<float> figureBelow;  ///< how far below the drone a figure hangs, if there is one
    float lifted = 0;                  ///< how much lower than the figure a caught unit hangs
    /// Distances from the target: where the drone appears, and where it begins to dive. A drone
    /// that brings a unit appears at this distance from the left edge of the screen.
    float start = 0, aim = 0;
    float radius = 0;                       ///< of the drone's hit or grip
    int rise = 0, flight = 0, descent = 0;  ///< ticks
    int time = 0;                           ///< ticks until the drone collects the figure again
    int type = 0, team = 0;                 ///< of the figure
};

/// Looking up an unknown status effect or drone throws a DataError.
class EffectDefinitions {
public:
    template <class T>
    using ByName = std::map<std::string, T, std::less<>>;

    explicit EffectDefinitions(const std::string& dataFolder);

    /// Returns an invisible projectile if the data doesn't define this kind.
    const ProjectileKind& projectile(int kind) const;
    const CastDefinition& cast(std::string_view name) const;
    const DroneDefinition& drone(std::string_view name) const;
    /// Returns the record of an ability. Keys that are missing in `entry` are filled in with the
    /// ability's default numbers for the `level` in `entry`.
    Record withDefaults(const Record& entry) const;

    const std::map<int, ProjectileKind>& projectiles() const { return projectiles_; }
    const ByName<CastDefinition>& casts() const { return casts_; }

private:
    void readProjectiles(const Record& file);
    void readCasts(const Record& file);

    std::map<int, ProjectileKind> projectiles_;
    ProjectileKind invisibleKind_;
    ByName<CastDefinition> casts_;
    ByName<DroneDefinition> drones_;
    ByName<Record> spells_;
};

}  // namespace ravel
