// Whom a finger can mean. Things come under it faster than it can stop: a window opens, the next
// card of a row moves up, a button gets another price. So whatever has a `Guard` takes a tap only
// once it has lain there, in full sight, for a while; and taps that follow each other quickly on
// one spot belong together, and don't pay for what comes there meanwhile. The stage has one of
// these and asks it before it gives out a touch.
#pragma once

#include "engine/Clock.h"
#include "engine/Node.h"

namespace ravel {

class Taps {
public:
    /// For so many frames something has to be seen before a finger can mean it.
    static constexpr int NOTICE = FRAMES_PER_SECOND / 3;
    /// Taps that follow each other within so many belong together.
    static constexpr int REST = FRAMES_PER_SECOND / 2;
    /// Whoever goes on for so long means what he taps on.
    static constexpr int INSISTENCE = 3 * FRAMES_PER_SECOND / 2;

    /// Those that belong together.
    struct Row {
        Vec2 spot;
        int began = 0;
        int last = 0;
        int tapped = 0;  ///< when the last of them began
        /// Where that lies, or lay, which they have pressed.
        std::optional<Rect> pressed{};
        int spentUntil = 0;
    };
    /// `Ground`: what can be panned, but none of its controls.
    enum class Reach { All, Ground, Nothing };
    /// One finger that is down.
    struct Tap {
        std::shared_ptr<Row> row;
        int began = 0;
        bool isRepeated = false;  ///< its row has pressed something there before
        Reach reach = Reach::All;
    };

    explicit Taps(const Clock& frames) : frames_(frames) {}

    /// With the control that lies there, if any.
    Tap begin(Vec2 point, const Node* control);
    void end(const Tap& tap, const Touch& touch);
    /// The row has pressed `node`, or something that isn't a control.
    static void press(Row& row, const Node* node);
    enum class Spent { UntilRestOrLong, UntilRest };
    /// What it has pressed goes, or something comes over it, and nobody means what lies there now.
    /// Until the player pauses, or goes on for long, its taps reach nothing but the controls beside
    /// that. A field hears them again as soon as they leave him time to look.
    void spend(Row& row, const Node* node, Spent how) const;
    void spendAll();
    /// Whether that finger can mean `node`.
    static bool isMeant(const Tap& tap, const Node& node);
    /// Whether one that came down in that frame could have seen it.
    static bool wasSeen(const Node& node, int frame);
    bool isNew(const Node& node) const { return !wasSeen(node, frames_.now()); }

    void watch(const Ref<Node>& node);
    /// Once a frame: looks who lies where he lay and can be seen. Whoever can't be touched counts
    /// as unseen.
    void look(bool isLocked);

private:
    struct Watched {
        std::weak_ptr<Node> node;
        Vec2 place;  ///< where he lies as far as fingers are concerned
        Vec2 last;
    };

    /// Null if nobody has tapped there lately.
    std::shared_ptr<Row> rowAt(Vec2 point) const;

    const Clock& frames_;
    std::vector<std::shared_ptr<Row>> rows_;
    std::vector<Watched> guarded_;
};

}  // namespace ravel
