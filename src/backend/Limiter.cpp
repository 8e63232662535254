#include "backend/Limiter.h"

#include <algorithm>
#include <cmath>

namespace ravel {
namespace {

/// 25 ms, longer than the deepest wave: a gain that moved within a wave would distort it.
constexpr int HOLD = 1100;
/// What each sample leaves of the remembered peak: half of it in about 150 ms.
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
