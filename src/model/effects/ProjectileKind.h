// How a kind of homing projectile looks and flies. data/effects/README.md explains the keys.
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace ravel {

class Record;

/// An effect that a projectile leaves behind.
struct ProjectilePiece {
    std::string effect;
    int looks = 0;  ///< above 0: the effect's name ends with a random number from 1 to this
    int count = 1;
    int every = 0;
    int oneIn = 1;
    float behind = 0, within = 0;
    bool isAtFeet = false;
    float scale = 1;
    /// If set, `scale` isn't used. The effect is then as large as the projectile, plus a random
    /// amount of at most this much.
    std::optional<float> plus;
    bool isTurned = false;
    int angle = 0;
    bool isMirrored = false;
    bool isAmongUnits = false;
};

/// A step in which the projectile changes its size. It has either `time` or `ms`, and either
/// `scale` or `times`.
struct ProjectileGrowth {
    int after = 0;
    std::optional<int> time, ms;
    std::optional<float> start, scale, times;
};

struct ProjectileKind {
    /// One in `oneIn` shots, chosen at random, is stronger. Its trail and burst are added to the
    /// usual ones.
    struct Strong {
        int oneIn = 1;
        float radius = 0;
        int count = 1;
        std::vector<float> scales;
        std::vector<ProjectilePiece> trail, burst;
    };

    /// `common` contains the values that all kinds of projectiles share.
    static ProjectileKind read(const Record& record, const Record& common);

    std::string image;  ///< empty: the shooter's picture, if there is one
    float scale = 1;
    float speed = 11;      ///< units per tick
    float turnRate = 30;   ///< degrees per tick at first
    float startAngle = 1;  ///< factor for the angle at which the projectile is shot
    bool isMirrored = false;
    std::optional<float> radius;  ///< empty: the shooter's radius
    int count = 1;
    float hitTolerance = 0;  ///< from the goal, in units on each axis
    int life = 0;            ///< ticks
    std::vector<ProjectileGrowth> grow;
    std::vector<ProjectilePiece> trail, burst;
    std::optional<Strong> strong;
};

}  // namespace ravel
