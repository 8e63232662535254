// A display object that steps through numbered frames on the clock of its group: a sprite or a
// figure. In a battle it therefore stops during a pause and runs faster at double speed.
#pragma once

#include "engine/Node.h"
#include "engine/Task.h"

namespace ravel {

class Animation : public Node {
public:
    ~Animation() override { leaveClock(); }

    /// Frames per step of the clock.
    float timeScale = 1;
    /// Removes the animation as soon as it reaches its end. Only `onRemoved` and `clipEnd` then
    /// report this end; `stepped`, `finishedRun` and `atEnd` don't.
    bool isRemovedAtEnd = false;
    /// Sent after each step that plays a frame, even if it is the same one.
    Signal<> stepped;
    /// If false, the animation pauses on its last frame.
    bool isLooping = true;
    /// Sent when a looping animation starts over, and when any other animation stops on its last
    /// frame.
    Signal<> finishedRun;

    /// From 1 to `numFrames`.
    int frame() const { return frame_; }
    int numFrames() const { return numFrames_; }
    /// Wraps around: frame 0 is the last frame.
    void setFrame(int frame);
    /// For progress bars: 0 shows the first frame, 1 the last.
    void setProgress(double share);
    /// True on the last two frames, or earlier if a step skips frames.
    bool isAtEnd() const;

    bool isPlaying() const { return isPlaying_; }
    void play() { isPlaying_ = true; }
    void pause() { isPlaying_ = false; }

    /// Calls back once, in the next step in which the animation reaches its end.
    Handle atEnd(Callback callback);

protected:
    /// Starts again at frame 1, now with `numFrames` frames.
    void restart(int numFrames);
    /// The number of frames that were ever played; `restart` doesn't reset it. Parts with moving
    /// pictures of their own choose the picture by it.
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
    // True if the last step has reached the end. Stored before `stepped` is sent, because a
    // listener may start another clip, and the listeners after it must still learn that the old
    // clip has ended.
    bool hasSteppedToEnd_ = false;
    Clock* drivenBy_ = nullptr;
    std::size_t indexOnClock_ = 0;
};

/// Waits until the next step in which the animation reaches its end, or until it is removed.
Wait clipEnd(Ref<Animation> animation);

}  // namespace ravel
