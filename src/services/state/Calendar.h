// The device's date and time, which the player can set as they like. It is the one thing in the
// game that reads the real clock; rules ask GameData::getTime instead. Tests give theirs to the
// Platform.
#pragma once

#include <cstdint>
#include <optional>

namespace ravel {

/// A length of real time, or a moment counted from the start of 1970 (UTC).
using Seconds = std::int64_t;

inline constexpr Seconds MINUTE = 60;
inline constexpr Seconds HOUR = 60 * MINUTE;
inline constexpr Seconds DAY = 24 * HOUR;

class Calendar {
public:
    /// Follows the device.
    Calendar() = default;
    /// Stands still until it is advanced.
    explicit Calendar(Seconds moment) : moment_(moment) {}

    /// From 1 on, also where the clock stands before 1970: many a record means "never" by 0.
    Seconds now() const;
    /// As if the player had set the clock forward, or back.
    void advance(Seconds by) { shift_ += by; }

private:
    std::optional<Seconds> moment_;
    Seconds shift_ = 0;
};

}  // namespace ravel
