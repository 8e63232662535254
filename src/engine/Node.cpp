/*
 * Keeps a tree of display objects and passes placement, drawing and input through it. Inserting an
 * object sets its parent and then hands it the stage and clock, which groups pass on to their
 * children. Removal cancels the presence, which runs `leave` to detach the object, empty it and
 * free its listeners. Drawing goes from back to front, each object combining its effects with the
 * paint it receives; hit tests and keys go from front to back. A hit test only collects
 * candidates, while `offer` calls the listeners.
 */
#include "engine/Node.h"

#include <limits>
#include <utility>

#include "engine/DrawList.h"
#include "engine/Key.h"
#include "engine/Stage.h"

namespace ravel {

struct Node::Listeners {
    Signal<const Touch&, bool&> touched;
    Signal<const Wheel&> wheeled;
    Signal<const Key&, bool&> keyed;
    Handle takingAll;
};

Node::Node() = default;
Node::~Node() = default;

Node::Listeners& Node::listeners() {
    if (!listeners_) listeners_ = std::make_unique<Listeners>();
    return *listeners_;
}

void Node::removeSelf() {
    // Detaching may drop the last Ref while `leave` is still running, so this one keeps the object
    // alive until the end. `lock` gives null instead of throwing if no Ref owns the object.
    const Ref<Node> self = weak_from_this().lock();
    presence_.cancel();
}

// For a group, `onRemove` removes the children while the stage is still set, so each child leaves
// by itself and `onPlaced` finds no children left.
void Node::leave() {
    if (parent_) parent_->release(*this);
    onRemove();
    onPlaced(nullptr, nullptr);
    listeners_.reset();  // also frees listeners that have captured the object to which they belong
}

void Node::onRemoved(Callback callback) {
    if (!isRemoved()) presence_.ifCancelled(std::move(callback));
}

void Node::toFront() {
    if (parent_) parent_->insert(shared_from_this());
}

void Node::toBack() {
    if (parent_) parent_->insert(shared_from_this(), 0);
}

void Node::putBehind(const Node& other) {
    if (!other.parent_ || &other == this || isRemoved()) return;
    const Ref<Node> self = shared_from_this();
    // Released before the search, because `insert` would otherwise shift the place. To put A
    // behind C in A, B, C, the release leaves B, C, so the place is 1 and the result B, A, C.
    // Searching first would give 2 and put A in front of C.
    if (parent_) parent_->release(*this);
    const auto& siblings = other.parent_->children_;
    const auto place = std::ranges::find(siblings, &other, &Ref<Node>::get);
    other.parent_->insert(self, place - siblings.begin());
}

void Node::setAnchor(Vec2 share) {
    const Rect box = localBounds();
    pivot = {box.left + box.width() * share.x, box.top + box.height() * share.y};
}

void Node::moveTo(Group& group) {
    const Affine seen = group.contentTransform().inverse() * contentTransform();
    // If the object is mirrored, this is stored as a negative x scale, as everywhere in the game.
    const float mirror = seen.determinant() < 0 ? -1 : 1;
    setPosition(seen * pivot);
    xScale = Vec2{seen.a, seen.b}.length() * mirror;
    yScale = Vec2{seen.c, seen.d}.length();
    // The direction of the x axis is turned back if mirrored. With a = -2, d = 2 and b = c = 0,
    // the x scale becomes -2 and the rotation 0 instead of half a turn.
    rotation = angleOf(Vec2{seen.a, seen.b} * mirror);
    group.insert(shared_from_this());
}

Affine Node::contentTransform() const {
    return parent_ ? parent_->contentTransform() * transform() : transform();
}

std::string Node::describe() const {
    const Node* named = this;
    while (named->name.empty() && named->parent_) named = named->parent_;
    const Vec2 middle = contentBounds().centre();
    return (named == this ? "\"" : "something in \"") + named->name + "\" at (" +
           std::to_string(std::lround(middle.x)) + ", " + std::to_string(std::lround(middle.y)) +
           ")";
}

float Node::opacity() const {
    float share = stage_ ? 1 : 0;
    for (const Node* node = this; node; node = node->parent_)
        share *= node->isVisible ? std::clamp(node->alpha, 0.F, 1.F) : 0;
    return share;
}

Handle Node::onTouch(TouchListener listener) {
    if (isRemoved()) return {};
    return listeners().touched.connect(
        [listener = std::move(listener)](const Touch& touch, bool& isTaken) {
            if (listener(touch)) isTaken = true;
        });
}

Handle Node::onTap(Callback callback) {
    isControl = true;
    return onTouch([this, callback = std::move(callback)](const Touch& touch) {
        if (isPress(touch) && touch.taker == this) callback();
        return true;
    });
}

Handle Node::onRelease(Callback callback) {
    // `isPress` squares this, which overflows to infinity, so any finite distance passes.
    slip = std::numeric_limits<float>::max();
    return onTap(std::move(callback));
}

Handle Node::swallowTouches() {
    Handle listener = onTouch([](const Touch&) { return true; });
    if (listeners_) listeners_->takingAll = listener;
    return listener;
}

Handle Node::onWheel(std::function<void(const Wheel&)> listener) {
    return isRemoved() ? Handle() : listeners().wheeled.connect(std::move(listener));
}

bool Node::isTouchable() const {
    return listeners_ && !(listeners_->touched.isEmpty() && listeners_->wheeled.isEmpty());
}

void Node::setTapGuard(TapGuard guard) {
    guard_ = guard;
    // Also done if the guard is unchanged, so that a repeated call makes the object count as new.
    // Without a stage, `onPlaced` does this later.
    if (stage_ && guard != TapGuard::None) stage_->watch(*this);
}

bool Node::isNew() const { return !stage_ || stage_->isNew(*this); }

bool Node::isTakingAll() const { return listeners_ && listeners_->takingAll.isActive(); }

Handle Node::onKey(std::function<bool(const Key&)> listener) {
    if (isRemoved()) return {};
    return listeners().keyed.connect(
        [listener = std::move(listener)](const Key& key, bool& isHandled) {
            if (!isHandled) isHandled = listener(key);
        });
}

Handle Node::onBack(Callback callback) {
    return onKey([callback = std::move(callback)](const Key& key) {
        if (key.name != Key::Name::Back) return false;
        if (!key.isDown) callback();
        return true;
    });
}

bool Node::handleKey(const Key& key) {
    bool isHandled = false;
    if (listeners_) listeners_->keyed.emit(key, isHandled);
    return isHandled;
}

std::optional<float> Node::missedBy(Vec2 onScreen) const {
    if (!isControl || !isTouchable()) return std::nullopt;
    const Rect box = contentBounds();
    Vec2 size{THUMB, THUMB};
    // A control half as wide as THUMB gains a quarter of THUMB on each side, and one wider than
    // THUMB gains nothing. A round one keeps the plain square, because the corners of a larger box
    // aren't part of it.
    if (!isRound()) size = {std::max(THUMB, box.width()), std::max(THUMB, box.height())};
    if (box.isEmpty() || !Rect::around(box.centre(), size).contains(onScreen)) return std::nullopt;
    return box.distanceTo(onScreen);
}

bool Node::offer(const Touch& touch) {
    bool isTaken = false;
    if (listeners_) listeners_->touched.emit(touch, isTaken);
    return isTaken;
}

bool Node::offer(const Wheel& wheel) {
    const auto hearsWheel = [](const Node& node) {
        return node.listeners_ && !node.listeners_->wheeled.isEmpty();
    };
    if (!hearsWheel(*this) && !isTakingAll()) return false;
    // A swallowing object passes the wheel to the nearest group around it that listens. If there
    // is none, the wheel is still blocked.
    Node* hearer = this;
    while (hearer && !hearsWheel(*hearer)) hearer = hearer->parent_;
    if (hearer) hearer->listeners_->wheeled.emit(wheel);
    return true;
}

bool Node::hitTest(Vec2 point, std::vector<Hit>& listening) {
    if (!localBounds().contains(point)) return false;
    // An object without listeners still counts as hit, which lets a touch reach the group around
    // it.
    if (isTouchable()) listening.push_back({shared_from_this()});
    return true;
}

void Node::render(DrawList& list, const Paint& outer) const {
    if (!isVisible || alpha <= 0) return;
    Paint paint = outer;
    paint.transform = outer.transform * transform();
    paint.color = outer.color * tint;
    paint.color.a *= std::min(alpha, 1.F);
    paint.saturation *= saturation;
    paint.brightness += brightness;
    paint.exposure += exposure;
    paint.additive = std::max(outer.additive, additive);
    if (sepia > 0) paint.addSepia(std::min(sepia, 1.F));
    draw(list, paint);
}

void Node::onPlaced(Stage* stage, Clock*) {
    const bool hasNewStage = stage && stage_ != stage;
    stage_ = stage;
    if (hasNewStage && guard_ != TapGuard::None) stage->watch(*this);
}

// Runs while `children_` still exists, because each child calls `release` on this group. A child
// held by a Ref elsewhere would otherwise keep a pointer to a dead parent.
Group::~Group() { removeChildren(); }

void Group::insert(Ref<Node> node, std::optional<std::size_t> index) {
    if (node->isRemoved()) return;
    // Nothing may join a removed group, so the object is removed too.
    if (isRemoved()) return node->removeSelf();
    if (node->parent_) node->parent_->release(*node);
    Node& child = *node;
    const std::size_t place = std::min(index.value_or(children_.size()), children_.size());
    children_.insert(children_.begin() + static_cast<std::ptrdiff_t>(place), std::move(node));
    child.parent_ = this;
    child.onPlaced(stage(), clock_);
}

void Group::release(Node& child) {
    child.parent_ = nullptr;
    // Searched from the back, where `removeChildren` takes its objects. The child must be in the
    // list.
    const auto found = std::find_if(children_.rbegin(), children_.rend(),
                                    [&](const Ref<Node>& node) { return node.get() == &child; });
    children_.erase(std::next(found).base());
}

void Group::removeChildren() {
    while (!children_.empty()) children_.back()->removeSelf();
}

Ref<Node> Group::find(std::string_view wanted) const {
    for (auto child = children_.rbegin(); child != children_.rend(); ++child) {
        if (!(*child)->isVisible) continue;
        if ((*child)->name == wanted) return *child;
        if (const auto* group = dynamic_cast<const Group*>(child->get())) {
            if (Ref<Node> found = group->find(wanted)) return found;
        }
    }
    return nullptr;
}

// Uses an insertion sort, which is fast here: the children are almost sorted already, because few
// objects pass each other from one frame to the next.
void Group::sortByY() {
    for (std::size_t i = 1; i < children_.size(); ++i) {
        // The strict comparison keeps children with equal y in order, and ends the inner loop at
        // once for a child already in place.
        for (std::size_t k = i; k > 0 && children_[k]->y < children_[k - 1]->y; --k) {
            children_[k].swap(children_[k - 1]);
        }
    }
}

void Group::setClock(Clock& clock) {
    ownClock_ = &clock;
    // `onPlaced` replaces the old clock passed here with `ownClock_`. Off the stage, nothing
    // changes until the group is placed.
    onPlaced(stage(), clock_);
}

void Group::onPlaced(Stage* stage, Clock* clock) {
    if (stage && ownClock_) clock = ownClock_;
    if (stage == this->stage() && clock == clock_) return;
    Node::onPlaced(stage, clock);
    clock_ = clock;
    for (const Ref<Node>& child : children_) child->onPlaced(stage, clock);
}

Rect Group::localBounds() const {
    Rect box;
    for (const Ref<Node>& child : children_) {
        if (child->isVisible) box = box.united(child->bounds());
    }
    return box;
}

bool Group::isRound() const {
    return std::ranges::any_of(children_, [](const Ref<Node>& child) { return child->isRound(); });
}

bool Group::hitTest(Vec2 point, std::vector<Hit>& listening) {
    bool isHit = false;
    for (auto entry = children_.rbegin(); entry != children_.rend(); ++entry) {
        Node& child = **entry;
        // With a scale of 0 the transformation has no inverse.
        if (!child.isVisible || child.alpha <= 0 || child.xScale * child.yScale == 0) continue;
        if (child.hitTest(child.transform().inverse() * point, listening)) {
            isHit = true;
        } else if (const auto distance = child.missedBy(localToContent(point))) {
            // A near miss is only listed. It doesn't make the group count as hit.
            listening.push_back({*entry, *distance});
        }
    }
    if (isHit && isTouchable()) listening.push_back({shared_from_this()});
    return isHit;
}

bool Group::handleKey(const Key& key) {
    const std::vector<Ref<Node>> fromTheBack = children_;  // a listener may remove some of them
    for (auto child = fromTheBack.rbegin(); child != fromTheBack.rend(); ++child) {
        if ((*child)->isVisible && (*child)->handleKey(key)) return true;
    }
    return Node::handleKey(key);
}

void Group::draw(DrawList& list, const Paint& paint) const {
    for (const Ref<Node>& child : children_) child->render(list, paint);
}

bool Container::hitTest(Vec2 point, std::vector<Hit>& listening) {
    // Testing the window first also keeps children from getting near misses outside it.
    return window.contains(point) && Group::hitTest(point, listening);
}

void Container::draw(DrawList& list, const Paint& paint) const {
    Rect clip = paint.transform * window;
    if (paint.clip) clip = clip.intersected(*paint.clip);
    if (clip.isEmpty()) return;
    Paint inner = paint;
    // Points to a local variable, so it is valid only until this method returns.
    inner.clip = &clip;
    Group::draw(list, inner);
}

bool TouchArea::hitTest(Vec2 point, std::vector<Hit>& listening) {
    // The right edge serves as the radius: a radius of 40 gives a box from -40 to 40.
    const bool isInside = isRound_ ? point.length() <= area_.right : area_.contains(point);
    // An empty area accepts each point, which is how the default constructor covers the screen.
    if (!isInside && !area_.isEmpty()) return false;
    if (isTouchable()) listening.push_back({shared_from_this()});
    return true;
}

}  // namespace ravel
