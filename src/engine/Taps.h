// Decides which objects a touch can be meant for. Objects may appear under a finger faster than the
// player can stop tapping: a window opens, the next card of a row moves up, the price of a button
// changes. The stage applies these rules before it delivers a touch:
//
// 1. Quick taps in one place form a series, which lasts until the player pauses.
// 2. If the object that a series has pressed disappears or gets covered, `Stage::spendTaps` makes
// the series "spent": its further taps have no effect there for a while.
// 3. An object with a `TapGuard` ignores touches that began before the player could see it there.
// 4. An object that costs something (`TapGuard::HastyPayment`) also ignores a series that has
// already pressed something. If a series was going on when the object appeared, the object ignores
// it, too, until the player has kept tapping for one and a half seconds.
// 5. When the finger is lifted, the series remembers the object that it has pressed.
#pragma once

#include "engine/Clock.h"
#include "engine/Node.h"

namespace ravel {

class Taps {
public:
    /// Number of frames for which an object has to be visible before a touch can be meant for it.
    static constexpr int NOTICE = FRAMES_PER_SECOND / 3;
    /// After this number of frames without a tap, a series is over.
    static constexpr int REST = FRAMES_PER_SECOND / 2;
    /// If the player keeps tapping for this number of frames, the taps are really meant for the
    /// object.
    static constexpr int INSISTENCE = 3 * FRAMES_PER_SECOND / 2;

    struct Series {
        Vec2 spot;  ///< where the last tap began
        int began = 0;
        int last = 0;
        int tapped = 0;  ///< frame in which the last tap began
        /// Area of the object that the series has pressed. The object may be gone.
        std::optional<Rect> pressed{};
        /// The pressed object if it was a control. The finger may have come down just outside it.
        std::weak_ptr<const Node> control{};
        int spentUntil = 0;
    };
    /// Which objects a touch can reach. `Ground` means scrolling content, without the controls on
    /// it.
    enum class Reach { All, Ground, Nothing };
    /// A finger that is down.
    struct Tap {
        std::shared_ptr<Series> series;
        int began = 0;
        bool isRepeated = false;  ///< the series had already pressed something in this place
        Reach reach = Reach::All;
    };

    explicit Taps(const Clock& frames) : frames_(frames) {}

    /// `control` is the control at this point, or null.
    Tap begin(Vec2 point, const Node* control);
    void end(const Tap& tap, const Touch& touch);
    /// Remembers that the series has pressed `node`. If `node` is null or not a control, only the
    /// position is remembered.
    static void press(Series& series, const Node* node);
    enum class Spent {
        ForAWhile,   ///< until the player pauses, or has kept tapping for INSISTENCE frames
        UntilPause,  ///< until the player pauses
    };
    /// Ignores further taps of the series, except on other controls near the pressed object.
    /// Scrolling content also reacts again if there is a third of a second between the taps.
    void spend(Series& series, const Node* node, Spent how) const;
    void spendAll();
    /// True if the touch can be meant for `node`.
    static bool canMean(const Tap& tap, const Node& node);
    /// True if `node` has no guard, or had been visible for long enough in the given frame.
    static bool wasSeen(const Node& node, int frame);
    bool isNew(const Node& node) const { return !wasSeen(node, frames_.now()); }

    void watch(const Ref<Node>& node);
    /// Call this once a frame. Checks which guarded objects are visible and haven't moved away.
    /// While touches are locked, no object counts as visible.
    void look(bool isLocked);

private:
    struct Watched {
        std::weak_ptr<Node> node;
        Vec2 place;  ///< small movements away from here are tolerated
        Vec2 last;
    };

    /// Null if there was no recent tap near `point`.
    std::shared_ptr<Series> seriesAt(Vec2 point) const;

    const Clock& frames_;
    std::vector<std::shared_ptr<Series>> recent_;
    std::vector<Watched> guarded_;
};

}  // namespace ravel
