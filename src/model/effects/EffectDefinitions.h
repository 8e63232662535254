// Projectiles, status effects, drones and the abilities that cards give, read once from
// data/effects (whose README explains the keys) and never changed afterwards.
#pragma once

#include <map>

#include "engine/Record.h"
#include "model/effects/CastDefinition.h"
#include "model/effects/ProjectileKind.h"

namespace ravel {

/// Each drone uses its own few numbers; the others are 0.
struct DroneDefinition {
    float height = 0;
    std::optional<float> figureBelow;  ///< how far below it hangs a figure; none: it comes alone
    float lifted = 0;                  ///< how far below it hangs one that it has caught
    float start = 0, aim = 0;          ///< how far beside the target it appears, and strikes
    float radius = 0;                  ///< of its blow, or its grip
    int rise = 0, flight = 0, descent = 0;  ///< ticks
    int time = 0;                           ///< ticks until it fetches the figure again
    int type = 0, team = 0;                 ///< of the figure
};

/// Asking for a status effect or drone that the data has not is a DataError.
class EffectDefinitions {
public:
    template <class T>
    using ByName = std::map<std::string, T, std::less<>>;

    explicit EffectDefinitions(const std::string& dataFolder);

    /// A kind that the data has not flies unseen.
    const ProjectileKind& projectile(int kind) const;
    const CastDefinition& cast(std::string_view name) const;
    const DroneDefinition& drone(std::string_view name) const;
    /// The entry of an ability, filled up with the ability's own numbers for the entry's `level`.
    /// Which keys there are only the ability knows, so it reads them itself.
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
