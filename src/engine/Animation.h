// What runs through numbered frames, one per step of the clock that its group carries: a sprite, a
// figure. So it stands still in a battle's pause and hurries at double speed without being told.
#pragma once

#include "engine/Node.h"
#include "engine/Task.h"

namespace ravel {

class Animation : public Node {
public:
    ~Animation() override { leaveClock(); }

    /// Frames per step.
    float timeScale = 1;
    /// It removes itself at the step that brings it to its end. `stepped`, `finishedRun` and
    /// `atEnd` then never tell of that end, only `onRemoved` and `clipEnd` do.
    bool isRemovedAtEnd = false;
    /// After every step that has brought a new frame.
    Signal<> stepped;
    /// If not, it pauses on its last frame.
    bool isLooping = true;
    /// It has gone round, or has come to rest on its last frame.
    Signal<> finishedRun;

    /// From 1 to `numFrames`, and round again.
    int frame() const { return frame_; }
    int numFrames() const { return numFrames_; }
    /// Beyond either end it goes round: 0 is the last frame.
    void setFrame(int frame);
    /// Shows the share of a progress bar: 0 is the first frame, 1 the last.
    void setProgress(double share);
    /// From the last frame but one on, or earlier if a step skips frames; looping or not.
    bool isAtEnd() const;

    bool isPlaying() const { return isPlaying_; }
    void play() { isPlaying_ = true; }
    void pause() { isPlaying_ = false; }

    /// Calls back once, at the next step at which it is at its end.
    Handle atEnd(Callback callback);

protected:
    /// Begins a run of `numFrames` frames.
    void restart(int numFrames);
    /// Counted over all its runs. Parts whose pictures change by themselves go by this.
    int framesPlayed() const { return framesPlayed_; }

    void onPlaced(Stage* stage, Clock* clock) override;
    void onRemove() override {
        stepped.clear();
        finishedRun.clear();
    }

private:
    friend class Clock;
    friend Wait clipEnd(Ref<Animation> animation);
    void advance();
    void leaveClock();

    int frame_ = 1;
    int numFrames_ = 1;
    int framesPlayed_ = 0;
    float partOfFrame_ = 0;
    bool isPlaying_ = false;
    // Settled before `stepped` is sent: a listener may start the next clip, and those after it
    // still have to hear of this end.
    bool hasSteppedToEnd_ = false;
    Clock* drivenBy_ = nullptr;
    std::size_t indexOnClock_ = 0;
};

/// Until the next step that brings the animation to its end, or until it is removed.
Wait clipEnd(Ref<Animation> animation);

}  // namespace ravel
