// Prevents the finished mix from clipping: lowers the volume at once where it is too loud, and then
// slowly raises it again. Other sound isn't changed. Only the mixer's thread uses this object.
#pragma once

#include <span>

namespace ravel {

class Limiter {
public:
    static constexpr float CEILING = 0.97F;

    /// `samples` are left and right in turn. Both get the same volume, so that sounds don't seem to
    /// move sideways.
    void process(std::span<float> samples);

private:
    float peak_ = CEILING;
    int holdLeft_ = 0;
};

}  // namespace ravel
