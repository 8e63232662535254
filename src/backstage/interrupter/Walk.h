// Plays the real program by touches, and interrupts one of them. A walk lasts until the program
// ends; its notes are passed on to the next walk.
#pragma once

#include <set>

#include "backstage/SaveFolder.h"
#include "backstage/interrupter/Books.h"
#include "backstage/interrupter/FakeServices.h"
#include "backstage/tour/Tour.h"

namespace ravel::interrupter {

struct Interruption;

struct Notes {
    struct Touch {
        enum class Kind { Tap, Button, Drag };

        std::string what;
        Kind kind;
        bool isInBattle;
        std::size_t told;  ///< number of texts in `Notes::told` at this touch
    };

    Books books;
    std::vector<Touch> touches;
    std::set<std::string> told;  ///< keys of the texts that lessons, scenes and comics have shown
    std::set<std::string> faults;
    std::optional<Calendar> calendar;
};

class Walk final : public Tour {
public:
    /// All arguments must outlive the walk; the next walk continues with them.
    Walk(const SaveFolder& saves, FakeServices& services, Notes& notes);
    ~Walk() override;

    /// From now on touches count, and touch number `step` is interrupted.
    void startCounting(const Interruption* interruption, int step);
    /// Touches the place of the last touch once more.
    void touchAgain() { touchUncounted(lastTouch_); }
    /// From now on touches don't count and nothing is interrupted, but the books still record what
    /// the player owns.
    void stopCounting() { phase_ = Phase::After; }

    // ---- for flows

    /// Starts the program as for a player, and waits until the save is loaded.
    void openGame();
    using Tour::tap;
    void tap(Vec2 onScreen) override;
    void drag(Vec2 from, Vec2 to, Duration rest = frames(0)) override;
    /// Drags the object of that name to `place`.
    void dragTo(const std::string& name, Vec2 place);
    /// Opens something that the game wouldn't open now. It counts as a tap on the middle of the
    /// screen.
    void openWithoutTouch(const Callback& open);
    /// The middles of all buttons that can be pressed now.
    std::vector<Vec2> pressableButtons() const;

    /// The level of the present battle if its win is certain, even if the player hasn't been told;
    /// empty otherwise.
    std::string settledWin() const;
    /// Wins every battle soon after its first wave was called.
    bool winsAllBattles = false;

    // ---- for interruptions, whose touches don't count

    void touchUncounted(Vec2 place);
    /// Touches `place` so many frames after the last touch began, but not before that
    /// touch has ended.
    void touchAfter(int framesApart, Vec2 place);
    /// For changes made by the interruption itself: they are no transactions.
    void acceptChanges() { notes_.books.acceptChanges(game()); }
    /// Call this before a kill that may lose the changes of the next two seconds.
    void rememberSave();
    /// Call this before the program ends; see `Books::expectSave`.
    void expectSave(bool mayMiss) { notes_.books.expectSave(game(), mayMiss); }
    /// Thrown by interruptions after which the flow can't go on.
    struct FlowBroken {
        bool isProgramOver = false;
    };

    FakeServices& services;
    bool isDiskFull = false;

private:
    /// A button that was tapped has to change something on the screen within some frames.
    struct ExpectedChange {
        std::string button;
        std::size_t layer;       ///< index of the button's layer among the children of the stage
        std::size_t appearance;  ///< a hash of what was shown in that layer and above
        int framesLeft;
    };
    enum class Phase {
        Before,  ///< touches don't count yet
        During,  ///< touches count, and transactions are recorded
        After,   ///< only transactions are recorded
    };

    void step() override;
    bool isExcused(const std::string& error) const override;
    /// Calls `touch`, and the interruption before and after it if this touch is to be interrupted.
    void performTouch(Vec2 place, Notes::Touch::Kind kind, const Callback& touch);
    void interruptAfterTransaction();
    void checkExpectedChange();
    void noteTexts();
    void noteText(const std::string& text);
    std::optional<ExpectedChange> expectChangeBy(Vec2 place) const;
    Ref<Node> buttonAt(Vec2 place) const;
    std::size_t appearanceFrom(std::size_t layer) const;

    Notes& notes_;
    const Interruption* interruption_ = nullptr;
    int step_ = 0;
    Random uncountedThumb_;  // separate, so that the flow's random numbers stay the same
    Vec2 lastTouch_ = SCREEN_CENTRE;
    int framesSinceTouch_ = 0;
    Phase phase_ = Phase::Before;
    int framesOfPossibleSaves_ = 0;  // for so long, the game may save itself before it is killed
    bool isLoaded_ = false;          // the program has loaded its save
    std::optional<ExpectedChange> expectedChange_;
    int frame_ = 0;
    std::set<std::string> seenTexts_;
};

}  // namespace ravel::interrupter
