// Somebody taps on every button of every window, in several rhythms: each hears him soon, and none
// before he can have seen it.
#include "backstage/tour/WordedWindows.h"
#include "support/TestGame.h"
#include "ui/BtnNew.h"

namespace ravel {
namespace {

using Over = WordedWindows::Over;

struct Rhythm {
    const char* name;
    // Must be more than 2, because a finger is lifted two frames after it came down. At 30 frames
    // a second, 6 frames apart gives five taps a second.
    int apart;             ///< frames from one tap to the next
    bool isEarly = false;  ///< he begins before the button has come
    bool misses = false;   ///< his first tap falls beside it
};
constexpr Rhythm RHYTHMS[]{
    {.name = "five taps a second", .apart = 6},
    {.name = "two taps a second after a near miss", .apart = 15, .misses = true},
    {.name = "three taps a second that begin too early", .apart = 10, .isEarly = true},
    {.name = "slow taps that begin too early", .apart = 21, .isEarly = true},
};
// Frames a window gets to settle before the places of its buttons are read. A rhythm that begins
// early taps for this much longer.
constexpr int COMING_IN = 60;
// Frames for which he goes on tapping. A button that rested for less than this is not blamed for
// being deaf.
constexpr int PATIENCE = Taps::INSISTENCE + Taps::NOTICE + 21;
/// Fingers that are nearer to each other would be taken for one.
constexpr float APART = 120;

/// A button, and the finger that taps on it.
struct Watched {
    // Holding the button keeps it alive after its window has dropped it, so that it can still be
    // asked whether it is on the stage.
    Ref<BtnNew> button;
    Vec2 place{};
    int moved = 0;  ///< the last frame in which it did, or couldn't be seen
    Vec2 aim{};
    std::optional<int> firstTap{}, lastBegan{};
    bool isHeard = false;
};

// Multiplies the alpha of the node with that of each ancestor, and a hidden one makes the product
// 0. Two layers of 0.95 give 0.9025 and pass; 0.95 and 0.9 give 0.855 and fail.
bool isInFullSight(const Node& node) {
    float alpha = 1;
    for (const Node* each = &node; each; each = each->parent())
        alpha *= each->isVisible ? each->alpha : 0;
    return alpha >= 0.9F;
}

// Opens a window again and again, taps on groups of its buttons and judges which of them heard it.
// Both placesIn and tap work inside open, which resets the shared state; step moves the game on
// and keeps watched_ up to date.
class Tapper {
public:
    explicit Tapper(Tour& tour) : tour_(tour) {}

    // For each rhythm the places are measured in one opening, then each group of them is tapped in
    // an opening of its own. Of three buttons in a row at x 0, 100 and 200, the first round takes
    // 0 and 200 and the second takes 100. The loop ends because the first place left always finds
    // an empty group and is taken.
    void tapOnAll(const WordedWindow& window) {
        const WordedWindow::Cases cases = window.cases(tour_.game());
        for (const Rhythm& rhythm : RHYTHMS) {
            std::vector<Vec2> left = placesIn(window, cases.front());
            while (!left.empty()) {
                std::vector<Vec2> together;
                // The predicate also fills the group: whatever joins it leaves the list in the
                // same pass. The group is captured by reference, so copies of the predicate share
                // it.
                std::erase_if(left, [&](Vec2 place) {
                    const bool isFree = std::ranges::all_of(together, [place](Vec2 other) {
                        return dist2(place, other) > APART * APART;
                    });
                    if (isFree) together.push_back(place);
                    return isFree;
                });
                tap(window, cases.front(), rhythm, together);
            }
        }
    }
    // Counts a button once for each rhythm in which it was tapped and reachable, not once for each
    // button.
    int buttons = 0;

private:
    /// Where its buttons are once they have come to rest.
    std::vector<Vec2> placesIn(const WordedWindow& window, const std::string& which) {
        std::vector<Vec2> places;
        open(window, which, [&] {
            for (int frame = 0; frame < COMING_IN; ++frame) step();
            for (const Watched& each : watched_) {
                if (isReachable(each)) places.push_back(each.place);
            }
        });
        return places;
    }

    // The look runs while the window stands. Afterwards the window is let go first, then touches
    // still held are cancelled, and a pause longer than Taps::REST keeps the taps of this opening
    // apart from those of the next.
    void open(const WordedWindow& window, const std::string& which, const Callback& look) {
        Showing showing{tour_, tour_.game(), which};
        watched_.clear();
        now_ = 0;
        name_ = window.name;
        shown_ = window.open(showing);
        look();
        shown_.reset();
        tour_.game().stage.cancelTouches();
        tour_.wait(frames(Taps::REST + 1));
    }

