// The display tree. A group owns its children. Other code may hold a Ref, which stays valid after
// the object was removed. Position, size and appearance are plain fields; children inherit the
// effects of their parents.
#pragma once

#include <string>

#include "engine/Color.h"
#include "engine/Signal.h"
#include "engine/Touch.h"

namespace ravel {

class DrawList;
class Group;
class Stage;
struct Key;
struct Paint;
struct Wheel;

/// Protects the player from pressing an object by accident: tells which touches the object ignores.
enum class TapGuard {
    /// The object also gets touches while its window is still opening.
    None,
    /// The object ignores touches that begin before it has been visible in this place for a third
    /// of a second. For actions that can't be undone.
    Unseen,
    /// For everything that costs gems, energy, money or an ad. When a touch begins, the object must
    /// have been visible in this place for a third of a second. After a press in this place, the
    /// object ignores all taps until the player has stopped tapping for a moment. If the player was
    /// already tapping here when the object appeared, it ignores taps for a second and a half.
    HastyPayment,
};

class Node : public std::enable_shared_from_this<Node> {
public:
    /// Returns true to take this phase of the touch. If it returns false, the object below gets the
    /// phase.
    using TouchListener = std::function<bool(const Touch&)>;

    Node();
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;
    virtual ~Node();

    float x = 0, y = 0;
    float xScale = 1, yScale = 1;  ///< negative values mirror the object
    float rotation = 0;
    /// The point of the object that is placed at x, y; also the centre of rotation and scaling.
    Vec2 pivot;
    float alpha = 1;  ///< at 0 the object is neither drawn nor touched
    bool isVisible = true;

    Color tint;
    float saturation = 1;  ///< 0 is grey
    float brightness = 0;  ///< added to the colours, from -1 to 1
    float exposure = 0;    ///< each step of 1 doubles the light
    float sepia = 0;       ///< 1 is brown, like an old photograph
    float additive = 0;    ///< at 1 the object adds light instead of covering what is behind it

    /// `Group::find` searches for this name, in the game, the tour and the tests.
    std::string name;
    /// Text for error messages: `"buy" at (512, 300)`. An object without a name uses that of the
    /// nearest group that has one.
    std::string describe() const;

    Vec2 position() const { return {x, y}; }
    void setPosition(Vec2 place) { x = place.x, y = place.y; }
    void setScale(float scale) { xScale = yScale = scale; }
    /// Sets the pivot relative to the object's current size: {0, 0} is the upper left corner.
    void setAnchor(Vec2 share);

    // ---- in the tree

    Group* parent() const { return parent_; }
    /// Null while the object isn't on a stage.
    Stage* stage() const { return stage_; }
    bool isRemoved() const { return presence_.isOver(); }
    /// Removes the object with all its children and listeners. A removed object can't be inserted
    /// again. A second call does nothing.
    void removeSelf();
    /// Calls back once, when this object or one of its groups is removed.
    void onRemoved(Callback callback);

    void toFront();
    void toBack();
    /// Moves the object into the group of `other`, directly behind it. Its fields don't change.
    void putBehind(const Node& other);
    /// Makes the object the top child of `group`, without changing how it looks on the screen.
    void moveTo(Group& group);

    void stopTweens() { ++tweenGeneration_; }
    unsigned tweenGeneration() const { return tweenGeneration_; }

    // ---- measuring; "content" coordinates are those of the screen

    Affine transform() const {
        const Affine own = Affine::of(position(), rotation, {xScale, yScale});
        return pivot == Vec2{} ? own : own * Affine{1, 0, 0, 1, -pivot.x, -pivot.y};
    }
    Affine contentTransform() const;
    Vec2 localToContent(Vec2 point) const { return contentTransform() * point; }
    Vec2 contentToLocal(Vec2 point) const { return contentTransform().inverse() * point; }
    /// Converts a point of this object to the coordinates of `other`.
    Vec2 pointIn(const Node& other, Vec2 point = {}) const {
        return other.contentToLocal(localToContent(point));
    }

