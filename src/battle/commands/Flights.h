// Moves objects that are thrown or shot across the field. Time is counted in ticks. A flight's
// handle finishes after the last movement, even if the object was removed on the way:
// `upDownMove(...).then(hit)`.
#pragma once

#include "engine/Node.h"

namespace ravel {

// Headings are in degrees. 0 is up and 90 is right, because flying objects are drawn pointing up.

inline float headingOf(Vec2 way) { return angleOf(way * -1) - 90; }
inline Vec2 alongHeading(float heading) { return direction(heading - 90); }
/// Returns `heading`, turned by `rate` degrees towards `wanted`, the shorter way. Repeated calls
/// end near `wanted`, less than `rate` degrees beside it.
float turnedToward(float heading, float wanted, float rate);

struct Arc {
    bool isRotate = false;  ///< the object points in its flight direction
    /// If true, the object has the size `scale` at both ends and is larger at the top: by half if
    /// `maxScale` is 0.5.
    bool isScale = false;
    float scale = 0.5F, maxScale = 0.5F;
    float coef = 0.01F;  ///< height of the curve; 0 is a straight line
};
/// Moves the object in a curve from where it is to `finish`, as arrows and bombs fly. A mirrored
/// object stays mirrored.
Handle upDownMove(Scope& scope, const Ref<Node>& model, Vec2 finish, int time, const Arc& arc = {});

struct Toss {
    bool isRotate = false;
    std::optional<float> maxScale{};  ///< size at the top; if empty, the size doesn't change
    float height = 1;                 ///< in relation to the distance
};
/// Throws the object in a high curve. It comes down about two ticks early and slides the rest of
/// the way.
Handle upDownMoveNew(Scope& scope, const Ref<Node>& model, Vec2 finish, int time,
                     const Toss& toss = {});

/// Moves the shadow of a flying object along the ground; it is smallest in the middle of the
/// flight. `flat` is its height divided by its width.
void flyingShadow(Scope& scope, Group& ground, Vec2 from, Vec2 to, int time, float radius,
                  float flat = 0.7F);

struct Steering {
    float speed = 0;
    float rot = 0;              ///< maximum turn per tick, in degrees
    std::optional<int> time{};  ///< approximate maximum in ticks; if empty, by speed
};
/// Moves the object upwards at first, then in a curve until it is near `point`. The object isn't
/// rotated.
Handle rocketMover(Scope& scope, const Ref<Node>& object, Vec2 point, const Steering& steering);

}  // namespace ravel
