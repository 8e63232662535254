#include "engine/Taps.h"

namespace ravel {
namespace {

/// How far a finger that taps on wanders from one tap to the next.
constexpr float SPOT = THUMB / 3;
/// What moves by less than that is still where it was seen: a row follows a thumb, a window
/// settles.
constexpr float THERE = 60;
/// Whoever moves no further in a frame can be seen on his way, and still counts as there.
constexpr float CREEP = 2;
/// What is still fading in can be read by then.
constexpr float IN_SIGHT = 0.4F;

bool isGround(const Node& node) {
    const auto* group = dynamic_cast<const Group*>(&node);
    return group && group->isScrolling;
}

}  // namespace

Taps::Tap Taps::begin(Vec2 point, const Node* control) {
    const int now = frames_.now();
    std::erase_if(rows_, [now](const auto& row) { return now - row->last > REST; });
    std::shared_ptr<Row> row = rowAt(point);
    // Whoever goes over to the button beside it means that, but he has been tapping here before.
    const bool isBeside = row && row->pressed && control && !row->pressed->contains(point);
    if (!row || isBeside) {
        const int began = row ? row->began : now;
        row = rows_.emplace_back(std::make_shared<Row>(Row{.spot = point, .began = began}));
    }
    // On a wide button he may go on at its other end, or with his other thumb.
    if (control && !row->pressed) {
        const Rect button = control->contentBounds();
        const auto same = std::ranges::find_if(rows_, [&](const auto& each) {
            return each->pressed && each->pressed->contains(point) && button.contains(each->spot);
        });
        if (same != rows_.end()) row->pressed = (*same)->pressed;
    }
    row->spot = point;  // with each tap it wanders on
    row->last = now;
    const bool isHurried = now - std::exchange(row->tapped, now) < NOTICE;
    const Reach ofSpent = isHurried ? Reach::Nothing : Reach::Ground;
    return {row, now, row->pressed.has_value(), now < row->spentUntil ? ofSpent : Reach::All};
}

std::shared_ptr<Taps::Row> Taps::rowAt(Vec2 point) const {
    std::shared_ptr<Row> nearest;
    for (const auto& row : rows_) {
        if (dist2(row->spot, point) < (nearest ? dist2(nearest->spot, point) : SPOT * SPOT))
            nearest = row;
    }
    return nearest;
}

void Taps::end(const Tap& tap, const Touch& touch) {
    tap.row->last = frames_.now();
    // Who drags something or scrolls has looked at what he does.
    if (dist2(touch.point, touch.start) >= SLIP * SLIP) std::erase(rows_, tap.row);
}

void Taps::press(Row& row, const Node* node) {
    const bool isControl = node && node->isControl;
    row.pressed = isControl ? node->contentBounds().united(Rect::around(row.spot, {}))
                            : Rect::around(row.spot, {2 * SPOT, 2 * SPOT});
}

void Taps::spend(Row& row, const Node* node, Spent how) const {
    press(row, node);
    row.spentUntil =
        how == Spent::UntilRest ? std::numeric_limits<int>::max() : frames_.now() + INSISTENCE;
}

void Taps::spendAll() {
    for (const auto& row : rows_) spend(*row, nullptr, Spent::UntilRest);
}

bool Taps::isMeant(const Tap& tap, const Node& node) {
    if (!wasSeen(node, tap.began)) return false;
    if (tap.reach != Reach::All && !isGround(node)) return false;
    if (node.guard_ != Guard::Price) return true;
    const bool wasThere = node.unseen_ <= tap.row->began;
    return !tap.isRepeated && (wasThere || tap.began - node.unseen_ >= INSISTENCE);
}

bool Taps::wasSeen(const Node& node, int frame) {
    return node.guard_ == Guard::None || frame - node.unseen_ >= NOTICE;
}

void Taps::watch(const Ref<Node>& node) {
    node->unseen_ = frames_.now();
    const Vec2 place = node->localToContent({});
    guarded_.push_back({node, place, place});
}

void Taps::look(bool isLocked) {
    std::erase_if(guarded_, [&](Watched& each) {
        const Ref<Node> node = each.node.lock();
        if (!node || node->isRemoved()) return true;
        const Vec2 place = node->localToContent({});
        const bool isThere = dist2(each.place, place) < THERE * THERE;
        const bool isCreeping = dist2(std::exchange(each.last, place), place) < CREEP * CREEP;
        if (!isThere || isCreeping) each.place = place;
        if (isLocked || !isThere || node->opacity() < IN_SIGHT) node->unseen_ = frames_.now();
        return false;
    });
}

}  // namespace ravel
