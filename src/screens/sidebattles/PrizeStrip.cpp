/*
 * Draws notes with prize cards and lets a row of them scroll. A table gives the size of a note and
 * the arrangement of its cards for each kind. The strip keeps the data of its notes in `notes_`
 * and the nodes now on screen in `shown_`, keyed by index. `showNotes` compares the two with the
 * scroller's offset on each frame, so notes are built and dropped as the strip moves.
 */
#include "screens/sidebattles/PrizeStrip.h"

#include "engine/Image.h"
#include "engine/Text.h"
#include "screens/cards/CardInfoMenu.h"
#include "services/Localization.h"
#include "ui/CardModel.h"

namespace ravel {
namespace {

// Positions count from the middle of the note. A look without `titleY` belongs to notes that have
// no title.
struct Look {
    Vec2 size;
    float titleY = 0;
    Vec2 cards;  ///< the middle of all cards
    Vec2 step;   ///< from one card to the next
    /// In degrees. If it isn't 0, the cards are spread like a hand: one to the left, one to the
    /// right.
    float turn = 0;
};
/// In the order of `PrizeNote::Kind`.
constexpr Look LOOKS[]{
    {.size = {190, 240}, .titleY = 94, .cards = {0, -40}, .step = {30, 0}, .turn = 20},
    {.size = {136, 228}, .titleY = 85, .cards = {0, -18}, .step = {0, -50}},
    {.size = {126, 240}, .titleY = -90, .cards = {0, 30}, .step = {20, 20}},
    {.size = {126, 190}, .cards = {0, 16}, .step = {9, 0}, .turn = 6},
};
constexpr float STAR_Y = 56;
constexpr float GAP = 10;

// The kind is used directly as an index, so a new kind needs its row in `LOOKS` at the same place.
const Look& lookOf(PrizeNote::Kind kind) { return LOOKS[static_cast<std::size_t>(kind)]; }

/// The distance of a card from the middle, in steps.
float stepsFromMiddle(const Look& look, std::size_t card, std::size_t count) {
    const bool isSpreadLikeHand = look.turn != 0;
    // Cards in a row are centred: three lie at -1, 0 and 1, two at -0.5 and 0.5.
    if (!isSpreadLikeHand) return static_cast<float>(card) - static_cast<float>(count - 1) / 2;
    const bool isMiddleCard = card == 0 && count % 2 == 1;
    if (isMiddleCard) return 0;
    // Of three cards, the first is in the middle, the second at -1 and the third at 1. Of two, the
    // first is at -1 and the second at 1. From four on, cards share these places.
    return (card + count) % 2 == 0 ? -1 : 1;
}

/// The first card lies in front and covers half of the others, so these are shown without a number.
CardSide sideShown(const PrizeSample& prize, bool isInFront) {
    // Tested first, so that a secret prize stays hidden even when it lies in front.
    if (prize.isSecret) return CardSide::Secret;
    if (isInFront) return CardSide::Face;
    return std::holds_alternative<ThingCard>(prize.card) ? CardSide::Back : CardSide::Small;
}

}  // namespace

Vec2 PrizeNote::sizeOf(Kind kind) { return lookOf(kind).size; }

PrizeNote::PrizeNote(Game& game, Kind kind, const std::string& title,
                     const std::vector<PrizeSample>& prizes) {
    const Look& look = lookOf(kind);
    const float width = look.size.x - 31;
    add<Panel>(game.pictures.get("note"), look.size);
    addAt<Text>({0, look.titleY}, title,
                game.texts.brown(kind == Kind::Wave ? 30 : 22, Face::Title).fitted(width));
    if (kind == Kind::Wave)
        addAt<Text>({0, look.titleY + 27}, game.texts.getText("waves"),
                    game.texts.brown(18).fitted(width));
    if (kind == Kind::Stage) addAt<Image>({0, STAR_Y}, game.pictures.get("star"), 0.7F);
    // Runs backwards because later nodes lie on top and the first card belongs in front. The index
    // is signed so that it can fall below 0, which also ends the loop at once if there are no
    // prizes.
    for (int i = static_cast<int>(prizes.size()) - 1; i >= 0; --i) {
        const PrizeSample& prize = prizes[i];
        const bool isInFront = i == 0;
        const float fromMiddle = stepsFromMiddle(look, i, prizes.size());
        const auto card = addAt<CardModel>(look.cards + look.step * fromMiddle, game, prize.card,
                                           sideShown(prize, isInFront));
        card->rotation = look.turn * fromMiddle;
        if (prize.isSecret) continue;
        // The record is copied, since the caller's list of prizes may be gone by the time of the
        // tap.
        card->onTap([&game, record = prize.card] { game.stage.add<CardInfoMenu>(game, record); });
    }
}

// The initialisers build on each other in the order in which the members are declared: `step_`
// needs `size_`, and the scroller needs `step_` and `notes_`. It has to read the member, because
// the parameter has been moved from.
PrizeStrip::PrizeStrip(Game& game, float width, PrizeNote::Kind kind, std::vector<Note> notes)
    : Scoped(game.scope),
      game_(game),
      kind_(kind),
      size_(PrizeNote::sizeOf(kind)),
      step_(size_.x + GAP),
      notes_(std::move(notes)),
      strip_(add<Scroller>(
          game, Vec2{std::min(width, step_ * static_cast<float>(notes_.size())), size_.y + 4},
          Axis::X)) {
    const float length = step_ * static_cast<float>(notes_.size());
    strip_->setLength(length);
    // Notes for ten days are 10 * 146 = 1460 long, so in a width of 800 the strip starts at its
    // end. If all notes fit, the scroller shrinks to their length and nothing moves.
    if (length > width) {
        strip_->jumpTo(length);
        scope.after(ms(500), [strip = strip_.get()] { strip->slideTo(0, ms(2000)); });
    }
    showNotes();
    scope.every(frames(1), [this] { showNotes(); });
}

void PrizeStrip::showNotes() {
    // Both edges are measured in notes. With a step of 146, an offset of 300 and a view of 800
    // they are about 2.05 and 7.53, so notes 2 to 7 are shown. The limits on `first` and `end`
    // keep the indices valid if the offset goes past either end.
    const float leftEdge = strip_->offset() / step_;
    const float rightEdge = leftEdge + strip_->window.width() / step_;
    const int first = std::max(0, static_cast<int>(leftEdge));
    const int end = std::min(static_cast<int>(notes_.size()), static_cast<int>(rightEdge) + 1);
    const auto isOutOfView = [first, end](const auto& indexAndNote) {
        return indexAndNote.first < first || indexAndNote.first >= end;
    };
    // The nodes must leave the strip before their entries are erased, because `shown_` is how they
    // are found.
    for (const auto& indexAndNote : shown_)
        if (isOutOfView(indexAndNote)) indexAndNote.second->removeSelf();
    std::erase_if(shown_, isOutOfView);
    for (int i = first; i < end; ++i) {
        // Looking up a new index inserts an empty `Ref`, which is then filled through this
        // reference.
        Ref<Node>& note = shown_[i];
        if (note) continue;
        const Vec2 place{step_ * (static_cast<float>(i) + 0.5F), size_.y / 2 + 2};
        note = strip_->content->addAt<PrizeNote>(place, game_, kind_, notes_[i].title,
                                                 notes_[i].prizes);
        if (notes_[i].onTap) note->onTap(notes_[i].onTap);
    }
}

}  // namespace ravel
