// Cards that the player moves about: a strip of them, and slots that take one each. A finger that
// goes along the strip scrolls it; one that leaves it towards the slots lifts the card out. A card
// that is let go beside the slots returns to the strip, and one whose touch is cancelled to where
// it was taken from. Where there are no slots, nothing can be lifted out. Heroes are moved in the
// same way, as portraits. Whatever comes to the strip or returns to it can be seen there.
//
// The tray moves pictures only. Each step is told at once, so that the screen can change the
// collection with it and may close at any moment.
#pragma once

#include <deque>

#include "engine/Scoped.h"
#include "engine/Text.h"
#include "model/Game.h"
#include "model/cards/Card.h"
#include "ui/Scroller.h"

namespace ravel {

/// What it looks like there: a card's picture or a hero's portrait.
Ref<Node> trayView(Game& game, const std::variant<Card, std::string>& what);

struct TrayItem {
    Ref<Node> view;                        ///< around its middle
    std::variant<Card, std::string> what;  ///< a card, or a hero by name
    bool isLocked = false;                 ///< can't be taken up
    bool isFree = false;                   ///< out of the strip: in a slot or under the finger

    const Card& card() const { return std::get<Card>(what); }
    const std::string& hero() const { return std::get<std::string>(what); }
};

struct TraySlot {
    /// The card's middle comes to its origin. The first thing in it is the picture of the place:
    /// what is let go over that goes in.
    Ref<Group> view;
    std::string name{};
    bool isOpen = true;
    bool isOffered = false;  ///< the player could open it: it blinks with those that are open
    Ref<TrayItem> item{};
    Ref<Node> mark{};
};

class CardTray final : public Scoped<> {
public:
    enum class Return {
        First,       ///< to the beginning of the strip
        BesideLike,  ///< next to the cards of its kind, or else to the beginning
        SamePlace,   ///< which is kept free for it
    };
    struct Look {
        float step = 120;
        float pileStep = 0;  ///< between equal cards, which then overlap; 0: `step`
        int tilt = 0;        ///< degrees by which they lie askew at most
        Return returnTo = Return::First;
        bool isOverSlots = false;            ///< cards leave it downwards
        std::string ifEmpty = "noCardsYet";  ///< key of what it says while there are no cards
        std::string mark = "mapMenu/heroItems/SlotAlert";
    };
    static constexpr float HEIGHT = 168;
    /// From the screen's edge to the middle of the first card, and from that of the last one to the
    /// other edge.
    static constexpr float FIRST = 150;

    /// As wide as the screen, around its origin; the cards begin at its left. What is dragged lies
    /// in `overlay`.
    CardTray(Game& game, Ref<Group> overlay, Look look);

    // ---- the strip

    Ref<TrayItem> addCard(const Card& card, bool isLocked = false);
    Ref<TrayItem> addItem(Ref<Node> view, std::variant<Card, std::string> what,
                          bool isLocked = false);
    /// One that has just been won or bought: it comes to lie where a card that returns would.
    void addNewCard(const Card& card);
    /// The same with all of `cards` that aren't there yet.
    void addMissing(std::vector<Card> cards);
    /// The strip glides until it lies in the middle, or as near to that as the ends allow.
    void lookAt(const TrayItem& item);
    /// In their order. With `Return::SamePlace`, those that are out keep their place in it.
    const std::vector<Ref<TrayItem>>& items() const { return items_; }
    /// Null if that hero isn't among them.
    Ref<TrayItem> findHero(const std::string& name) const;
    void lock(TrayItem& item, bool isLocked = true);
    /// Out of the strip for good; what it looks like is the caller's from now on.
    Ref<Node> release(const TrayItem& item);
    /// Takes all away, those in the slots, too.
    void clear();

    // ---- the slots

    TraySlot& addSlot(TraySlot slot);
    std::deque<TraySlot>& slots() { return slots_; }
    /// With what lies in them. What a finger has taken out of one goes back there first.
    void removeSlots();
    /// Without a sound or a signal: for a screen that opens.
    void put(const Ref<TrayItem>& item, TraySlot& slot);
    struct Move {
        Ref<TrayItem> item;
        Ref<Node> slot;
        bool operator==(const Move&) const = default;
    };
    /// The first thing in the strip that could sensibly go into a slot which is still empty, if
    /// there is one.
    std::optional<Move> nextMove() const;
    /// That of the first thing in the strip. Without a slot if all that take it are full.
    std::optional<Move> firstMove() const;
    /// Lets a slot blink until the finger is lifted.
    void showMark(TraySlot& slot);

    /// Which of the open slots take it. Left out: all do.
    std::function<bool(const TrayItem&, const TraySlot&)> fits;
    /// And which of these should. Left out: all that fit.
    std::function<bool(const TrayItem&, const TraySlot&)> suits;
    /// Left out: any slot may be emptied.
    std::function<bool(const TraySlot&)> mayTakeOut;

    /// How opaque a slot's mark becomes while it blinks.
    float markAlpha = 0.5F;

    /// Made when a finger rests on a card of the strip, and shown over it: `getCardHelp`, say.
    std::function<Ref<Node>(const TrayItem&)> preview;

    /// While it is off, nothing can be taken up, and what is held goes back.
    void setActive(bool isActive);
    /// A finger has taken something out of the strip or a slot.
    bool isHolding() const { return held_ && held_->isFree; }
    /// So many times a finger has laid something of the strip into a slot.
    int laidInCount() const { return laidInCount_; }

    // ---- what happens. TAKE_CARD and DROP_CARD_BACK are sent by the tray.

    Signal<const TrayItem&> pressed;  ///< a finger has come down on it
    Signal<> released;                ///< and has left, after all else was told
    Signal<const TrayItem&> tapped;   ///< locked ones, too
    Signal<const TrayItem&> lifted;   ///< out of the strip
    Signal<const TrayItem&> returned;
    /// A card that makes room for another is taken out before that one is laid in.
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
    float end_ = 0;  // where the last of them lies
    std::deque<TraySlot> slots_;
    bool isActive_ = true;

    Ref<TrayItem> held_;
    std::optional<int> finger_;
    TraySlot* origin_ = nullptr;  // of what is held
    int laidInCount_ = 0;
    Handle tapTime_;
    Ref<Node> preview_;
};

}  // namespace ravel
