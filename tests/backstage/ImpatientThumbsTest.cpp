// Taps on every button of every window, as imprecisely as a thumb and in several rhythms. Free
// buttons must react as soon as they can be hit, the others soon after their window has opened.
// Buttons that cost something or can't be undone must not react before the player can have seen
// them.
#include "backstage/tour/WordedWindows.h"
#include "support/TestGame.h"
#include "ui/BtnNew.h"
#include "ui/Scroller.h"

namespace ravel {
namespace {

using Over = WordedWindows::Over;
using Phase = Touch::Phase;

struct Rhythm {
    const char* name;
    int interval;          ///< frames from one tap to the next
    bool isEarly = false;  ///< the taps begin before the button appears
    bool misses = false;   ///< the first tap misses the button
};
constexpr Rhythm RHYTHMS[]{
    {.name = "five taps a second", .interval = 6},
    {.name = "two taps a second after a near miss", .interval = 15, .misses = true},
    {.name = "three taps a second that begin too early", .interval = 10, .isEarly = true},
    {.name = "slow taps that begin too early", .interval = 21, .isEarly = true},
};
constexpr int OPENING_TIME = 60;
constexpr int PATIENCE = Taps::INSISTENCE + Taps::NOTICE + 21;
/// Frames between the last movement of a button with a price and the first tap that counts.
constexpr int REACTION_TIME = 4;
/// The thumb comes down beside the middle of the button, and rolls within one frame.
constexpr Vec2 ASIDE{-7, 5}, ROLL{7, -6};

/// A button, and when the player could see and hit it.
struct Watched {
    Ref<BtnNew> button;
    std::size_t number;
    Vec2 place{};
    int firstSeen = 0;       ///< the first frame in which the player could recognise it
    int firstReachable = 0;  ///< the first frame in which a finger could hit it
    int lastMoved = 0;       ///< the last frame in which it moved or was still fading in
    bool isInRow = false;    ///< it is in a row that scrolls
    bool hasReacted = false;

    bool isGuarded() const { return button->tapGuard() != TapGuard::None; }
    /// Returns the frame from which a tap must count: soon after the button has come to rest, but
    /// not before the player can have seen it. Buttons that can't be undone or lie in a scrolling
    /// row take longer.
    int timeToPress() const {
        const bool isQuick = button->tapGuard() == TapGuard::HastyPayment && !isInRow;
        const int rest = isQuick ? REACTION_TIME : Taps::NOTICE;
        return std::max(lastMoved + 1 + rest, std::max(firstSeen, 0) + Taps::NOTICE + 1);
    }
};

class Tapper {
public:
    explicit Tapper(Tour& tour) : tour_(tour) {}

    void tapOnAll(const WordedWindow& window) {
        const std::string which = window.cases(tour_.game()).front();
        const std::vector<Watched> all = findButtons(window, which);
        tapAtOnce(window, which, all);
        for (const Rhythm& rhythm : RHYTHMS) {
            std::vector<Vec2> remaining;
            for (const Watched& each : all) remaining.push_back(each.place);
            // Buttons that are far enough from each other are tapped at the same time.
            while (!remaining.empty()) {
                std::vector<Vec2> together;
                std::erase_if(remaining, [&](Vec2 place) {
                    const bool isFree = std::ranges::all_of(together, [place](Vec2 other) {
                        return dist2(place, other) > MIN_DISTANCE * MIN_DISTANCE;
                    });
                    if (isFree) together.push_back(place);
                    return isFree;
                });
                tapOn(window, which, rhythm, together);
            }
        }
    }
    int buttons = 0;

private:
    /// Fingers closer together than this would be taken for one.
    static constexpr float MIN_DISTANCE = 120;

    /// Returns the window's buttons that can be hit once they have come to rest.
    std::vector<Watched> findButtons(const WordedWindow& window, const std::string& which) {
        std::vector<Watched> all;
        open(window, which, [&] {
            for (int frame = 0; frame < OPENING_TIME; ++frame) step();
            std::ranges::copy_if(watched_, std::back_inserter(all),
                                 [this](const Watched& each) { return isReachable(each); });
        });
        return all;
    }