    void tap(const WordedWindow& window, const std::string& which, const Rhythm& rhythm,
             const std::vector<Vec2>& places) {
        open(window, which, [&] {
            if (!rhythm.isEarly) {
                for (int frame = 0; frame < COMING_IN; ++frame) step();
            }
            const int began = now_;
            // An early rhythm gets the frames for coming in on top, since its first taps can fall
            // where no button is yet.
            for (int left = PATIENCE + (rhythm.isEarly ? COMING_IN : 0); left > 0; --left) {
                // With taps 6 frames apart, fingers come down at frames 0, 6 and 12 after the
                // start and are lifted at 2, 8 and 14.
                const int phase = (now_ - began) % rhythm.apart;
                for (std::size_t finger = 0; finger < places.size(); ++finger) {
                    Vec2 point = places[finger];
                    // The whole first period is shifted, so that the finger is lifted beside the
                    // button as well.
                    if (rhythm.misses && now_ - began < rhythm.apart) point = beside(point);
                    const auto id = static_cast<int>(finger);
                    if (phase == 0) tour_.game().stage.touch(Touch::Phase::Began, id, point);
                    // The callback of a button measures from the moment the fingers came down, in
                    // whichever phase the press is reported.
                    if (phase == 0) began_ = now_;
                    if (phase == 2) tour_.game().stage.touch(Touch::Phase::Ended, id, point);
                }
                step();
            }
            for (const Watched& each : watched_) {
                const bool isTapped = std::ranges::any_of(
                    places, [&](Vec2 place) { return dist2(place, each.place) < 9; });
                // A button that none of the fingers aimed at, or that is covered, disabled or gone
                // by now, is not judged.
                if (!isTapped || !isReachable(each)) continue;
                ++buttons;
                // It moved or faded too recently to have had its full time, so silence proves
                // nothing.
                if (now_ - each.moved < PATIENCE) continue;
                EXPECT_TRUE(each.isHeard) << window.name << ": \"" << each.button->name
                                          << "\" is deaf to " << rhythm.name;
            }
        });
    }

    // Gives a point 15 outside the button, on the side towards the middle of the screen, so that
    // the miss doesn't fall off the edge. Without a known button within 3 of the place, the place
    // comes back unchanged.
    Vec2 beside(Vec2 place) const {
        for (const Watched& each : watched_) {
            if (dist2(each.place, place) >= 9) continue;
            const Rect box = each.button->contentBounds();
            return {place.x > GW / 2 ? box.left - 15 : box.right + 15, place.y};
        }
        return place;
    }

    // The order matters: the game moves first, then new buttons are collected, then all are
    // measured. A button found in this frame while still fading in is thereby marked as moved at
    // once.
    void step() {
        tour_.wait(frames(1));
        ++now_;
        // The window may have left the stage by itself.
        if (shown_ && shown_->stage()) collect(shown_);
        for (Watched& each : watched_) {
            if (!each.button->stage()) continue;
            const Vec2 place = each.button->localToContent({});
            // Stores the new place and compares it with the old one in one go. A shift of less
            // than 3 in a frame counts as standing still.
            const bool isStill = dist2(std::exchange(each.place, place), place) < 9;
            if (!isStill || !isInFullSight(*each.button)) each.moved = now_;
        }
    }

    /// Whatever its buttons do, they only tell that they were pressed.
    void collect(const Ref<Node>& node) {
        if (const auto button = std::dynamic_pointer_cast<BtnNew>(node)) {
            const auto isKnown = [&](const Watched& each) { return each.button == button; };
            if (std::ranges::none_of(watched_, isKnown)) {
                // What stands there at the first look may have done so for long.
                watched_.push_back({.button = button,
                                    .place = button->localToContent({}),
                                    .moved = now_ > 1 ? now_ : -Taps::NOTICE});
                // Replaces the button's own action, so that a press can't close the window or
                // change the game. It keeps an index because watched_ may grow and move its
                // elements.
                button->returnFunction = [this, index = watched_.size() - 1] {
                    Watched& pressed = watched_[index];
                    pressed.isHeard = true;
                    // A button that stood there at the first look has moved at -NOTICE, so even a
                    // tap at frame 0 passes.
                    EXPECT_GE(began_ - pressed.moved, Taps::NOTICE - 1)
                        << name_ << ": \"" << pressed.button->name
                        << "\" was pressed before it could be seen";
                };
            }
        }
        if (const auto* group = dynamic_cast<const Group*>(node.get())) {
            for (const Ref<Node>& child : group->children()) collect(child);
        }
    }

    // The first node that the point hits exactly must be the button itself; otherwise something
    // else would take the tap.
    bool isReachable(const Watched& each) const {
        if (!each.button->stage() || each.button->isDisabled()) return false;
        if (!tour_.game().screen.visible().contains(each.place)) return false;
        std::vector<Node::Hit> listening;
        tour_.game().stage.hitTest(each.place, listening);
        const auto top = std::ranges::find(listening, 0.F, &Node::Hit::missedBy);
        return top != listening.end() && top->node == each.button;
    }

    Tour& tour_;
    Ref<Node> shown_;
    std::string name_;
    int now_ = 0;
    int began_ = 0;
    // Only grows while a window is open, because the callbacks remember indices into it.
    std::vector<Watched> watched_;
};

TEST(Rhythms, ReachEveryButtonOfEveryWindow) {
    const TempFolder folder;
    Tour tour(testPlatform(folder.path), {});
    Tapper tapper(tour);
    tour.startAtMap();
    for (const WordedWindow& window : WordedWindows::all(Over::Map)) tapper.tapOnAll(window);
    BattlePlan plan = tour.planWithoutScript("level2");
    plan.deck = {{{"Knight"}, {"Elf"}, {"Healer"}, {"Shaman"}, {"Ninja"}}};
    tour.enterBattle(std::move(plan));
    tour.tap("wave 1");
    for (const WordedWindow& window : WordedWindows::all(Over::Battle)) tapper.tapOnAll(window);
    // Guards against a run that passes because it hardly found a button. One that is reached in
    // all four rhythms counts four times, so 126 such buttons are enough.
    EXPECT_GT(tapper.buttons, 500);
}

}  // namespace
}  // namespace ravel
