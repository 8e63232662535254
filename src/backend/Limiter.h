// Turns the finished mix down where it would clip, at once, and slowly up again. What is quiet
// enough passes untouched. It belongs to the mixer's thread.
#pragma once

#include <span>

namespace ravel {

class Limiter {
public:
    static constexpr float CEILING = 0.97F;

    /// Left and right by turns; both get the same gain, so that nothing wanders sideways.
    void process(std::span<float> samples);

private:
    float peak_ = CEILING;
    int holdLeft_ = 0;
};

}  // namespace ravel
