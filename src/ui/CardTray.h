// Lets the player drag cards between a strip and a number of slots. Moving the finger along the
// strip scrolls it; moving it towards the slots lifts the card out. A card that is dropped outside
// the slots returns to the strip. If the touch is cancelled, the card returns to where it was taken
// from. Heroes can be dragged in the same way, as portraits.
//
// The tray only moves pictures. It sends a signal for each step, so that the screen can update the
// collection at once and may be closed at any time.
#pragma once

#include <deque>

#include "engine/Scoped.h"
#include "engine/Text.h"
#include "model/Game.h"
#include "model/cards/Card.h"
#include "ui/Scroller.h"

namespace ravel {

/// The picture for the tray: a card or a hero's portrait.
Ref<Node> trayView(Game& game, const std::variant<Card, std::string>& what);

struct TrayItem {
    Ref<Node> view;                        ///< placed by its centre
    std::variant<Card, std::string> what;  ///< a card, or the name of a hero
    bool isLocked = false;                 ///< can't be lifted
    bool isOutOfStrip = false;             ///< outside the strip: in a slot or under the finger

    const Card& card() const { return std::get<Card>(what); }
    const std::string& hero() const { return std::get<std::string>(what); }
};

struct TraySlot {
    /// The card is placed at the origin of this group. Its first child is the picture of the slot;
    /// cards that are dropped on this picture go into the slot.
    Ref<Group> view;
    std::string name{};
    bool isOpen = true;
    /// True if the slot is closed, but the player could open it now. It then blinks together with
    /// the open slots.
    bool isOffered = false;
    Ref<TrayItem> item{};
    Ref<Node> mark{};
};

class CardTray final : public Scoped<> {
public:
    enum class Return {
        First,       ///< to the beginning of the strip
        BesideLike,  ///< next to cards with the same name, or else to the beginning
        SamePlace,   ///< to its old position, which stays empty meanwhile
    };
    struct Look {
        float step = 120;
        float pileStep = 0;  ///< distance between equal cards, which overlap; 0: same as `step`
        int tilt = 0;        ///< maximum random rotation of the cards, in degrees
        Return returnTo = Return::First;
        bool isOverSlots = false;  ///< the strip is above the slots, so cards are dragged downwards
        /// Key of the text that is shown while the strip and the slots are empty.
        std::string ifEmpty = "noCardsYet";
        std::string mark = "mapMenu/heroItems/SlotAlert";
    };
    static constexpr float HEIGHT = 168;
    /// Distance from the edge of the screen to the centre of the first card. The last card has the
    /// same distance from the other edge.
    static constexpr float FIRST = 150;

    /// The tray is as wide as the screen and placed by its centre. Cards begin at the left. A
    /// dragged card is moved to `overlay`.
    CardTray(Game& game, Ref<Group> overlay, Look look);

    // ---- the strip

    Ref<TrayItem> addCard(const Card& card, bool isLocked = false);
    Ref<TrayItem> addItem(Ref<Node> view, std::variant<Card, std::string> what,
                          bool isLocked = false);
    /// Adds a card that was just won or bought, at the position to which a returning card would go.
    void addNewCard(const Card& card);
    /// Adds those of `cards` that aren't in the strip yet.
    void addMissing(std::vector<Card> cards);
    /// Scrolls until the item is in the middle, or as near as possible.
    void lookAt(const TrayItem& item);
    /// All items in the order of the strip. Items in slots are included only with
    /// `Return::SamePlace`.
    const std::vector<Ref<TrayItem>>& items() const { return items_; }
    /// Null if the hero isn't in the strip.
    Ref<TrayItem> findHero(const std::string& name) const;
    void lock(TrayItem& item, bool isLocked = true);
    /// Removes the item from the tray for good and returns its picture to the caller.
    Ref<Node> release(const TrayItem& item);
    /// Removes all items, including those in slots.
    void clear();

    // ---- the slots

