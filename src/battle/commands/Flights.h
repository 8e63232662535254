// How things are thrown and steered across the field. A flight counts the ticks of its scope, and
// its handle finishes on the tick of arrival, after the last move: `upDownMove(...).then(hit)`. It
// also arrives if its object was removed on the way.
#pragma once

#include "engine/Node.h"

namespace ravel {

// Headings are degrees, 0 up and 90 right, since what flies is drawn with its nose up.

inline float headingOf(Vec2 way) { return angleOf(way * -1) - 90; }
inline Vec2 alongHeading(float heading) { return direction(heading - 90); }
/// One tick's turn, the short way round. It comes to rest up to `rate` beside what is wanted.
float turnedToward(float heading, float wanted, float rate);

struct Arc {
    bool isRotate = false;  ///< nose first
    /// It starts and lands at `scale`, and is larger by the share `maxScale` at the top.
    bool isScale = false;
    float scale = 0.5F, maxScale = 0.5F;
    float coef = 0.01F;  ///< the height; 0 is a straight line
};
/// The parabola of arrows and bombs, from where the object is. A mirrored one stays mirrored.
Handle upDownMove(Scope& scope, const Ref<Node>& model, Vec2 finish, int time, const Arc& arc = {});

struct Toss {
    bool isRotate = false;
    std::optional<float> maxScale{};  ///< what it swells to at the top
    float height = 1;                 ///< as a share of the distance
};
/// A high lob that comes down two ticks early and slides the rest of the way.
Handle upDownMoveNew(Scope& scope, const Ref<Node>& model, Vec2 finish, int time,
                     const Toss& toss = {});

/// The shadow of what flies, which slides along on the ground and is smallest at the top. `flat` is
/// its height as a share of its width.
void flyingShadow(Scope& scope, Group& ground, Vec2 from, Vec2 to, int time, float radius,
                  float flat = 0.7F);

struct Steering {
    float speed = 0;
    float rot = 0;              ///< degrees per tick
    std::optional<int> time{};  ///< ticks after which it gives up
};
/// Sets off upwards and curves in until it is near the point. The object itself is not turned.
Handle rocketMover(Scope& scope, const Ref<Node>& object, Vec2 point, const Steering& steering);

}  // namespace ravel
