// The real program in the hands of somebody who is interrupted at one of his touches. It lasts
// until the program ends; what he has seen goes into the notes, which the next walk goes on with.
#pragma once

#include <set>

#include "backstage/Suitcase.h"
#include "backstage/interrupter/Books.h"
#include "backstage/interrupter/Strangers.h"
#include "backstage/tour/Tour.h"

namespace ravel {

struct Interruption;

struct Notes {
    struct Touch {
        enum class Kind { Tap, Button, Drag };

        std::string what;
        Kind kind;
        bool isInBattle;
        std::size_t told;  ///< how much he had heard by then
    };

    Books books;
    std::vector<Touch> touches;
    std::set<std::string> told;  ///< the keys of what lessons, scenes and comics have said
    std::set<std::string> faults;
    std::optional<Calendar> calendar;
};

class Walk final : public Tour {
public:
    /// `strangers` are new, too.
    Walk(const Suitcase& suitcase, Strangers& strangers, Notes& notes);
    ~Walk() override;

    /// From now on touches count, and at one of them something comes in between.
    void begin(const Interruption* interruption, int step);
    /// Where it was touched last.
    void touchAgain() { touchOnly(lastTouch_); }
    /// The flow is over, or begins again: touches no longer count, and nothing comes any more.
    void calmDown() { isCalm_ = true; }

    // ---- for flows

    /// Begins the program as a player does, and waits for his save.
    void open();
    using Tour::tap;
    void tap(Vec2 onScreen) override;
    void drag(Vec2 from, Vec2 to, Duration rest = frames(0)) override;
    /// Picks up what has that name, and lays it there.
    void lay(const std::string& name, Vec2 place);
    /// What opens by itself, or out of thin air. It counts as a tap on the middle of the screen.
    void show(const Callback& open);
    /// Where the buttons are that a finger could reach and press now.
    std::vector<Vec2> litButtons() const;

    /// The level whose battle is won for certain, though the player may still be told; empty: none.
    std::string settledWin() const;
    /// Every battle is won soon after its first wave was called.
    bool isMighty = false;

    // ---- for interruptions, whose touches don't count

    void touchOnly(Vec2 place, int finger = 0);
    /// What they have changed themselves is no deed.
    void settleBooks() { notes_.books.settle(game()); }
    /// The program is about to end; see `Books::leave`.
    void leaveBooks(bool mayMiss) { notes_.books.leave(game(), mayMiss); }
    /// Thrown by those that take the player out of what he was doing.
    struct Cut {
        bool isProgramOver = false;
    };

    Strangers& strangers;
    bool isDiskFull = false;

private:
    /// Whether a button does anything.
    struct Question {
        std::string button;
        std::size_t layer;
        std::size_t looks;
        int framesLeft;
    };

    void step() override;
    bool isExcused(const std::string& error) const override;
    void interrupt(Vec2 place, Notes::Touch::Kind kind, const Callback& touch);
    void listen();
    void hear(const std::string& text);
    std::optional<Question> questionAt(Vec2 place) const;
    Ref<Node> buttonAt(Vec2 place) const;
    std::size_t looksFrom(std::size_t layer) const;

    Notes& notes_;
    const Interruption* interruption_ = nullptr;
    int step_ = 0;
    Vec2 lastTouch_ = SCREEN_CENTRE;
    bool isCounting_ = false;
    bool isCalm_ = false;
    bool isLoaded_ = false;
    std::optional<Question> question_;
    int frame_ = 0;
    std::set<std::string> heard_;
};

}  // namespace ravel
