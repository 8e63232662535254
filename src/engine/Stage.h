// The root of the display tree, where touches come in. Every phase is hit-tested anew at the
// finger's place and offered to the objects that listen there, topmost first and children before
// their group, until one takes it; but an object that has that finger's focus gets it alone. Small
// controls also get what begins beside them, as far as a thumb is wide; the nearest one has it.
// Thumbs roll, too: a tap ends on what it began on, even if that has moved meanwhile. An object
// with a `Guard` gets no touch before the player can have seen it there. The wheel goes the same
// way. Keys have no place: they are offered to all objects that listen, in the same order, until
// one has handled them.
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

    /// Every phase, after it was delivered, whether or not an object took it.
    Signal<const Touch&> touched;

    /// Gives the rest of that finger's touch to `node`; null gives it back to the hit test.
    /// False if the finger is gone.
    bool setFocus(int id, const Ref<Node>& node);

    using Spent = Taps::Spent;
    /// To be called by the listener that a tap has just reached, if what was tapped goes: the rest
    /// of the tap, and taps that follow on that spot, are still meant for that, and go nowhere for
    /// a while. The buttons beside it can be pressed, and a field hears a player who doesn't
    /// hammer. Where something comes that costs, only a pause ends it. Answers how to take it back.
    Callback spendTaps(Spent how = Spent::ForAWhile);
    /// The same for all taps that are going on, until each pauses: something comes by itself that
    /// must not be pressed by accident.
    void spendAllTaps() { taps_.spendAll(); }
    /// To be called when a layer goes that could be seen through and has kept all touches from what
    /// lies beneath it: to a player who tapped there all the time, that is new.
    void uncover() { taps_.look(true); }
    /// The object that is being given the current touch.
    const Node* touchedNode() const { return delivery_.node; }
    /// Whether the current touch can mean `node`. For objects that get their taps through another
    /// one, such as the ground of the map.
    bool canMean(const Node& node) const {
        return !delivery_.tap.series || Taps::canMean(delivery_.tap, node);
    }

    /// What would keep a finger that comes down there from all beneath: a control, also one that
    /// lies only beside it, or a layer that takes every touch. Null if there is none.
    const Node* takerAt(Vec2 point);

    /// Whether that finger has just pressed something there and taps on: then it gives no orders.
    bool isRepeated() const { return delivery_.tap.isRepeated; }

    /// Once in each frame.
    void look() { taps_.look(lock_.isHeld()); }

    /// While a token is held no touch begins, and those under way are cancelled. The wheel and the
    /// keys do nothing, either.
    [[nodiscard]] Token lockTouches() { return lock_.take(); }

    void wheel(const Wheel& wheel);

    /// Answers whether an object has handled it.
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
        std::weak_ptr<Node> taker;  ///< the object that took its beginning
        Vec2 fromTaker{};           ///< from that object's place to where the finger came down
    };

    /// The control that lies there. Null if there is none, or something covers it.
    const Node* controlAt(Vec2 point);
    /// Whether the finger is on that object, or beside it and nearer to it than to any other
    /// control.
    static bool isNearest(const Hit& hit, const std::vector<Hit>& all);
    /// The touch that is being delivered, and the object that is getting it.
    struct Delivery {
        const Node* node = nullptr;
        Taps::Tap tap;
    };

    /// For a tap: puts it back to where it began on the object that took it, which may have moved.
    static Touch rolledBack(Touch touch, const Finger& finger);
    void deliver(const Touch& touch, const Finger& finger);
    /// If that ends a press of a control, the series remembers it: further taps there pay for
    /// nothing.
    void rememberPress(const Node& node, const Touch& touch, Taps::Series& series);
    void watch(Node& node);
    /// Fingers that are down on it won't press it any more as they are lifted.
    void letGoOf(const Node& node);
    bool isNew(const Node& node) const { return taps_.isNew(node); }

    Log& log_;
    Taps taps_;
    std::map<int, Finger> fingers_;
    Delivery delivery_;
    Hold lock_;
    Hold typing_;
};

}  // namespace ravel
