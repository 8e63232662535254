// Plays the real game by touches, and interrupts one of them. A walk ends when the game is closed;
// after a restart, a new walk continues with the same `Notes`.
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
        std::size_t told;  ///< number of texts in `Notes::told` before this touch
    };

    Books books;
    std::vector<Touch> touches;
    std::set<std::string> told;  ///< keys of the texts that lessons, scenes and comics have shown
    std::set<std::string> faults;
    std::optional<Calendar> calendar;
};

class Walk final : public Tour {
public:
    /// All arguments must outlive the walk, because the next walk continues with them.
    Walk(const SaveFolder& saves, FakeServices& services, Notes& notes);
    ~Walk() override;

    /// From now on touches are numbered. `interruption`, if there is one, comes at touch or
    /// transaction number `step`.
    void startCounting(const Interruption* interruption, int step);
    /// Touches the place of the flow's last touch once more. This touch gets no number.
    void touchAgain() { touchUncounted(lastTouch_); }
    /// From now on touches aren't numbered, and nothing is interrupted. Changes of what the player
    /// owns are still recorded.
    void stopCounting() { phase_ = Phase::After; }

    // ---- for flows

    /// Starts the game with its first screen, as for a player, and waits until the save is loaded.
    void openGame();
    using Tour::tap;
    void tap(Vec2 onScreen) override;
    void drag(Vec2 from, Vec2 to, Duration rest = frames(0)) override;
    /// Drags the object called `name` to `place`.
    void dragTo(const std::string& name, Vec2 place);
    /// Calls `open`, which opens something that the game wouldn't open at this moment. This is
    /// recorded as a tap on the middle of the screen.
    void openWithoutTouch(const Callback& open);
    /// The middles of all buttons that can be pressed now.
    std::vector<Vec2> pressableButtons() const;

    /// The name of the current level if its battle is certain to be won, even before the player is
    /// told so; otherwise empty.
    std::string settledWin() const;
    /// If true, the walk wins every battle soon after its first wave was called.
    bool winsAllBattles = false;

    // ---- for interruptions, whose touches don't count

    void touchUncounted(Vec2 place);
    /// Touches `place` when `framesApart` frames have passed since the last touch began, but never
    /// before that touch has ended.
    void touchAfter(int framesApart, Vec2 place);
    /// Call this after an interruption has changed what the player owns, so that the change isn't
    /// recorded as a transaction.
    void acceptChanges() { notes_.books.acceptChanges(game()); }
    /// Remembers the present data, and the data of each frame in the next two seconds. After a kill
    /// that may lose changes, the restarted game may load any of them.
    void rememberSave();
    /// Call this before the game is closed or killed. The restarted game must then load the present
    /// data. If `mayLoseChanges` is true, it may also load an older state, but none from before the
    /// last `rememberSave`.
    void expectSave(bool mayLoseChanges) { notes_.books.expectSave(game(), mayLoseChanges); }
    /// Thrown by an interruption that makes it impossible to continue the flow.
    struct FlowBroken {
        bool isProgramOver = false;
    };

    FakeServices& services;
    bool isDiskFull = false;

private:
    /// After a tap on a button, something on the screen must change within some frames.
    struct ExpectedChange {
        std::string button;
        std::size_t layer;       ///< index of the button's layer among the children of the stage
        std::size_t appearance;  ///< a hash of what was shown in that layer and above
        int framesLeft;
    };
    enum class Phase {
        Before,  ///< touches aren't numbered yet
        During,  ///< touches are numbered, and transactions are recorded
        After,   ///< only transactions are recorded
    };

    void step() override;
    bool isExcused(const std::string& error) const override;
    /// Calls `touch`. If this is the touch to interrupt, also calls the interruption's functions
    /// before and after it.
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
    Random uncountedThumb_;  // for taps of interruptions, so that the flow's taps stay the same
    Vec2 lastTouch_ = SCREEN_CENTRE;
    int framesSinceTouch_ = 0;
    Phase phase_ = Phase::Before;
    int framesOfPossibleSaves_ = 0;  // while above 0, each frame's data is remembered
    bool isLoaded_ = false;          // the game has loaded its save
    std::optional<ExpectedChange> expectedChange_;
    int frame_ = 0;
    std::set<std::string> seenTexts_;
};

}  // namespace ravel::interrupter
