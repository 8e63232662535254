// The root of the display tree, which receives all input.
//
// Each phase of a touch is offered to the listening objects at the finger's position, topmost first
// and children before their group, until one takes it. If an object has the finger's focus, only
// this object gets it. Small controls also get touches that begin just outside them, if no other
// control is nearer. A tap ends on the object on which it began, even if the object or the thumb
// has moved a little. An object with a `TapGuard` ignores touches that the player can't have meant
// for it.
//
// The mouse wheel is delivered in the same way. Keys are offered to all listening objects, topmost
// first, until one has handled them.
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

    /// Delivers a touch phase of the finger `id`. The stage remembers where each finger came down.
    void touch(Touch::Phase phase, int id, Vec2 point);
    /// Cancels all touches, for example because the window loses the focus or the screen changes.
    void cancelTouches();

    /// Sent for every phase of a touch after its delivery, whether an object has taken it or not.
    Signal<const Touch&> touched;

    /// Delivers the rest of this finger's touch only to `node`, or normally again if `node` is
    /// null. Returns false if the finger was already lifted.
    bool setFocus(int id, const Ref<Node>& node);

    using Spent = Taps::Spent;
    /// Call this from a touch listener if the tapped object vanishes or gets covered. The rest of
    /// this tap and quick taps after it in the same place are then ignored for a while, because the
    /// player still means the old object. Other buttons nearby keep working. So does scrolling
    /// content, such as a battlefield, if there is a third of a second between the taps. Use
    /// `UntilPause` if something that costs money or gems appears instead. Call the returned
    /// function to undo this.
    Callback spendTaps(Spent how = Spent::ForAWhile);
    /// Ignores all current series of taps until the player pauses. Call this when something appears
    /// by itself that must not be pressed by accident.
    void spendAllTaps() { taps_.spendAll(); }
    /// Call this when a layer that has blocked all touches is removed. The objects below the layer
    /// then count as newly visible, since the player may still be tapping.
    void uncover() { taps_.look(true); }
    /// The object that is receiving the current touch.
    const Node* touchedNode() const { return delivery_.node; }
    /// True if `node` may react to the current touch. For objects that get their taps through
    /// another object, such as the map's ground.
    bool canMean(const Node& node) const {
        return !delivery_.tap.series || Taps::canMean(delivery_.tap, node);
    }

    /// The object that would prevent everything below it from getting a touch at `point`: a control
    /// (also if the point is just outside it) or a layer that takes all touches. Null if there is
    /// none.
    const Node* takerAt(Vec2 point);

    /// True if the player has just pressed something in this place and is still tapping. Such taps
    /// give no orders to units.
    bool isRepeated() const { return delivery_.tap.isRepeated; }

    /// Call this once a frame. Updates which guarded objects the player can see.
    void look() { taps_.look(lock_.isHeld()); }

    /// While the token exists, all touches are cancelled, and new touches, the wheel and keys are
    /// ignored.
    [[nodiscard]] Token lockTouches() { return lock_.take(); }

    void wheel(const Wheel& wheel);

    /// Returns true if an object has handled the key, or if touches are locked.
    bool key(const Key& key);

    /// While the token exists, keys are converted to characters, and phones show their keyboard.
    [[nodiscard]] Token askForTyping() { return typing_.take(); }
    bool isTyping() const { return typing_.isHeld(); }

private:
    friend class Node;
    struct Finger {
        Vec2 start;
        Vec2 point;
        Taps::Tap tap;
        std::weak_ptr<Node> focus;
        std::weak_ptr<Node> taker;  ///< the object that took the beginning of the touch
        Vec2 fromTaker{};  ///< from the taker's position to the point where the finger came down
    };

    /// The control at `point`. Null if there is none or something covers it.
    const Node* controlAt(Vec2 point);
    /// True if the finger is on the object of `hit`, or if the finger is beside it and no other
    /// control is nearer.
    static bool isNearest(const Hit& hit, const std::vector<Hit>& all);
    /// The touch that is being delivered, and the object that receives it.
    struct Delivery {
        const Node* node = nullptr;
        Taps::Tap tap;
    };

    /// For taps: if the object that took the touch has moved since, moves the touch with it, so
    /// that the touch still hits the same part of the object.
    static Touch rolledBack(Touch touch, const Finger& finger);
    void deliver(const Touch& touch, const Finger& finger);
    /// If `touch` completes a press of a control, stores this in the series of taps, so that its
    /// further taps can't pay for anything.
    void rememberPress(const Node& node, const Touch& touch, Taps::Series& series);
    void watch(Node& node);
    /// After this call, lifting a finger that is already down on `node` doesn't press it.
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