    /// The bounding box of the object: `localBounds` in its own units, `bounds` in those of its
    /// parent, and `contentBounds` on the screen. Valid even before the object is drawn.
    virtual Rect localBounds() const = 0;
    Rect bounds() const { return transform() * localBounds(); }
    Rect contentBounds() const { return contentTransform() * localBounds(); }

    /// The alpha of the object multiplied by that of all its groups; 0 if one of them is hidden or
    /// the object isn't on a stage.
    float opacity() const;

    // ---- touch; Stage explains which objects get a touch

    /// True for buttons and other objects that the player presses. A control also gets touches that
    /// begin just outside it, within `THUMB`, if no other control is nearer.
    bool isControl = false;
    /// Maximum distance between the beginning and the end of a press.
    float slip = TAP_DISTANCE;
    /// True if this phase ends a touch less than `slip` from where it began.
    bool isPress(const Touch& touch) const {
        return touch.isEnded() && dist2(touch.point, touch.start) < slip * slip;
    }

    Handle onTouch(TouchListener listener);
    /// Makes the object a control that takes all touches, and calls back when a tap has begun and
    /// ended on it.
    Handle onTap(Callback callback);
    /// Like `onTap`, but the finger may move any distance on the object. For controls on a field or
    /// in a ring, and for rows as wide as their window.
    Handle onRelease(Callback callback);
    /// Takes all touches and the mouse wheel, and ignores them.
    Handle swallowTouches();
    /// Calls back when the mouse wheel is turned over the object. An object in front of it that
    /// swallows touches also blocks the wheel, unless it is a child of this object. Buttons don't
    /// block the wheel.
    Handle onWheel(std::function<void(const Wheel&)> listener);
    bool isTouchable() const;

    /// Sets the guard of this object. Call this again if the object's meaning changes, for example
    /// its price: the object then counts as newly visible.
    void setTapGuard(TapGuard guard);
    TapGuard tapGuard() const { return guard_; }
    /// True if the guard would ignore any touch that begins now.
    bool isNew() const;

    // ---- keys; the topmost listening object gets them first

    /// The listener returns true if it has handled the key. Objects below then don't get it.
    Handle onKey(std::function<bool(const Key&)> listener);
    /// Handles the back key, and calls back when it is released.
    Handle onBack(Callback callback);

    // ---- for subclasses

    /// Draws the object. `outer` contains the transformation and effects of its parents.
    void render(DrawList& list, const Paint& outer) const;
    /// An object with listeners at or near a given point.
    struct Hit {
        Ref<Node> node;
        float missedBy = 0;  ///< distance from the point to the control; 0 if the point is on it
    };
    /// Returns true if `point`, in the object's own units, is on the object. Adds the objects with
    /// listeners to `listening`, topmost first.
    virtual bool hitTest(Vec2 point, std::vector<Hit>& listening);
    /// Returns true if this object or one of its children has handled the key.
    virtual bool handleKey(const Key& key);

protected:
    virtual void draw(DrawList& list, const Paint& paint) const = 0;
    /// True if the corners of the bounding box don't belong to the object. A group is round if one
    /// of its children is.
    virtual bool isRound() const { return false; }
    /// Called when the object is inserted into a group, when the group's stage or clock changes,
    /// and when the object is removed (then both are null).
    virtual void onPlaced(Stage* stage, Clock* clock);
    virtual void onRemove() {}
    /// For figures: puts `child`, which isn't in any group, on this stage and clock.
    static void putOnStage(Node& child, Stage* stage, Clock* clock) {
        child.onPlaced(stage, clock);
    }

private:
    friend class Group;
    friend class Scope;
    friend class Stage;
    friend class Taps;
    struct Listeners;

    /// Active until the object is removed. A scope that owns the object holds this activity, and
    /// removes the object by cancelling it. It is a member, so that owning an object allocates no
    /// memory.
    class Presence final : public Activity {
    public:
        explicit Presence(Node& node) : node_(node) {}