    TraySlot& addSlot(TraySlot slot);
    std::deque<TraySlot>& slots() { return slots_; }
    /// Removes the slots with the cards in them. A card that a finger has just taken out of a slot
    /// is put back first.
    void removeSlots();
    /// Puts an item into a slot without a sound or signal. For cards that are in slots already when
    /// a screen opens.
    void put(const Ref<TrayItem>& item, TraySlot& slot);
    struct Move {
        Ref<TrayItem> item;
        Ref<Node> slot;
        bool operator==(const Move&) const = default;
    };
    /// The first unlocked item that should go into an empty slot, and this slot. Empty if there is
    /// none.
    std::optional<Move> nextMove() const;
    /// The first item of the strip and an empty slot for it. The slot is null if all suitable ones
    /// are full.
    std::optional<Move> firstMove() const;
    /// Makes a slot blink until the finger is lifted.
    void showMark(TraySlot& slot);

    /// True if the item may go into this open slot. If not set, every item may.
    std::function<bool(const TrayItem&, const TraySlot&)> fits;
    /// True if `nextMove` should suggest this slot for the item. If not set, it suggests every slot
    /// that fits.
    std::function<bool(const TrayItem&, const TraySlot&)> suits;
    /// True if the slot may be emptied. If not set, every slot may.
    std::function<bool(const TraySlot&)> mayTakeOut;

    /// Opacity of the blinking mark.
    float markAlpha = 0.5F;

    /// Creates the preview that is shown while a finger rests on an item in the strip, for example
    /// `getCardHelp`.
    std::function<Ref<Node>(const TrayItem&)> preview;

    /// An inactive tray ignores touches. If a finger is holding an item at this moment, the item
    /// returns to where it was taken from.
    void setActive(bool isActive);
    /// True while the player is dragging an item outside the strip.
    bool isHolding() const { return held_ && held_->isOutOfStrip; }
    /// How many times the player has moved an item from the strip into a slot.
    int laidInCount() const { return laidInCount_; }

    // ---- events. The tray also sends TAKE_CARD and DROP_CARD_BACK.

    Signal<const TrayItem&> pressed;  ///< a finger has come down on the item
    Signal<> released;                ///< the finger is gone; only `tapped` is sent later
    Signal<const TrayItem&> tapped;   ///< also sent for locked items
    Signal<const TrayItem&> lifted;   ///< the item has left the strip
    Signal<const TrayItem&> returned;
    /// If the slot is occupied, `takenOut` is sent for the old card before `laidIn` for the new
    /// one.
    Signal<const TrayItem&, const TraySlot&> takenOut;
    Signal<const TrayItem&, const TraySlot&> laidIn;

private:
    bool canLieIn(const TrayItem& item, const TraySlot& slot) const;
    bool eventTouch(const Ref<TrayItem>& item, const Touch& touch);
    void followFinger(const Touch& touch);
    void drag(const Touch& touch);
    void finish(TraySlot* target);
    void showPreview();
    void hidePreview();
    void lift();
    void takeOut(TraySlot& slot);
    void layIn(const Ref<TrayItem>& item, TraySlot& slot);
    void putBack(const Ref<TrayItem>& item);
    void hideMarks();
    std::size_t indexFor(const TrayItem& item) const;
    float stepBetween(const TrayItem& one, const TrayItem& next) const;
    std::vector<float> xPositions() const;
    float xOf(const TrayItem& item) const;
    void layDown(TrayItem& item, float x);
    void setEnd(float x);
    void arrange();
    void reveal(const TrayItem& item);
    void updateNote();
    bool isOut(const TrayItem& item, Vec2 finger) const;
    TraySlot* slotAt(Vec2 point);
    TraySlot* slotOf(const TrayItem& item);
    void onRemove() override;

    Game& game_;
    Ref<Group> overlay_;
    Look look_;
    Ref<Text> note_;
    Ref<Scroller> strip_;
    std::vector<Ref<TrayItem>> items_;
    float end_ = 0;  // x position of the last item
    std::deque<TraySlot> slots_;
    bool isActive_ = true;

    Ref<TrayItem> held_;
    std::optional<int> finger_;
    // Slot from which the held item was taken; null if it was in the strip.
    TraySlot* origin_ = nullptr;
    int laidInCount_ = 0;
    Handle tapTime_;
    Ref<Node> preview_;
};

}  // namespace ravel
