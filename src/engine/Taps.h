// Whom a finger can mean. Things come under it faster than it can stop: a window opens, the next
// card of a row moves up, a button gets another price. So taps that follow each other quickly on
// one spot belong together, and whatever has a `Guard` takes none that was meant for something
// else. The stage has one of these and asks it before it gives out a touch.
#pragma once

#include "engine/Clock.h"
#include "engine/Node.h"

namespace ravel {

class Taps {
public:
    /// For so many frames something has to be seen before a finger can mean it.
    static constexpr int NOTICE = 10;
    /// Taps that follow each other within so many belong together.
    static constexpr int REST = FRAMES_PER_SECOND / 2;

    /// Those that belong together.
    struct Row {
        Vec2 spot;
        int began = 0;
        int last = 0;
        int spentUntil = 0;
        Rect gone{};                                     ///< where that lay for which it is spent
        int paid = -NOTICE;                              ///< when one of them has bought something
        std::vector<std::weak_ptr<const Node>> under{};  ///< who got the first
    };
    /// One finger that is down.
    struct Tap {
        std::shared_ptr<Row> row;
        int began = 0;
        bool isFirst = false;
        bool isSpent = false;
    };

    explicit Taps(const Clock& frames) : frames_(frames) {}

    Tap begin(Vec2 point, bool isOnControl);
    void end(const Tap& tap, const Touch& touch);
    /// What the row was for has gone, and nobody means what comes to light there. Until the player
    /// pauses, or a second and a half later, its taps reach nothing but the controls beside it.
    void spend(Row& row, const Node* tapped) const;
    /// Whether `node` gets that touch.
    bool admit(const Tap& tap, const Touch& touch, const Ref<Node>& node) const;
    bool isNew(const Node& node) const { return !couldMean(frames_.now(), node); }

    void watch(const Ref<Node>& node);
    /// Once a frame: looks who can be seen. Whoever can't be touched counts as unseen.
    void look(bool isLocked);
    /// Something was bought, which may have moved all else that has a price. What was tapped for it
    /// can be bought again, but not by a finger that has only twitched.
    void renewPrices(const Node* tapped, Row* row);

private:
    /// Null if nobody has tapped there lately.
    std::shared_ptr<Row> rowAt(Vec2 point) const;
    /// Whoever came down in that frame.
    static bool couldMean(int began, const Node& node);

    const Clock& frames_;
    std::vector<std::shared_ptr<Row>> rows_;
    std::vector<std::weak_ptr<Node>> guarded_;
};

}  // namespace ravel
