// Points, rectangles and transformations in the plane. x grows to the right and y downwards; angles
// are in degrees, clockwise.
#pragma once

#include <algorithm>
#include <cmath>

namespace ravel {

inline constexpr float PI = 3.14159265358979F;

constexpr float toRadians(float degrees) { return degrees * (PI / 180); }
constexpr float toDegrees(float radians) { return radians * (180 / PI); }

/// Rounds to the nearest integer; 0.5 is rounded up. The game rounds coins, damage and healing this
/// way.
inline int roundHalfUp(double value) { return static_cast<int>(std::floor(value + 0.5)); }

struct Vec2 {
    float x = 0;
    float y = 0;

    friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vec2 operator*(Vec2 a, float k) { return {a.x * k, a.y * k}; }
    friend constexpr Vec2 operator/(Vec2 a, float k) { return {a.x / k, a.y / k}; }
    friend constexpr bool operator==(Vec2, Vec2) = default;
    constexpr Vec2& operator+=(Vec2 other) { return *this = *this + other; }

    float length() const { return std::sqrt(x * x + y * y); }
};

/// The squared distance between two points.
constexpr float dist2(Vec2 a, Vec2 b) {
    const Vec2 d = a - b;
    return d.x * d.x + d.y * d.y;
}

/// The cross product: the signed area of the parallelogram that the two vectors form. Positive if
/// `b` is clockwise from `a`.
constexpr float cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

constexpr Vec2 lerp(Vec2 from, Vec2 to, float share) { return from + (to - from) * share; }

/// The unit vector for an angle: 0 points right, 90 down.
inline Vec2 direction(float degrees) {
    return {std::cos(toRadians(degrees)), std::sin(toRadians(degrees))};
}

inline float angleOf(Vec2 vector) { return toDegrees(std::atan2(vector.y, vector.x)); }

/// The same direction as an angle from 0 to 360.
inline float within360(float degrees) { return degrees - 360 * std::floor(degrees / 360); }

/// A rectangle. The default one is empty: it contains no point, and uniting it with another changes
/// nothing.
struct Rect {
    float left = 0;
    float top = 0;
    float right = -1;
    float bottom = -1;

    static constexpr Rect around(Vec2 centre, Vec2 size) {
        return {centre.x - size.x / 2, centre.y - size.y / 2, centre.x + size.x / 2,
                centre.y + size.y / 2};
    }

    constexpr bool isEmpty() const { return right < left || bottom < top; }
    constexpr float width() const { return std::max(0.F, right - left); }
    constexpr float height() const { return std::max(0.F, bottom - top); }
    constexpr Vec2 size() const { return {width(), height()}; }
    constexpr Vec2 centre() const { return {(left + right) / 2, (top + bottom) / 2}; }
    constexpr Rect grown(float by) const { return {left - by, top - by, right + by, bottom + by}; }

    constexpr bool contains(Vec2 p) const {
        return p.x >= left && p.x <= right && p.y >= top && p.y <= bottom;
    }
    constexpr bool contains(const Rect& r) const {
        return r.left >= left && r.right <= right && r.top >= top && r.bottom <= bottom;
    }
    constexpr Rect united(const Rect& r) const {
        if (isEmpty() || r.isEmpty()) return isEmpty() ? r : *this;
        return {std::min(left, r.left), std::min(top, r.top), std::max(right, r.right),
                std::max(bottom, r.bottom)};
    }
    constexpr Rect intersected(const Rect& r) const {
        return {std::max(left, r.left), std::max(top, r.top), std::min(right, r.right),
                std::min(bottom, r.bottom)};
    }

    float distanceTo(Vec2 p) const {
        return Vec2{std::max({left - p.x, p.x - right, 0.F}),
                    std::max({top - p.y, p.y - bottom, 0.F})}
            .length();
    }

    /// The shortest move that puts this rectangle inside `room`.
    constexpr Vec2 shiftInto(const Rect& room) const {
        return {std::max(0.F, room.left - left) + std::min(0.F, room.right - right),
                std::max(0.F, room.top - top) + std::min(0.F, room.bottom - bottom)};
    }
};

/// Maps (x, y) to (a x + c y + tx, b x + d y + ty).
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    /// Scales first, then rotates, then moves.
    static Affine of(Vec2 place, float degrees, Vec2 scale) {
        if (degrees == 0) return {scale.x, 0, 0, scale.y, place.x, place.y};
        const Vec2 turn = direction(degrees);
        return {turn.x * scale.x, turn.y * scale.x, -turn.y * scale.y,
                turn.x * scale.y, place.x,          place.y};
    }

    constexpr Vec2 operator*(Vec2 p) const {
        return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty};
    }
    constexpr Affine operator*(const Affine& m) const {
        return {a * m.a + c * m.b, b * m.a + d * m.b,        a * m.c + c * m.d,
                b * m.c + d * m.d, a * m.tx + c * m.ty + tx, b * m.tx + d * m.ty + ty};
    }
    /// The bounding box of the transformed rectangle.
    constexpr Rect operator*(const Rect& r) const {
        Rect box;
        if (r.isEmpty()) return box;
        for (const float x : {r.left, r.right}) {
            for (const float y : {r.top, r.bottom}) {
                box = box.united(Rect::around(*this * Vec2{x, y}, {}));
            }
        }
        return box;
    }

    constexpr float determinant() const { return a * d - b * c; }
    float meanScale() const { return std::sqrt(std::abs(determinant())); }

    /// If there is no inverse, because the scale is 0, all points are mapped to the origin.
    constexpr Affine inverse() const {
        const float k = determinant() == 0 ? 0 : 1 / determinant();
        return {d * k, -b * k, -c * k, a * k, (c * ty - d * tx) * k, (b * tx - a * ty) * k};
    }
};

}  // namespace ravel
