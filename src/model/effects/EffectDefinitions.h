// Projectiles, status effects, drones and the abilities that cards give. They are read once from
// data/effects (its README explains the keys), and never change afterwards.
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
    float lifted = 0;                  ///< how much lower than that a caught unit hangs
    float start = 0, aim = 0;          ///< distances from the target where it appears, and strikes
    float radius = 0;                  ///< of its hit or grip
    int rise = 0, flight = 0, descent = 0;  ///< ticks
    int time = 0;                           ///< ticks until it collects the figure again
    int type = 0, team = 0;                 ///< of the figure
};

/// Looking up an unknown status effect or drone throws a DataError.
class EffectDefinitions {
public:
    template <class T>
    using ByName = std::map<std::string, T, std::less<>>;

    explicit EffectDefinitions(const std::string& dataFolder);

    /// Returns an invisible projectile if the data doesn't have this kind.
    const ProjectileKind& projectile(int kind) const;
    const CastDefinition& cast(std::string_view name) const;
    const DroneDefinition& drone(std::string_view name) const;
    /// Returns the record of an ability, in which missing keys are filled in with the ability's
    /// default numbers for the record's `level`. The ability itself reads the keys.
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
