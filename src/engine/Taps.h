// What a finger can mean. Things come under it faster than it can stop: a window opens, the next
// card of a row moves up, a button gets another price. The stage has one of these and asks it
// before it delivers a touch. The rules, in the order in which a touch meets them:
//
// 1. Taps that follow each other quickly on one spot are a series, until the player pauses.
// 2. What the series has pressed may go, or something may come over it. Then its taps are spent,
//    and reach nothing there for a while.
// 3. What has a `Guard` takes a touch only if the player could see it there before that began.
// 4. What costs something (`Guard::Price`) takes none from a series that has pressed something
//    already, and none from one that was going on before it came, unless the player insists.
// 5. What is pressed as the finger is lifted is remembered by its series.
#pragma once

#include "engine/Clock.h"
#include "engine/Node.h"

namespace ravel {

class Taps {
public:
    /// For so many frames an object has to be in view before a finger can mean it.
    static constexpr int NOTICE = FRAMES_PER_SECOND / 3;
    /// A player who hasn't tapped for longer than that has paused.
    static constexpr int REST = FRAMES_PER_SECOND / 2;
    /// A player who goes on for so long insists: he means what he taps on.
    static constexpr int INSISTENCE = 3 * FRAMES_PER_SECOND / 2;

    struct Series {
        Vec2 spot;  ///< of its last tap: it may wander
        int began = 0;
        int last = 0;
        int tapped = 0;  ///< when its last tap began
        /// Where the thing that it has pressed lies, or lay.
        std::optional<Rect> pressed{};
        /// If that is a control. The finger may have come down just beside it.
        std::weak_ptr<const Node> control{};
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

    /// `control` is the one that lies there, or null.
    Tap begin(Vec2 point, const Node* control);
    void end(const Tap& tap, const Touch& touch);
    /// Remembers that the series has pressed `node`. Null, or no control: something at that spot.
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
    static bool canMean(const Tap& tap, const Node& node);
    /// Whether it had been in view for long enough when a finger came down in that frame.
    static bool wasSeen(const Node& node, int frame);
    bool isNew(const Node& node) const { return !wasSeen(node, frames_.now()); }

    void watch(const Ref<Node>& node);
    /// Once a frame: checks which guarded objects are in view, and still about where they were.
    /// While touches are locked none counts as seen.
    void look(bool isLocked);

private:
    struct Watched {
        std::weak_ptr<Node> node;
        Vec2 place;  ///< it may stray a little from there, and still counts as seen
        Vec2 last;
    };

    /// Null if there was no tap near it lately.
    std::shared_ptr<Series> seriesAt(Vec2 point) const;

    const Clock& frames_;
    std::vector<std::shared_ptr<Series>> recent_;
    std::vector<Watched> guarded_;
};

}  // namespace ravel
