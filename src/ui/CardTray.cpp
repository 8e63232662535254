/*
 * Keeps a row of items in a scrolling strip and lets one finger at a time carry an item between
 * strip, overlay and slots. A touch begins in `eventTouch`, which records the item, the finger and
 * the slot of origin. `followFinger` then handles the stage's later touches until `finish` clears
 * this state and lays the item into a slot or puts it back. The order of `items_` determines the
 * positions in the strip, and `arrange` moves the pictures to match it.
 */
#include "ui/CardTray.h"

#include "services/Localization.h"
#include "services/events/CardEvents.h"
#include "services/sound/SoundManager.h"
#include "ui/CardModel.h"
#include "ui/Edges.h"

namespace ravel {
namespace {

constexpr Duration MOVE = ms(200);
/// How long a finger has to rest on a card until the preview opens. If a card is taken out of its
/// slot and dropped there again within this time, this counts as a tap.
constexpr Duration TAP_TIME = ms(500);

bool isSameCard(const TrayItem& one, const TrayItem& other) { return one.what == other.what; }

bool isSameName(const TrayItem& one, const TrayItem& other) {
    const auto nameOf = [](const TrayItem& item) {
        const auto* card = std::get_if<Card>(&item.what);
        return card ? card->name : item.hero();
    };
    return nameOf(one) == nameOf(other);
}

}  // namespace

Ref<Node> trayView(Game& game, const std::variant<Card, std::string>& what) {
    if (const auto* card = std::get_if<Card>(&what))
        return std::make_shared<CardModel>(game, *card);
    const auto& hero = std::get<std::string>(what);
    const std::string portrait = "heroBacks/" + hero;
    const auto view = std::make_shared<Group>();
    view->add<Image>(game.pictures.get(game.pictures.has(portrait) ? portrait : "heroBacks/Hero1"));
    view->name = hero;
    return view;
}

CardTray::CardTray(Game& game, Ref<Group> overlay, Look look)
    : Scoped(game.scope),
      game_(game),
      overlay_(std::move(overlay)),
      look_(std::move(look)),
      note_(look_.ifEmpty.empty()
                ? nullptr
                : add<Text>(game.texts.getText(look_.ifEmpty), game.texts.light(22).fitted(900))),
      strip_(add<Scroller>(game, Vec2{GW, HEIGHT}, Axis::X)) {
    if (note_) note_->alpha = 0.85F;
    followScreen(game, *strip_, [this] { strip_->setSize({game_.screen.GWS, HEIGHT}); });
    game.stage.touched.connect(scope, [this](const Touch& touch) { followFinger(touch); });
}

// ---- the strip

Ref<TrayItem> CardTray::addCard(const Card& card, bool isLocked) {
    return addItem(trayView(game_, card), card, isLocked);
}

// Appends at `end_` without computing all positions again. With a step of 120, the first three
// items lie at 150, 270 and 390, and the strip becomes 390 + 150 = 540 long.
Ref<TrayItem> CardTray::addItem(Ref<Node> view, std::variant<Card, std::string> what,
                                bool isLocked) {
    const auto item = std::make_shared<TrayItem>(std::move(view), std::move(what));
    // The view owns this handler and the item owns the view, so a strong reference here would keep
    // both alive for ever.
    item->view->onTouch([this, known = std::weak_ptr(item)](const Touch& touch) {
        const Ref<TrayItem> touchedItem = known.lock();
        return touchedItem && eventTouch(touchedItem, touch);
    });
    lock(*item, isLocked);
    strip_->content->insert(item->view);
    const float x = items_.empty() ? FIRST : end_ + stepBetween(*items_.back(), *item);
    items_.push_back(item);
    layDown(*item, x);
    setEnd(x);
    updateNote();
    return item;
}

// `addCard` appends the item, so it is taken off the end again before `indexFor` searches;
// otherwise it would find itself. It is then laid at its final place at once, and `arrange` only
// has to move the cards behind it.
void CardTray::addNewCard(const Card& card) {
    const Ref<TrayItem> item = addCard(card);
    items_.pop_back();
    items_.insert(items_.begin() + static_cast<std::ptrdiff_t>(indexFor(*item)), item);
    layDown(*item, xOf(*item));
    arrange();
    reveal(*item);
}

// Counts copies: each known item cancels one equal card. If `cards` is A, A, B and the strip holds
// one A, then one A and B are added. The known items must all be cards, because `card()` throws
// for a hero.
void CardTray::addMissing(std::vector<Card> cards) {
    std::vector<Ref<TrayItem>> known = items_;
    // The item under the finger isn't missing either.
    if (held_ && std::ranges::count(items_, held_) == 0) known.push_back(held_);
    for (const Ref<TrayItem>& item : known) {
        const auto same = std::ranges::find(cards, item->card());
        if (same != cards.end()) cards.erase(same);
    }
    for (const Card& card : cards) addNewCard(card);
}

void CardTray::lookAt(const TrayItem& item) { strip_->glideTo(xOf(item)); }

void CardTray::reveal(const TrayItem& item) { strip_->reveal(xOf(item), 2 * FIRST); }

Ref<TrayItem> CardTray::findHero(const std::string& name) const {
    const auto found = std::ranges::find_if(
        items_, [&name](const Ref<TrayItem>& item) { return item->hero() == name; });
    return found == items_.end() ? nullptr : *found;
}

void CardTray::lock(TrayItem& item, bool isLocked) {
    item.isLocked = isLocked;
    item.view->saturation = isLocked ? 0 : 1;
}

Ref<Node> CardTray::release(const TrayItem& item) {
    if (held_.get() == &item) finish(nullptr);
    Ref<Node> view = item.view;
    std::erase_if(items_, [&item](const Ref<TrayItem>& other) { return other.get() == &item; });
    view->stopTweens();
    arrange();
    return view;
}

void CardTray::clear() {
    // A lifted item returns to `items_` here, so that the loop below removes it too.
    finish(nullptr);
    for (TraySlot& slot : slots_) {
        if (slot.item) slot.item->view->removeSelf();
        slot.item = nullptr;
    }
    const std::vector<Ref<TrayItem>> removed = std::move(items_);
    items_.clear();
    for (const Ref<TrayItem>& item : removed) item->view->removeSelf();
    setEnd(-FIRST);
    updateNote();
}

// The item must not be in `items_` yet, or it would match itself. Suppose the strip holds a, a, b,
// c, where b shares only its name with a: another a goes to index 2, a third variant of that name
// to 3, and an unrelated card to 0.
std::size_t CardTray::indexFor(const TrayItem& item) const {
    if (look_.returnTo == Return::First) return 0;
    // Returns the position behind the last equal card, or else behind the last card with the same
    // name.
    for (const auto isLike : {isSameCard, isSameName}) {
        for (std::size_t end = items_.size(); end > 0; --end) {
            if (isLike(*items_[end - 1], item)) return end;
        }
    }
    return 0;
}

float CardTray::stepBetween(const TrayItem& one, const TrayItem& next) const {
    return look_.pileStep > 0 && isSameCard(one, next) ? look_.pileStep : look_.step;
}

// Items that are out of the strip but still in `items_` count as well, which leaves their gap
// open. With a step of 120 and a pile step of 30, two equal cards and a different one lie at 150,
// 180 and 300.
std::vector<float> CardTray::xPositions() const {
    std::vector<float> positions;
    float x = FIRST;
    for (std::size_t i = 0; i < items_.size(); ++i) {
        if (i > 0) x += stepBetween(*items_[i - 1], *items_[i]);
        positions.push_back(x);
    }
    return positions;
}

// The item is looked up by identity and must be in `items_`; otherwise the index would be past the
// end.
float CardTray::xOf(const TrayItem& item) const {
    const auto found = std::ranges::find(items_, &item, &Ref<TrayItem>::get);
    return xPositions()[static_cast<std::size_t>(found - items_.begin())];
}

void CardTray::layDown(TrayItem& item, float x) {
    item.view->setPosition({x, HEIGHT / 2});
    item.view->rotation = game_.random.offset(-look_.tilt, look_.tilt);
}

void CardTray::setEnd(float x) {
    end_ = x;
    strip_->setLength(x + FIRST);
}

// There may be hundreds of cards, so only those that aren't in the right place are moved.
void CardTray::arrange() {
    const std::vector<float> all = xPositions();
    // Index among the strip's children. It falls behind `i` with each skipped item, so the other
    // items must already have their views in the strip.
    std::size_t depth = 0;
    for (std::size_t i = 0; i < items_.size(); ++i) {
        if (items_[i]->isOutOfStrip) continue;
        const Ref<Node>& view = items_[i]->view;
        if (strip_->content->children()[depth] != view) strip_->content->insert(view, depth);
        ++depth;
        view->stopTweens();
        // A card whose tween was just stopped halfway starts again from there. The scale is
        // checked too, because a returning card is in the right place but still tiny.
        if (view->position() != Vec2{all[i], HEIGHT / 2} || view->xScale != 1)
            scope.tween(view, MOVE, {.x = all[i], .y = HEIGHT / 2, .scale = 1});
    }
    end_ = all.empty() ? -FIRST : all.back();
    strip_->changeLength(end_ + FIRST);
    updateNote();
}

// A held item hides the note even if `items_` is empty. `finish` therefore clears `held_` before
// it moves the item, so the note can appear once the last card lies in a slot.
void CardTray::updateNote() {
    const bool isUsed =
        std::ranges::any_of(slots_, [](const TraySlot& slot) { return slot.item != nullptr; });
    if (!note_) return;
    note_->setText(game_.texts.getText(isUsed ? "allCardsPlaced" : look_.ifEmpty));
    note_->isVisible = isActive_ && items_.empty() && !held_;
}

// ---- the finger

bool CardTray::eventTouch(const Ref<TrayItem>& item, const Touch& touch) {
    if (!touch.isBegan() || held_ || !isActive_) return true;
    TraySlot* slot = slotOf(*item);
    if (slot && mayTakeOut && !mayTakeOut(*slot)) return true;
    held_ = item;
    finger_ = touch.id;
    // The pointer stays valid while slots are added, because a deque doesn't move its elements
    // when it grows at the end.
    origin_ = slot;
    // For an item in the strip, the timer opens the preview. For one from a slot, which
    // `showPreview` ignores, it only tells `followFinger` whether the touch was short enough for a
    // tap.
    tapTime_ = scope.after(TAP_TIME, [this] { showPreview(); });
    pressed.emit(*item);
    if (slot) {
        game_.stage.setFocus(touch.id, item->view);
        takeOut(*slot);
    }
    if (item->isLocked) return true;
    for (TraySlot& other : slots_) {
        if (other.isOffered || canLieIn(*item, other)) showMark(other);
    }
    return true;
}

void CardTray::followFinger(const Touch& touch) {
    if (!held_ || touch.id != finger_ || touch.isBegan()) return;
    if (touch.isMoved()) return drag(touch);
    const Ref<TrayItem> item = held_;
    const Ref<Node> self = shared_from_this();  // a listener may remove the tray
    const bool isCancelled = !touch.isEnded();
    if (isCancelled) return finish(origin_);
    // The slot and the kind of touch must be determined before `finish`, which clears `origin_`,
    // stops the timer and may change `isOutOfStrip`.
    TraySlot* const slot = slotAt(touch.point);
    // A card in a slot follows the finger from the beginning, so dropping it there again soon
    // counts as a tap. A card in the strip stays in its place while it is tapped.
    const bool isTapInSlot = slot && slot == origin_ && tapTime_.isActive();
    const bool isTap = item->isOutOfStrip ? isTapInSlot : touch.isTap();
    finish(slot && canLieIn(*item, *slot) ? slot : nullptr);
    if (isTap) tapped.emit(*item);
}

void CardTray::drag(const Touch& touch) {
    if (held_->isOutOfStrip) return held_->view->setPosition(overlay_->contentToLocal(touch.point));
    if (dist2(touch.point, touch.start) >= TAP_DISTANCE * TAP_DISTANCE) hidePreview();
    if (slots_.empty() || held_->isLocked || !isOut(*held_, touch.point)) return;
    strip_->letGo();
    game_.stage.setFocus(touch.id, held_->view);
    lift();
}

// A null target means the strip; an item that never left it is just let go. The state is cleared
// before the item moves, so a listener that calls this again finds nothing held. `laidInCount_` is
// raised first, so listeners of `laidIn` see the new number.
void CardTray::finish(TraySlot* target) {
    if (!held_) return;
    const Ref<TrayItem> item = held_;
    const bool isFromStrip = !origin_;
    held_ = nullptr;
    origin_ = nullptr;
    finger_.reset();
    if (item->isOutOfStrip && target) {
        if (isFromStrip) ++laidInCount_;
        layIn(item, *target);
    } else if (item->isOutOfStrip) {
        putBack(item);
    }
    hideMarks();
    hidePreview();
    released.emit();
}

void CardTray::showPreview() {
    if (!preview || !held_ || held_->isOutOfStrip) return;
    preview_ = scope.own(preview(*held_));
    overlay_->insert(preview_);
    const Rect card = held_->view->contentBounds();
    const Rect room = game_.screen.visible();
    // A preview of height 800 in a room of 600 is scaled to 0.75; one that fits keeps its size.
    // Its height must be read after this.
    preview_->setScale(std::min(1.F, room.height() / preview_->localBounds().height()));
    const float height = preview_->bounds().height();
    // With the card's top at 500 and a height of 300, the centre lies at 350, so the preview ends
    // at the card's top edge. The next line pushes it into the visible area.
    preview_->setPosition(overlay_->contentToLocal({card.centre().x, card.top - height / 2}));
    preview_->setPosition(preview_->position() + preview_->contentBounds().shiftInto(room));
    scope.tweenFrom(preview_, ms(300), {.y = preview_->y + height / 2, .scale = 0.3F, .alpha = 0},
                    {.ease = Ease::outBack});
}

void CardTray::hidePreview() {
    tapTime_.cancel();
    if (preview_) preview_->removeSelf();
    preview_ = nullptr;
}

void CardTray::setActive(bool isActive) {
    isActive_ = isActive;
    if (!isActive) finish(origin_);
    updateNote();
}

// Only the vertical direction counts, so moving sideways along the strip doesn't lift the item. y
// grows downwards.
bool CardTray::isOut(const TrayItem& item, Vec2 finger) const {
    const Rect box = item.view->contentBounds();
    return look_.isOverSlots ? finger.y > box.bottom : finger.y < box.top;
}

// ---- moving items

void CardTray::lift() {
    const Ref<TrayItem> item = held_;
    item->isOutOfStrip = true;
    item->view->stopTweens();
    item->view->moveTo(*overlay_);
    scope.tween(item->view, MOVE, {.scale = 1, .rotation = 0});
    if (look_.returnTo != Return::SamePlace) {
        std::erase(items_, item);
        arrange();
    }
    lifted.emit(*item);
    game_.observer.dispatchEvent(TAKE_CARD, std::get_if<Card>(&item->what));
}

void CardTray::takeOut(TraySlot& slot) {
    // The slot may hold the last reference to the item, so it is copied before the slot is
    // emptied.
    const Ref<TrayItem> item = slot.item;
    slot.item = nullptr;
    item->view->moveTo(*overlay_);
    takenOut.emit(*item, slot);
}

// The order matters: `indexFor` needs the list without the item, `xOf` needs it with the item, and
// `arrange` needs the view in the strip and `isOutOfStrip` cleared. `arrange` also lets the view
// grow from 0.2 to full size.
void CardTray::putBack(const Ref<TrayItem>& item) {
    item->isOutOfStrip = false;
    item->view->stopTweens();
    if (look_.returnTo != Return::SamePlace)
        items_.insert(items_.begin() + static_cast<std::ptrdiff_t>(indexFor(*item)), item);
    strip_->content->insert(item->view);
    layDown(*item, xOf(*item));
    item->view->setScale(0.2F);
    arrange();
    reveal(*item);
    game_.sounds.playSound("ui_card_take");
    returned.emit(*item);
    game_.observer.dispatchEvent(DROP_CARD_BACK, std::get_if<Card>(&item->what));
}

void CardTray::layIn(const Ref<TrayItem>& item, TraySlot& slot) {
    // The old item goes back to the strip first, since `put` overwrites `slot.item`.
    if (const Ref<TrayItem> old = slot.item) {
        takeOut(slot);
        putBack(old);
    }
    put(item, slot);
    if (std::holds_alternative<Card>(item->what)) {
        game_.sounds.playSound("putCardSlot");
        game_.effects.createEffect(*slot.view, "zerg/CardBack", {});
    }
    laidIn.emit(*item, slot);
}

// ---- the slots

TraySlot& CardTray::addSlot(TraySlot slot) { return slots_.emplace_back(std::move(slot)); }

void CardTray::removeSlots() {
    // Must come before the slots go, because `origin_` may point to one of them.
    finish(origin_);
    const std::deque<TraySlot> removed = std::move(slots_);
    slots_.clear();
    for (const TraySlot& slot : removed) {
        // With `SamePlace`, `items_` also lists the items in slots; left there, they would keep
        // empty gaps.
        if (slot.item) std::erase(items_, slot.item);
        slot.view->removeSelf();
    }
    arrange();
}

void CardTray::put(const Ref<TrayItem>& item, TraySlot& slot) {
    if (!item->isOutOfStrip && look_.returnTo != Return::SamePlace) {
        std::erase(items_, item);
        arrange();
    }
    item->isOutOfStrip = true;
    item->view->stopTweens();
    slot.view->insert(item->view);
    item->view->setPosition({});
    item->view->setScale(1);
    item->view->rotation = 0;
    slot.item = item;
    updateNote();
}

bool CardTray::canLieIn(const TrayItem& item, const TraySlot& slot) const {
    return slot.isOpen && (!fits || fits(item, slot));
}

// Slots are searched before items: if the first empty slot suits only the third item and the
// second slot suits the first item, the result is the third item with the first slot.
std::optional<CardTray::Move> CardTray::nextMove() const {
    for (const TraySlot& slot : slots_) {
        if (slot.item) continue;
        for (const Ref<TrayItem>& item : items_) {
            const bool isPossible = !item->isOutOfStrip && !item->isLocked && canLieIn(*item, slot);
            if (isPossible && (!suits || suits(*item, slot))) return Move{item, slot.view};
        }
    }
    return std::nullopt;
}

std::optional<CardTray::Move> CardTray::firstMove() const {
    const auto first = std::ranges::find(items_, false, &TrayItem::isOutOfStrip);
    if (first == items_.end()) return std::nullopt;
    const auto slot = std::ranges::find_if(
        slots_, [&](const TraySlot& other) { return !other.item && canLieIn(**first, other); });
    return Move{*first, slot == slots_.end() ? nullptr : slot->view};
}

TraySlot* CardTray::slotAt(Vec2 point) {
    for (TraySlot& slot : slots_) {
        const auto& parts = slot.view->children();
        if (!parts.empty() && parts.front()->bounds().contains(slot.view->contentToLocal(point)))
            return &slot;
    }
    return nullptr;
}

TraySlot* CardTray::slotOf(const TrayItem& item) {
    for (TraySlot& slot : slots_) {
        if (slot.item.get() == &item) return &slot;
    }
    return nullptr;
}

void CardTray::showMark(TraySlot& slot) {
    if (slot.mark) return;
    slot.mark = slot.view->add<Image>(game_.pictures.get(look_.mark));
    slot.mark->alpha = 0;
    scope.tween(slot.mark, ms(500), {.alpha = markAlpha},
                {.runs = Motion::FOR_EVER, .isPingPong = true});
}

void CardTray::hideMarks() {
    for (TraySlot& slot : slots_) {
        if (slot.mark) slot.mark->removeSelf();
        slot.mark = nullptr;
    }
}

void CardTray::onRemove() {
    // A lifted view is a child of the overlay and wouldn't disappear with the tray.
    if (held_) held_->view->removeSelf();
    Scoped::onRemove();
}

}  // namespace ravel
