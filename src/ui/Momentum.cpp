#include "ui/Momentum.h"

#include <utility>

namespace ravel {

void Momentum::endFrame() {
    frames_.push_back(std::exchange(ofThisFrame_, {}));
    if (frames_.size() > memory_) frames_.pop_front();
}

void Momentum::clear() {
    frames_.clear();
    ofThisFrame_ = {};
}

Vec2 Momentum::release() {
    if (frames_.empty()) endFrame();
    Vec2 speed;
    for (const Vec2 shift : frames_) speed += shift / static_cast<float>(frames_.size());
    clear();
    return speed;
}

}  // namespace ravel
