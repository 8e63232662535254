// How a kind of homing projectile looks and flies. Plain values; data/effects/README.md explains
// the keys.
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace ravel {

class Record;

/// What a projectile leaves behind.
struct ProjectilePiece {
    std::string effect;
    int looks = 0;  ///< above 0: the effect's name ends in a random number from 1 to this
    int count = 1;
    int every = 0;
    int oneIn = 1;
    float behind = 0, within = 0;
    bool isAtFeet = false;
    float scale = 1;
    /// In place of `scale`: the projectile's own, and up to this much more.
    std::optional<float> plus;
    bool isTurned = false;
    int angle = 0;
    bool isMirrored = false;
    bool isAmongUnits = false;
};

/// A step in the change of its size. It has either `time` or `ms`, and either `scale` or `times`.
struct ProjectileGrowth {
    int after = 0;
    std::optional<int> time, ms;
    std::optional<float> start, scale, times;
};

struct ProjectileKind {
    /// A shot that comes now and then. Its pieces come on top of the usual ones.
    struct Strong {
        int oneIn = 1;
        float radius = 0;
        int count = 1;
        std::vector<float> scales;
        std::vector<ProjectilePiece> trail, burst;
    };

    /// `common` holds the keys that all kinds share.
    static ProjectileKind read(const Record& record, const Record& common);

    std::string image;  ///< empty: the shooter's, or none
    float scale = 1;
    float speed = 11;      ///< units a tick
    float turnRate = 30;   ///< degrees a tick
    float startAngle = 1;  ///< factor on the angle at which it is shot
    bool isMirrored = false;
    std::optional<float> radius;  ///< none: the shooter's
    int count = 1;
    float hitTolerance = 0;  ///< units, on each axis
    int life = 0;            ///< ticks
    std::vector<ProjectileGrowth> grow;
    std::vector<ProjectilePiece> trail, burst;
    std::optional<Strong> strong;
};

}  // namespace ravel