    private:
        void onOver() override { node_.leave(); }
        Node& node_;
    };

    Listeners& listeners();
    bool offer(const Touch& touch);
    bool offer(const Wheel& wheel);
    bool isTakingAll() const;
    /// Distance from this control to a point of the screen. Empty if the object is no control, or
    /// too far away to get a touch at this point.
    std::optional<float> missedBy(Vec2 onScreen) const;
    void leave();

    Group* parent_ = nullptr;
    Stage* stage_ = nullptr;
    std::unique_ptr<Listeners> listeners_;
    unsigned tweenGeneration_ = 0;
    TapGuard guard_ = TapGuard::None;
    /// The last frame in which a guarded object was in another place, or not visible.
    int lastUnseenFrame_ = 0;
    Presence presence_{*this};
};

/// A display object with children. They are drawn from first to last, so the last one is on top.
class Group : public Node {
public:
    ~Group() override;

    /// Creates an object and adds it on top of the other children, for example
    /// `group.add<Image>(picture)`.
    template <class N, class... Args>
    Ref<N> add(Args&&... arguments) {
        auto node = std::make_shared<N>(std::forward<Args>(arguments)...);
        insert(node);
        return node;
    }
    /// Like `add`, but also sets the position of the object.
    template <class N, class... Args>
    Ref<N> addAt(Vec2 place, Args&&... arguments) {
        Ref<N> node = add<N>(std::forward<Args>(arguments)...);
        node->setPosition(place);
        return node;
    }

    /// Moves the object from its current group, if it has one, into this group. Its fields don't
    /// change. Index 0 is the back; without an index, the object is added on top.
    void insert(Ref<Node> node, std::optional<std::size_t> index = std::nullopt);
    void removeChildren();
    const std::vector<Ref<Node>>& children() const { return children_; }
    /// Returns the topmost visible object with this name, at any depth; null if there is none.
    Ref<Node> find(std::string_view wanted) const;

    /// Sorts the children by y, so that objects lower on the screen are in front. Children with
    /// equal y keep their order.
    void sortByY();

    /// From now on, the animations in this group run on `clock` instead of the parent's clock.
    void setClock(Clock& clock);

    /// True if the player can scroll, pan or zoom the content. Parts of it may then be outside the
    /// screen.
    bool isScrolling = false;

    Rect localBounds() const override;
    bool hitTest(Vec2 point, std::vector<Hit>& listening) override;
    bool handleKey(const Key& key) override;

protected:
    void draw(DrawList& list, const Paint& paint) const override;
    bool isRound() const override;
    void onPlaced(Stage* stage, Clock* clock) override;
    void onRemove() override { removeChildren(); }

private:
    friend class Node;
    void release(Node& child);

    std::vector<Ref<Node>> children_;
    Clock* ownClock_ = nullptr;
    Clock* clock_ = nullptr;
};

/// A group that shows only the part of its content inside `window`, and gets touches only there. It
/// may be scaled and mirrored, but not rotated.
class Container : public Group {
public:
    explicit Container(Vec2 size) : window(Rect::around({}, size)) {}

    Rect window;

    Rect localBounds() const override { return window; }
    bool hitTest(Vec2 point, std::vector<Hit>& listening) override;

protected:
    void draw(DrawList& list, const Paint& paint) const override;
};

/// An invisible object that can be touched.
class TouchArea : public Node {
public:
    explicit TouchArea(Rect area) : area_(area) {}
    explicit TouchArea(float radius)
        : area_(Rect::around({}, {2 * radius, 2 * radius})), isRound_(true) {}
    /// Covers the whole screen, whatever its size and zoom. For layers that get every touch.
    TouchArea() = default;

    Rect localBounds() const override { return area_; }
    bool hitTest(Vec2 point, std::vector<Hit>& listening) override;

protected:
    void draw(DrawList&, const Paint&) const override {}
    bool isRound() const override { return isRound_; }

private:
    Rect area_;
    bool isRound_ = false;
};

}  // namespace ravel
