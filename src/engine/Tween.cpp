// Implements the tweens of Scope.
#include <array>

#include "engine/Node.h"
#include "engine/Scope.h"

namespace ravel {
namespace {

// Counts steps and turns them into an eased share, over one or more runs. A subclass decides what
// the share changes.
class Tween : public Clock::Timer {
public:
    // A delay makes the time start below 0: with 3 steps of delay, the fourth call of `step` is
    // the first to apply anything. The length is at least one step, so that the share is never
    // divided by 0.
    Tween(Ref<Node> node, Duration length, Motion motion)
        : node_(std::move(node)),
          generation_(node_ ? node_->tweenGeneration() : 0),
          motion_(motion),
          steps_(std::max(1, length.steps())),
          time_(-Duration{length.unit, motion.delay}.steps()) {}

    void step() override {
        if (node_ && isStopped()) return cancel();
        if (++time_ <= 0) return;
        // Every second run goes backwards: at time 3 of 10 it uses 7, and it ends at 0.
        const int time = motion_.isPingPong && run_ % 2 == 1 ? steps_ - time_ : time_;
        apply(ease(motion_.ease, static_cast<float>(time) / static_cast<float>(steps_)));
        if (time_ < steps_) return;
        time_ = 0;
        if (++run_ == motion_.runs) return finish();
        if (!motion_.isPingPong) rewind();
    }

private:
    virtual void apply(float share) = 0;
    virtual void rewind() {}

    // A changed generation ends the object's earlier tweens. Removing the object ends only endless
    // ones; the others run to their end.
    bool isStopped() const {
        return node_->tweenGeneration() != generation_ ||
               (motion_.runs == Motion::FOR_EVER && node_->isRemoved());
    }

    Ref<Node> node_;
    unsigned generation_;
    Motion motion_;
    int steps_;
    int time_;
    int run_ = 0;
};

class FunctionTween final : public Tween {
public:
    FunctionTween(Ref<Node> node, Duration length, Motion motion,
                  std::function<void(float)> function)
        : Tween(std::move(node), length, motion), function_(std::move(function)) {}

private:
    void apply(float share) override { function_(share); }
    std::function<void(float)> function_;
};

// Collects pointers to the fields that have a goal, so the object must not be null. `scale` stands
// for both axes unless one has its own value: scale 2 with xScale 3 gives 3 and 2.
class FieldTween : public Tween {
public:
    FieldTween(const Ref<Node>& node, Duration length, const Props& to, Motion motion)
        : Tween(node, length, motion) {
        track(node->x, to.x);
        track(node->y, to.y);
        track(node->xScale, to.xScale ? to.xScale : to.scale);
        track(node->yScale, to.yScale ? to.yScale : to.scale);
        track(node->rotation, to.rotation);
        track(node->alpha, to.alpha);
        track(node->saturation, to.saturation);
        track(node->brightness, to.brightness);
        track(node->exposure, to.exposure);
        track(node->sepia, to.sepia);
    }

protected:
    struct Track {
        float* value;
        float from, to;
    };

    std::span<Track> tracks() { return {tracks_.data(), count_}; }

private:
    void track(float& value, std::optional<float> to) {
        if (to) tracks_[count_++] = {&value, 0, *to};
    }

    std::size_t count_ = 0;
    // Has one place for each `track` call of the constructor, so a new field needs a larger array.
    std::array<Track, 10> tracks_{};
};

class SettingTween final : public FieldTween {
public:
    using FieldTween::FieldTween;

    /// Puts the object at the goal, and makes its former state the new goal.
    void reverse() {
        // With alpha 1 and goal 0, the object gets 0 at once and the goal becomes 1.
        for (Track& track : tracks()) std::swap(*track.value, track.to);
    }

private:
    void apply(float share) override {
        for (Track& track : tracks()) {
            // The start is read at the first step after the delay, so it includes changes made in
            // the meantime. Later runs use the same start again.
            if (!hasBegun_) track.from = *track.value;
            *track.value = share == 1 ? track.to : track.from + (track.to - track.from) * share;
        }
        hasBegun_ = true;
    }

    bool hasBegun_ = false;
};

// Adds only what the share has grown since the last step, so that other changes to the same field
// are kept. A goal of 10 adds 2.5 at share 0.25 and 2.5 more at 0.5.
class AddingTween final : public FieldTween {
public:
    using FieldTween::FieldTween;

private:
    void apply(float share) override {
        for (Track& track : tracks()) *track.value += track.to * (share - added_);
        added_ = share;
    }
    // The next run adds the full amount again, so three runs of 10 give 30.
    void rewind() override { added_ = 0; }

    float added_ = 0;
};

}  // namespace

Handle Scope::animate(Duration length, std::function<void(float)> apply, Motion motion) {
    return animate(nullptr, length, std::move(apply), motion);
}

Handle Scope::animate(const Ref<Node>& node, Duration length, std::function<void(float)> apply,
                      Motion motion) {
    return run(length, std::make_shared<FunctionTween>(node, length, motion, std::move(apply)));
}

Handle Scope::tween(const Ref<Node>& node, Duration length, const Props& to, Motion motion) {
    return run(length, std::make_shared<SettingTween>(node, length, to, motion));
}

Handle Scope::tweenBy(const Ref<Node>& node, Duration length, const Props& by, Motion motion) {
    return run(length, std::make_shared<AddingTween>(node, length, by, motion));
}

Handle Scope::tweenFrom(const Ref<Node>& node, Duration length, const Props& from, Motion motion) {
    const auto tween = std::make_shared<SettingTween>(node, length, from, motion);
    // Must come before the first step, which reads the start from the object.
    tween->reverse();
    return run(length, tween);
}

}  // namespace ravel
