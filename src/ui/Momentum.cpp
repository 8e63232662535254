/*
 * Keeps a sliding window of finished frames and averages it on release.
 */
#include "ui/Momentum.h"

namespace ravel {

void Momentum::endFrame() {
    frames_.push_back(currentFrame_);
    currentFrame_ = {};
    if (frames_.size() > memory_) frames_.pop_front();
}

void Momentum::clear() {
    frames_.clear();
    currentFrame_ = {};
}

Vec2 Momentum::release() {
    // Otherwise a flick within the first frame would give no speed.
    if (frames_.empty()) endFrame();
    Vec2 meanShift;
    for (const Vec2 shift : frames_) meanShift += shift / static_cast<float>(frames_.size());
    clear();
    return meanShift;
}

}  // namespace ravel
