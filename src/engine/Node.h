// The display tree. A group owns its children; other code may hold a Ref, which stays valid after
// the object was removed. Place, size and look are plain fields, inherited from the parent.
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

/// Which touches an object refuses, because the player can't have meant it.
enum class Guard {
    /// None: it hears at once, even while its window comes.
    None,
    /// Those that began before it had been in view there for a third of a second. For what can't be
    /// taken back.
    Seen,
    /// Those, and all further taps of a player who has just pressed something there, until he
    /// pauses. If he was tapping there already before it came, he has to go on for a second and a
    /// half. For whatever costs gems, energy, money or a film.
    Price,
};

class Node : public std::enable_shared_from_this<Node> {
public:
    /// Answers true to take the phase; false lets it fall through to what lies beneath.
    using TouchListener = std::function<bool(const Touch&)>;

    Node();
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;
    virtual ~Node();

    float x = 0, y = 0;
    float xScale = 1, yScale = 1;  ///< negative mirrors
    float rotation = 0;
    Vec2 pivot;       ///< the point of it that stands at x, y, and about which it turns and grows
    float alpha = 1;  ///< at 0 it is neither drawn nor touched
    bool isVisible = true;

    Color tint;
    float saturation = 1;  ///< 0 is grey
    float brightness = 0;  ///< added to the colours, from -1 to 1
    float exposure = 0;    ///< each step doubles the light
    float sepia = 0;       ///< 1 is brown like an old photograph
    float additive = 0;    ///< 1 adds its light to what is behind instead of covering it

    /// `Group::find` looks for this name, in the game as in the tour and the tests.
    std::string name;
    /// For errors: `"buy" at (512, 300)`. Without a name, the nearest group that has one is told.
    std::string describe() const;

    Vec2 position() const { return {x, y}; }
    void setPosition(Vec2 place) { x = place.x, y = place.y; }
    void setScale(float scale) { xScale = yScale = scale; }
    /// Sets the pivot by shares of the size it has now: {0, 0} is its upper left corner.
    void setAnchor(Vec2 share);

    // ---- in the tree

    Group* parent() const { return parent_; }
    /// The stage that it is on, if it is on one.
    Stage* stage() const { return stage_; }
    bool isRemoved() const { return presence_.isOver(); }
    /// For good, with all that is in it, and with their listeners. Harmless a second time.
    void removeSelf();
    /// Called once, when it or a group around it is removed.
    void onRemoved(Callback callback);

    void toFront();
    void toBack();
    /// Goes into the group of `other`, right behind it; its fields stay as they are.
    void putBehind(const Node& other);
    /// Becomes the top child of `group` and stays as it is on the screen.
    void moveTo(Group& group);

    void stopTweens() { ++tweenGeneration_; }
    unsigned tweenGeneration() const { return tweenGeneration_; }

    // ---- measuring; "content" is the screen

    Affine transform() const {
        const Affine own = Affine::of(position(), rotation, {xScale, yScale});
        return pivot == Vec2{} ? own : own * Affine{1, 0, 0, 1, -pivot.x, -pivot.y};
    }
    Affine contentTransform() const;
    Vec2 localToContent(Vec2 point) const { return contentTransform() * point; }
    Vec2 contentToLocal(Vec2 point) const { return contentTransform().inverse() * point; }
    /// A point of this object as `other` sees it.
    Vec2 pointIn(const Node& other, Vec2 point = {}) const {
        return other.contentToLocal(localToContent(point));
    }

    /// In its own units, in those of its parent, on the screen. Valid before the first drawing.
    virtual Rect localBounds() const = 0;
    Rect bounds() const { return transform() * localBounds(); }
    Rect contentBounds() const { return contentTransform() * localBounds(); }

    /// How much of it shows, with all groups around it; 0 where one is hidden or on no stage.
    float opacity() const;

    // ---- touch; Stage tells which objects are offered one

    /// A control also gets touches that begin beside it, within `THUMB`, if no other control is
    /// nearer.
    bool isControl = false;
    /// How far a finger may slide from where it came down, and still press it.
    float slip = TAP_DISTANCE;
    /// Whether this phase ends a touch that has slid no further than that.
    bool isPress(const Touch& touch) const {
        return touch.isEnded() && dist2(touch.point, touch.start) < slip * slip;
    }

    Handle onTouch(TouchListener listener);
    /// Makes it a control that takes every phase, and calls back when a tap that began on it ends
    /// on it.
    Handle onTap(Callback callback);
    /// The same however far the finger has slid on it: for controls on a field or in a ring, or for
    /// a row as wide as its window.
    Handle onRelease(Callback callback);
    /// Takes every phase and does nothing with it, and stops the mouse wheel.
    Handle swallowTouches();
    /// Takes the mouse wheel, unless something covers it that swallows touches and is no part of
    /// it. Buttons let the wheel through to what they lie on.
    Handle onWheel(std::function<void(const Wheel&)> listener);
    bool isTouchable() const;

    /// To be called again when the object comes to mean something else, such as another price: it
    /// then counts as new.
    void guard(Guard guard);
    Guard guarding() const { return guard_; }
    /// Whether its guard would refuse a touch that begins now.
    bool isNew() const;

    // ---- keys; the topmost object that listens gets them first

    /// Answers true for a key that it has handled; what lies beneath then doesn't hear it.
    Handle onKey(std::function<bool(const Key&)> listener);
    /// Handles the back key, and calls back when it is released.
    Handle onBack(Callback callback);

    // ---- for kinds of objects

    /// Draws it under the paint of its parent.
    void render(DrawList& list, const Paint& outer) const;
    /// An object that listens to touches, and lies at or near the point that was asked for.
    struct Hit {
        Ref<Node> node;
        float missedBy = 0;  ///< how far the point lies beside a control; 0: on it
    };
    /// Whether the point, in its own units, is on it; adds the objects that listen, topmost first.
    virtual bool hitTest(Vec2 point, std::vector<Hit>& listening);
    /// Whether it, or something in it, has handled the key.
    virtual bool hear(const Key& key);

protected:
    virtual void draw(DrawList& list, const Paint& paint) const = 0;
    /// Whether the corners of its box don't count as a part of it. A group with a round touch area
    /// is round, too.
    virtual bool isRound() const { return false; }
    /// It has come onto a stage, moved to a group with another clock, or left (both are null).
    virtual void onPlaced(Stage* stage, Clock* clock);
    virtual void onRemove() {}
    /// Makes `child` count as a part of this object though it is in no group; for figures.
    static void place(Node& child, Stage* stage, Clock* clock) { child.onPlaced(stage, clock); }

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
    int unseen_ = 0;  ///< the last frame in which a guarded object was elsewhere, or out of view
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
    bool hear(const Key& key) override;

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
