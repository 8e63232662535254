// The root of the display tree, where touches come in. Every phase is hit-tested anew at the
// finger's place and offered to those who listen there, topmost first and children before their
// group, until one takes it; unless an object has that finger's focus, which then gets it alone.
// Beside small controls there is room for a thumb, which the nearest of them gets. A thumb also
// rolls: a tap ends where it began, on whatever has moved along. What has only just come under a
// finger, and has a `Guard`, it can't press. The wheel goes the same way. Keys have no place: they
// are offered to all, topmost first and children before their group, until one has handled them.
#pragma once

#include <map>

#include "engine/Key.h"
#include "engine/Taps.h"
#include "engine/Token.h"

namespace ravel {

class Stage final : public Group {
public:
    explicit Stage(Clock& frames);
    ~Stage() override;

    /// The stage keeps track of where each finger began.
    void touch(Touch::Phase phase, int id, Vec2 point);
    /// Ends every touch as cancelled: the window has lost the focus, the screen changes.
    void cancelTouches();

    /// Every phase, after it was delivered, whoever took it.
    Signal<const Touch&> touched;

    /// Gives the rest of that finger's touch to `node`; null gives it back to the hit test.
    /// False if the finger is gone.
    bool setFocus(int id, const Ref<Node>& node);

    using Spent = Taps::Spent;
    /// To be called by whoever a tap has just reached, if what was tapped goes: the rest of it, and
    /// taps that follow on that spot, are still meant for that, and go nowhere for a while. The
    /// buttons beside it can be pressed, and a field hears whoever doesn't hammer. Where something
    /// comes that costs, only a pause ends it. Answers how to take it back.
    Callback spendTaps(Spent how = Spent::ForAWhile);
    /// The same for all taps that are going on, until each pauses: something comes by itself that
    /// nobody may press by accident.
    void spendAllTaps() { taps_.spendAll(); }
    /// To be called when something goes that has kept all touches from what lies beneath it, and
    /// could be seen through: for whoever has tapped there all the time, that comes only now.
    void uncover() { taps_.look(true); }
    /// Who has got the touch that is being given out.
    const Node* touchedNode() const { return given_.node; }
    /// Whether its finger can mean `node`, for whom somebody else hears touches: the ground of the
    /// map, say.
    bool canMean(const Node& node) const {
        return !given_.tap.series || Taps::isMeant(given_.tap, node);
    }

    /// Whether that finger has just pressed something there and taps on.
    bool isRepeated() const { return given_.tap.isRepeated; }

    /// Once in each frame.
    void look() { taps_.look(lock_.isHeld()); }

    /// While a token is held no touch begins, and those under way are cancelled. Nor does anybody
    /// hear the wheel or the keys.
    [[nodiscard]] Token lockTouches() { return lock_.take(); }

    void wheel(const Wheel& wheel);

    /// Answers whether anybody has handled it.
    bool key(const Key& key);

    /// While a token is held the machine turns keys into characters, or shows its keyboard.
    [[nodiscard]] Token askForTyping() { return typing_.take(); }
    bool isTyping() const { return typing_.isHeld(); }

private:
    friend class Node;
    struct Finger {
        Vec2 start;
        Vec2 point;
        Taps::Tap tap;
        std::weak_ptr<Node> focus;
        std::weak_ptr<Node> taker;  ///< of its beginning
        Vec2 fromTaker{};           ///< to where it came down
    };

    /// Null if none lies there, or something covers it.
    const Node* controlAt(Vec2 point);
    /// Not if the finger only came near it, and nearer to another control.
    static bool isMeant(const Hit& hit, const std::vector<Hit>& all);
    /// The touch that is being given out, and to whom.
    struct Given {
        const Node* node = nullptr;
        Taps::Tap tap;
    };

    /// A tap as a firm finger would have ended it: on what may have moved along with the thumb.
    static Touch rolledBack(Touch touch, const Finger& finger);
    void deliver(const Touch& touch, const Finger& finger);
    /// If that is the end of one: what follows on that spot pays for nothing.
    void rememberPress(const Node& node, const Touch& touch, Taps::Series& series);
    void watch(Node& node);
    /// Whoever has a finger on it presses it no more.
    void letGoOf(const Node& node);
    bool isNew(const Node& node) const { return taps_.isNew(node); }

    Log& log_;
    Taps taps_;
    std::map<int, Finger> fingers_;
    Given given_;
    Hold lock_;
    Hold typing_;
};

}  // namespace ravel
