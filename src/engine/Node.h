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

/// Protects the player from pressing something by accident. Tells which touches an object ignores.
enum class Guard {
    /// Ignores none, even while the window is still opening.
    None,
    /// Ignores touches that begin before the object has been visible there for a third of a second.
    /// For actions that can't be undone.
    Seen,
    /// Like `Seen`. In addition, after a press in the same place all further taps are ignored until
    /// the player pauses; and if the player was already tapping there when the object appeared,
    /// taps are ignored for another second and a half. For everything that costs gems, energy,
    /// money or an ad.
    Price,
};

class Node : public std::enable_shared_from_this<Node> {
public:
    /// Returns true to take this phase of the touch. Otherwise the object below gets it.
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
    /// Removes the object with all its children and listeners. It can't be inserted again. A second
    /// call does nothing.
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

    /// The bounding box in the object's own units, in those of its parent, and on the screen. Valid
    /// even before the object is drawn.
    virtual Rect localBounds() const = 0;
    Rect bounds() const { return transform() * localBounds(); }
    Rect contentBounds() const { return contentTransform() * localBounds(); }

    /// The alpha of the object multiplied by that of all its groups; 0 if one of them is hidden or
    /// the object isn't on a stage.
    float opacity() const;

    // ---- touch; Stage explains which objects get a touch

    /// True for buttons and the like. A control also gets touches that begin just outside it,
    /// within `THUMB`, if no other control is nearer.
    bool isControl = false;
    /// How far a finger may move between the beginning and the end of a press.
    float slip = TAP_DISTANCE;
    /// True if this phase ends a touch that has moved no further than `slip`.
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
    /// swallows touches also blocks the wheel, unless it is a child of this object. Buttons don't.
    Handle onWheel(std::function<void(const Wheel&)> listener);
    bool isTouchable() const;

    /// Call this again if the object's meaning changes, for example its price. The object then
    /// counts as newly visible.
    void guard(Guard guard);
    Guard guarding() const { return guard_; }
    /// True if the guard would ignore a touch that begins now.
    bool isNew() const;

    // ---- keys; the topmost listening object gets them first

    /// The listener returns true if it has handled the key. Objects below then don't get it.
    Handle onKey(std::function<bool(const Key&)> listener);
    /// Handles the back key, and calls back when it is released.
    Handle onBack(Callback callback);

    // ---- for subclasses

    /// Draws the object with the inherited `outer` effects.
    void render(DrawList& list, const Paint& outer) const;
    /// An object with touch listeners at or near a given point.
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
    /// Called when the object comes onto a stage, moves to a group with another clock, or leaves
    /// the stage (then both are null).
    virtual void onPlaced(Stage* stage, Clock* clock);
    virtual void onRemove() {}
    /// For figures: lets `child` use this stage and clock although it isn't in a group.
    static void putOnStage(Node& child, Stage* stage, Clock* clock) {
        child.onPlaced(stage, clock);
    }

private:
    friend class Group;
    friend class Scope;
    friend class Stage;
    friend class Taps;
    struct Listeners;

    /// Active until the object is removed. A scope that owns the object holds this, and removes the
    /// object by cancelling it. It is a member, so that owning allocates nothing.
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
    Handle stopWheelWhile(Handle listener);
    bool isTakingAll() const;
    /// How far the point lies beside it. Nothing, if it is no control or too far away.
    std::optional<float> missedBy(Vec2 onScreen) const;
    void leave();

    Group* parent_ = nullptr;
    Stage* stage_ = nullptr;
    std::unique_ptr<Listeners> listeners_;
    unsigned tweenGeneration_ = 0;
    Guard guard_ = Guard::None;
    int lastUnseenFrame_ =
        0;  ///< the last frame in which a guarded object was elsewhere, or out of view
    Presence presence_{*this};
};

/// Children are drawn first to last, so the last one is on top.
class Group : public Node {
public:
    ~Group() override;

    /// Makes an object and puts it on top: `group.add<Image>(picture)`.
    template <class N, class... Args>
    Ref<N> add(Args&&... arguments) {
        auto node = std::make_shared<N>(std::forward<Args>(arguments)...);
        insert(node);
        return node;
    }
    /// The same at a place.
    template <class N, class... Args>
    Ref<N> addAt(Vec2 place, Args&&... arguments) {
        Ref<N> node = add<N>(std::forward<Args>(arguments)...);
        node->setPosition(place);
        return node;
    }

    /// Takes the object from where it was; its fields stay as they are. Index 0 is the back.
    void insert(Ref<Node> node, std::optional<std::size_t> index = std::nullopt);
    void removeChildren();
    const std::vector<Ref<Node>>& children() const { return children_; }
    /// The topmost visible object of that name, however deep.
    Ref<Node> find(std::string_view wanted) const;

    /// Lower objects in front; equal ones keep their order.
    void sortByY();

    /// From now on the sprites and figures in it move on this clock, not on that of its parent.
    void setClock(Clock& clock);

    /// Its content scrolls, pans or zooms, and so may lie outside the screen.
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

/// A group that shows only what lies inside its window, and is touched only there. It may be
/// scaled and mirrored, but not turned.
class Container : public Group {
public:
    explicit Container(Vec2 size) : window(Rect::around({}, size)) {}

    Rect window;

    Rect localBounds() const override { return window; }
    bool hitTest(Vec2 point, std::vector<Hit>& listening) override;

protected:
    void draw(DrawList& list, const Paint& paint) const override;
};

/// Can be touched but not seen.
class TouchArea : public Node {
public:
    explicit TouchArea(Rect area) : area_(area) {}
    explicit TouchArea(float radius)
        : area_(Rect::around({}, {2 * radius, 2 * radius})), isRound_(true) {}
    /// The whole screen, whatever its size and the zoom: a layer that hears every touch.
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