    void tapAtOnce(const WordedWindow& window, const std::string& which,
                   const std::vector<Watched>& all) {
        open(window, which, [&] {
            for (int frame = 0; frame < OPENING_TIME + Taps::NOTICE; ++frame) {
                for (std::size_t finger = 0; finger < all.size(); ++finger) {
                    const Watched& known = all[finger];
                    const int start =
                        known.isGuarded() ? known.timeToPress() : known.firstReachable;
                    if (now_ == start)
                        press(static_cast<int>(finger), sameButton(known).place + ASIDE);
                    if (now_ == start + 3) lift(static_cast<int>(finger));
                }
                step();
            }
            for (const Watched& known : all) {
                ++buttons;
                EXPECT_TRUE(sameButton(known).hasReacted)
                    << window.name << ": \"" << known.button->name << "\" doesn't hear "
                    << (known.isGuarded() ? "soon after it has come" : "at once");
            }
        });
    }

    static bool isSamePlace(Vec2 one, Vec2 other) { return dist2(one, other) < 9; }
    static bool isInRow(const Node& node) {
        const Node* group = node.parent();
        while (group && !dynamic_cast<const Scroller*>(group)) group = group->parent();
        return group != nullptr;
    }

    void tapOn(const WordedWindow& window, const std::string& which, const Rhythm& rhythm,
               const std::vector<Vec2>& places) {
        open(window, which, [&] {
            if (!rhythm.isEarly) {
                for (int frame = 0; frame < OPENING_TIME; ++frame) step();
            }
            const int began = now_;
            for (int remaining = PATIENCE + (rhythm.isEarly ? OPENING_TIME : 0); remaining > 0;
                 --remaining) {
                const int phase = (now_ - began) % rhythm.interval;
                for (std::size_t finger = 0; finger < places.size(); ++finger) {
                    const bool isBeside = rhythm.misses && now_ - began < rhythm.interval;
                    const Vec2 point = isBeside ? beside(places[finger]) : places[finger];
                    if (phase == 0) press(static_cast<int>(finger), point);
                    if (phase == 2) lift(static_cast<int>(finger));
                }
                step();
            }
            for (const Watched& each : watched_) {
                const bool isTapped = std::ranges::any_of(
                    places, [&](Vec2 place) { return isSamePlace(place, each.place); });
                if (!isTapped || !isReachable(each) || now_ - each.lastMoved < PATIENCE) continue;
                EXPECT_TRUE(each.hasReacted) << window.name << ": \"" << each.button->name
                                             << "\" is deaf to " << rhythm.name;
            }
        });
    }

    void open(const WordedWindow& window, const std::string& which, const Callback& look) {
        Showing showing{tour_, tour_.game(), which};
        watched_.clear();
        fingers_.clear();
        now_ = 0;
        name_ = window.name;
        shown_ = window.open(showing);
        look();
        shown_.reset();
        tour_.game().stage.cancelTouches();
        tour_.wait(frames(Taps::REST + 1));
    }

    void press(int finger, Vec2 point) {
        began_ = now_;
        fingers_[finger] = point;
        tour_.game().stage.touch(Phase::Began, finger, point);
    }
    void lift(int finger) {
        const Vec2 point = fingers_[finger] + ROLL;
        tour_.game().stage.touch(Phase::Moved, finger, point);
        tour_.game().stage.touch(Phase::Ended, finger, point);
    }

    /// Returns the same button in the window that is open now. Buttons are always built in the same
    /// order.
    const Watched& sameButton(const Watched& known) const { return watched_.at(known.number); }

    Vec2 beside(Vec2 place) const {
        for (const Watched& each : watched_) {
            if (!isSamePlace(each.place, place)) continue;
            const Rect box = each.button->contentBounds();
            return {place.x > GW / 2 ? box.left - 15 : box.right + 15, place.y};
        }
        return place;
    }

