#include "backend/Limiter.h"

#include <algorithm>
#include <cmath>

namespace ravel {
namespace {

/// In samples: 25 ms. That is longer than the wave of the deepest sound, which would be distorted
/// if the volume changed within a wave.
constexpr int HOLD = 1100;
/// The remembered peak is multiplied by this for each sample, which halves it in about 150 ms.
constexpr float RELEASE = 0.9999F;

}  // namespace

void Limiter::process(std::span<float> samples) {
    for (std::size_t i = 0; i + 1 < samples.size(); i += 2) {
        const float level = std::max(std::abs(samples[i]), std::abs(samples[i + 1]));
        if (holdLeft_ > 0) {
            --holdLeft_;
        } else {
            peak_ = std::max(CEILING, peak_ * RELEASE);
        }
        if (level > peak_) {
            peak_ = level;
            holdLeft_ = HOLD;
        }
        const float gain = CEILING / peak_;
        samples[i] *= gain;
        samples[i + 1] *= gain;
    }
}

}  // namespace ravel
