// The device's date and time, which the player can change. Nothing else in the game reads the real
// clock; the game's rules ask GameData::getTime instead. Tests pass a Calendar of their own to the
// Platform.
#pragma once

#include <cstdint>
#include <optional>

namespace ravel {

/// A duration in real time, or a moment, counted from the start of 1970 (UTC).
using Seconds = std::int64_t;

inline constexpr Seconds MINUTE = 60;
inline constexpr Seconds HOUR = 60 * MINUTE;
inline constexpr Seconds DAY = 24 * HOUR;

class Calendar {
public:
    /// Shows the time of the device.
    Calendar() = default;
    /// Stands still until `advance` is called.
    explicit Calendar(Seconds moment) : moment_(moment) {}

    /// Returns at least 1, even if the clock is set to a time before 1970, since 0 means "never" in
    /// many records.
    Seconds now() const;
    /// Has the same effect as a player who changes the clock by this time.
    void advance(Seconds by) { shift_ += by; }

private:
    std::optional<Seconds> moment_;
    Seconds shift_ = 0;
};

}  // namespace ravel