    void step() {
        tour_.wait(frames(1));
        ++now_;
        if (shown_ && shown_->stage()) collect(shown_);
        for (Watched& each : watched_) {
            if (!each.button->stage()) continue;
            const Vec2 place = each.button->localToContent({});
            const bool isStill = isSamePlace(each.place, place);
            each.place = place;
            if (!isStill || each.button->opacity() < 1) each.lastMoved = now_;
            if (each.firstSeen == 0 && isInView(*each.button)) each.firstSeen = now_;
            if (each.firstReachable == 0 && isReachable(each)) each.firstReachable = now_;
        }
    }

    /// Adds the buttons of `node` to `watched_`. A press is only recorded; it doesn't do what it
    /// does in the game.
    void collect(const Ref<Node>& node) {
        if (const auto button = std::dynamic_pointer_cast<BtnNew>(node)) {
            if (std::ranges::find(watched_, button, &Watched::button) == watched_.end()) {
                const std::size_t number = watched_.size();
                // A button that is visible in the first frame may have been there for long.
                watched_.push_back({.button = button,
                                    .number = number,
                                    .place = button->localToContent({}),
                                    .firstSeen = now_ == 1 && isInView(*button) ? -Taps::NOTICE : 0,
                                    .isInRow = isInRow(*button)});
                button->returnFunction = [this, number] {
                    Watched& pressed = watched_[number];
                    pressed.hasReacted = true;
                    if (!pressed.isGuarded()) return;
                    EXPECT_GE(began_ - pressed.firstSeen, Taps::NOTICE)
                        << name_ << ": \"" << pressed.button->name
                        << "\" counted before it could be seen";
                };
            }
        }
        if (const auto* group = dynamic_cast<const Group*>(node.get())) {
            for (const Ref<Node>& child : group->children()) collect(child);
        }
    }

    bool isInView(const Node& button) const {
        return button.opacity() > 0.3F &&
               tour_.game().screen.visible().contains(button.localToContent({}));
    }

    bool isReachable(const Watched& each) const {
        if (!each.button->stage() || each.button->isDisabled()) return false;
        if (!tour_.game().screen.visible().contains(each.place)) return false;
        std::vector<Node::Hit> listening;
        tour_.game().stage.hitTest(each.place, listening);
        const auto top = std::ranges::find_if(listening, [](const Node::Hit& hit) {
            // A scrolling row also hears touches on its buttons, but lets them through.
            return hit.missedBy == 0 && !dynamic_cast<const Scroller*>(hit.node->parent());
        });
        return top != listening.end() && top->node == each.button;
    }

    Tour& tour_;
    Ref<Node> shown_;
    std::string name_;
    int now_ = 0;
    int began_ = 0;
    std::map<int, Vec2> fingers_;
    std::vector<Watched> watched_;
};

TEST(ImpatientThumbs, PressEveryButtonOfEveryWindow) {
    for (const Vec2 window : {Vec2{1024, 768}, Vec2{1600, 720}}) {
        const TempFolder folder;
        Tour tour(testPlatform(folder.path), {});
        Tapper tapper(tour);
        tour.startAtMap();
        tour.game().resize(ScreenGeometry::of(window.x, window.y));
        for (const WordedWindow& each : WordedWindows::all(Over::Map)) tapper.tapOnAll(each);
        BattlePlan plan = tour.planWithoutScript("level2");
        plan.deck = {{{"Knight"}, {"Elf"}, {"Healer"}, {"Shaman"}, {"Ninja"}}};
        tour.enterBattle(std::move(plan));
        tour.tap("wave 1");
        for (const WordedWindow& each : WordedWindows::all(Over::Battle)) tapper.tapOnAll(each);
        EXPECT_GT(tapper.buttons, 180);
    }
}

}  // namespace
}  // namespace ravel
