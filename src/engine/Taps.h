// Whom a finger can mean. Things come under it faster than it can stop: a window opens, the next
// card of a row moves up, a button gets another price. The stage has one of these and asks it
// before it gives out a touch. A finger meets the rules in this order:
//
// 1. Taps that follow each other quickly on one spot are a series, until the player pauses.
// 2. What the series has pressed may go, or something may come over it. Then its taps are spent,
//    and reach nothing there for a while.
// 3. What has a `Guard` takes a finger only if that could have seen it there before it came down.
// 4. A price takes none from a series that has pressed something already, and none from one that
//    was going on before it came, unless the player insists.
// 5. What the finger presses as it is lifted, its series has pressed.
#pragma once

#include "engine/Clock.h"
#include "engine/Node.h"

namespace ravel {

class Taps {
public:
    /// For so many frames something has to be in view before a finger can mean it.
    static constexpr int NOTICE = FRAMES_PER_SECOND / 3;
    /// Whoever taps no more for longer than that has paused.
    static constexpr int REST = FRAMES_PER_SECOND / 2;
    /// Whoever goes on for so long means what he taps on.
    static constexpr int INSISTENCE = 3 * FRAMES_PER_SECOND / 2;

    struct Series {
        Vec2 spot;  ///< of its last tap: it may wander
        int began = 0;
        int last = 0;
        int tapped = 0;  ///< when its last tap began
        /// Where that lies, or lay, which it has pressed.
        std::optional<Rect> pressed{};
        std::weak_ptr<const Node> control{};  ///< that it has pressed, perhaps just beside it
        int spentUntil = 0;
    };
    /// `Ground`: what can be panned, but none of its controls.
    enum class Reach { All, Ground, Nothing };
    /// One finger that is down.
    struct Tap {
        std::shared_ptr<Series> series;
        int began = 0;
        bool isRepeated = false;  ///< its series had pressed something there before
        Reach reach = Reach::All;
    };

    explicit Taps(const Clock& frames) : frames_(frames) {}

    /// With the control that lies there, if any.
    Tap begin(Vec2 point, const Node* control);
    void end(const Tap& tap, const Touch& touch);
    /// The series has pressed `node`, or something that isn't a control.
    static void press(Series& series, const Node* node);
    enum class Spent {
        ForAWhile,   ///< until the player pauses or insists
        UntilPause,  ///< however long he goes on
    };
    /// The taps of that series reach nothing but the controls beside what it has pressed. A field
    /// hears them again as soon as they leave the player time to look.
    void spend(Series& series, const Node* node, Spent how) const;
    void spendAll();
    /// Whether that finger can mean `node`.
    static bool isMeant(const Tap& tap, const Node& node);
    /// Whether one that came down in that frame could have seen it.
    static bool wasSeen(const Node& node, int frame);
    bool isNew(const Node& node) const { return !wasSeen(node, frames_.now()); }

    void watch(const Ref<Node>& node);
    /// Once a frame: looks who is still about where he was, and in view. Whoever can't be touched
    /// counts as unseen.
    void look(bool isLocked);

private:
    struct Watched {
        std::weak_ptr<Node> node;
        Vec2 place;  ///< where he lies as far as fingers are concerned
        Vec2 last;
    };

    /// Null if nobody has tapped there lately.
    std::shared_ptr<Series> seriesAt(Vec2 point) const;

    const Clock& frames_;
    std::vector<std::shared_ptr<Series>> recent_;
    std::vector<Watched> guarded_;
};

}  // namespace ravel
