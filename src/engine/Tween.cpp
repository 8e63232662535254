// The tweens of a Scope.
#include <array>

#include "engine/Node.h"
#include "engine/Scope.h"

namespace ravel {
namespace {

class Tween : public Clock::Timer {
public:
    Tween(Duration length, Motion motion)
        : motion_(motion),
          steps_(std::max(1, length.steps())),
          time_(-Duration{length.unit, motion.delay}.steps()) {}

    void step() override {
        if (++time_ <= 0) return;
        const int time = motion_.isPingPong && run_ % 2 == 1 ? steps_ - time_ : time_;
        apply(ease(motion_.ease, static_cast<float>(time) / static_cast<float>(steps_)));
        if (time_ < steps_) return;
        time_ = 0;
        if (++run_ == motion_.runs) finish();
    }

private:
    virtual void apply(float share) = 0;

    Motion motion_;
    int steps_;
    int time_;
    int run_ = 0;
};

class FunctionTween final : public Tween {
public:
    FunctionTween(Duration length, Motion motion, std::function<void(float)> function)
        : Tween(length, motion), function_(std::move(function)) {}

private:
    void apply(float share) override { function_(share); }
    std::function<void(float)> function_;
};

class NodeTween final : public Tween {
public:
    NodeTween(Ref<Node> node, Duration length, const Props& to, Motion motion)
        : Tween(length, motion), node_(std::move(node)), generation_(node_->tweenGeneration()) {
        track(node_->x, to.x);
        track(node_->y, to.y);
        track(node_->xScale, to.xScale ? to.xScale : to.scale);
        track(node_->yScale, to.yScale ? to.yScale : to.scale);
        track(node_->rotation, to.rotation);
        track(node_->alpha, to.alpha);
        track(node_->saturation, to.saturation);
        track(node_->brightness, to.brightness);
        track(node_->exposure, to.exposure);
    }

    /// Puts the object at the goal and makes the place where it was the goal.
    void reverse() {
        for (Track& track : tracks()) std::swap(*track.value, track.to);
    }

    void step() override {
        if (node_->tweenGeneration() != generation_) return cancel();
        Tween::step();
    }

private:
    struct Track {
        float* value;
        float from, to;
    };

    std::span<Track> tracks() { return {tracks_.data(), count_}; }

    void track(float& value, std::optional<float> to) {
        if (to) tracks_[count_++] = {&value, 0, *to};
    }

    void apply(float share) override {
        for (Track& track : tracks()) {
            if (!hasBegun_) track.from = *track.value;
            *track.value = share == 1 ? track.to : track.from + (track.to - track.from) * share;
        }
        hasBegun_ = true;
    }

    Ref<Node> node_;
    unsigned generation_;
    std::array<Track, 9> tracks_{};
    std::size_t count_ = 0;
    bool hasBegun_ = false;
};

}  // namespace

Handle Scope::animate(Duration length, std::function<void(float)> apply, Motion motion) {
    return run(length, std::make_shared<FunctionTween>(length, motion, std::move(apply)));
}

Handle Scope::tween(const Ref<Node>& node, Duration length, const Props& to, Motion motion) {
    return run(length, std::make_shared<NodeTween>(node, length, to, motion));
}

Handle Scope::tweenFrom(const Ref<Node>& node, Duration length, const Props& from, Motion motion) {
    const auto tween = std::make_shared<NodeTween>(node, length, from, motion);
    tween->reverse();
    return run(length, tween);
}

}  // namespace ravel
