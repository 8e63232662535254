// The real program in the hands of somebody who is interrupted at one of his touches. It lasts
// until the program ends; what he has seen goes into the notes, which the next walk goes on with.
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
    /// All outlast it, and go on with the next one.
    Walk(const SaveFolder& saves, FakeServices& services, Notes& notes);
    ~Walk() override;

    /// From now on touches count, and at one of them something comes in between.
    void startCounting(const Interruption* interruption, int step);
    /// Where it was touched last.
    void touchAgain() { touchUncounted(lastTouch_); }
    /// The flow is over, or begins again: touches no longer count, and nothing comes in between.
    /// What the player owns is still watched.
    void stopCounting() { phase_ = Phase::After; }

    // ---- for flows

    /// Begins the program as a player does, and waits for his save.
    void openGame();
    using Tour::tap;
    void tap(Vec2 onScreen) override;
    void drag(Vec2 from, Vec2 to, Duration otherDataAtTouch = frames(0)) override;
    /// Picks up what has that name, and lays it there.
    void dragTo(const std::string& name, Vec2 place);
    /// For what opens without a touch. It counts as a tap on the middle of the screen.
    void openWithoutTouch(const Callback& open);
    /// Where the buttons are that a finger could reach and press now.
    std::vector<Vec2> pressableButtons() const;

    /// The level whose battle is won for certain, though the player may not have been told yet;
    /// empty: none.
    std::string settledWin() const;
    /// Every battle is won soon after its first wave was called.
    bool winsAllBattles = false;

    // ---- for interruptions, whose touches don't count

    void touchUncounted(Vec2 place);
    /// The same so many frames after the last touch came down, or as soon as that is lifted.
    void touchAfter(int framesApart, Vec2 place);
    /// What they have changed themselves is no deed.
    void acceptChanges() { notes_.books.acceptChanges(game()); }
    /// For a kill that `mayMiss` what comes after this, within two seconds.
    void rememberSave();
    /// The program is about to end; see `Books::leave`.
    void expectSave(bool mayMiss) { notes_.books.expectSave(game(), mayMiss); }
    /// Thrown by those that take the player out of what he was doing.
    struct FlowBroken {
        bool isProgramOver = false;
    };

    FakeServices& services;
    bool isDiskFull = false;

private:
    /// Of a button that was tapped: within some frames it has to change something.
    struct ExpectedChange {
        std::string button;
        std::size_t layer;       ///< its layer's number among the children of the stage
        std::size_t appearance;  ///< a hash of all that was shown from that layer up
        int framesLeft;
    };
    enum class Phase {
        Before,  ///< nothing counts yet
        During,  ///< touches count, and deeds are booked
        After,   ///< deeds are booked
    };

    void step() override;
    bool isExcused(const std::string& error) const override;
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
    Random uncountedThumb_;  // so that theirs leave those of the flow as they are
    Vec2 lastTouch_ = SCREEN_CENTRE;
    int framesSinceTouch_ = 0;  // frames
    Phase phase_ = Phase::Before;
    int framesOfPossibleSaves_ = 0;  // frames in which the game may be saved before it is killed
    bool isLoaded_ = false;          // of the program's save; false again when it is restarted
    std::optional<ExpectedChange> expectedChange_;
    int frame_ = 0;
    std::set<std::string> seenTexts_;
};

}  // namespace ravel::interrupter
