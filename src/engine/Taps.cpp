#include "engine/Taps.h"

namespace ravel {
namespace {

/// How far a finger that taps on wanders from one tap to the next.
constexpr float SPOT = THUMB / 2;
constexpr int SPENT = 3 * FRAMES_PER_SECOND / 2;

bool isShown(const Node* node) {
    if (!node->stage()) return false;
    for (; node; node = node->parent()) {
        if (!node->isVisible || node->alpha <= 0) return false;
    }
    return true;
}

}  // namespace

Taps::Tap Taps::begin(Vec2 point, bool isOnControl) {
    const int now = frames_.now();
    std::erase_if(rows_, [now](const auto& row) { return now - row->last > REST; });
    std::shared_ptr<Row> row = rowAt(point);
    const bool isFirst = !row;
    bool isSpent = row && now < row->spentUntil;
    if (isSpent && isOnControl && !row->gone.contains(point)) {
        isSpent = false;
        row = nullptr;  // that spot stays spent
    }
    if (!row) row = rows_.emplace_back(std::make_shared<Row>(Row{.spot = point, .began = now}));
    row->spot = point;  // with each tap it wanders on
    row->last = now;
    return {row, now, isFirst, isSpent};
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
    if (dist2(touch.point, touch.start) > SPOT * SPOT) std::erase(rows_, tap.row);
}

void Taps::spend(Row& row, const Node* tapped) const {
    row.spentUntil = frames_.now() + SPENT;
    const bool isControl = tapped && tapped->isControl;
    row.gone = isControl ? tapped->contentBounds().united(Rect::around(row.spot, {}))
                         : Rect::around(row.spot, {2 * SPOT, 2 * SPOT});
}

bool Taps::admit(const Tap& tap, const Touch& touch, const Ref<Node>& node) const {
    std::vector<std::weak_ptr<const Node>>& under = tap.row->under;
    const auto lay = [&node](const auto& there) { return there.lock() == node; };
    const bool isFirst = tap.isFirst && touch.isBegan();
    if (node->guard_ != Guard::Price) {
        if (!couldMean(tap.began, *node)) return false;
    } else if (!couldMean(tap.row->began, *node) || tap.began - tap.row->paid < NOTICE ||
               (!isFirst && std::ranges::none_of(under, lay))) {
        return false;
    }
    if (isFirst) under.push_back(node);
    return true;
}

bool Taps::couldMean(int began, const Node& node) {
    for (const Node* each = &node; each; each = each->parent()) {
        if (each->guard_ != Guard::None && began - each->unseen_ < NOTICE) return false;
    }
    return true;
}

void Taps::watch(const Ref<Node>& node) {
    node->unseen_ = frames_.now();
    guarded_.push_back(node);
}

void Taps::look(bool isLocked) {
    std::erase_if(guarded_, [&](const auto& each) {
        const Ref<Node> node = each.lock();
        if (!node || node->isRemoved()) return true;
        if (isLocked || !isShown(node.get())) node->unseen_ = frames_.now();
        return false;
    });
}

void Taps::renewPrices(const Node* tapped, Row* row) {
    if (row) row->paid = frames_.now();
    for (const auto& each : guarded_) {
        const Ref<Node> node = each.lock();
        if (node && node.get() != tapped && node->guard_ == Guard::Price)
            node->unseen_ = frames_.now();
    }
}

}  // namespace ravel
