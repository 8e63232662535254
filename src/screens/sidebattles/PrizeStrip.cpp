#include "screens/sidebattles/PrizeStrip.h"

#include "engine/Image.h"
#include "engine/Text.h"
#include "screens/cards/CardInfoMenu.h"
#include "services/Localization.h"
#include "ui/CardModel.h"

namespace ravel {
namespace {

constexpr float TITLE_Y = 26 - PrizeNote::SIZE.y / 2;
constexpr Vec2 CARD{0, 16};
/// Six of them fit into a start window.
constexpr float STEP = PrizeNote::SIZE.x + 10;

/// The first one lies in front, in the middle of an odd number.
struct Lying {
    float x, rotation;
};
Lying lyingOf(std::size_t card, std::size_t count) {
    if (count == 1 || (count == 3 && card == 0)) return {0, 0};
    const bool isLeft = count == 3 ? card == 1 : card == 0;
    return isLeft ? Lying{-9, -6} : Lying{9, 6};
}

}  // namespace

PrizeNote::PrizeNote(Game& game, const std::string& title, const std::vector<PrizeSample>& prizes) {
    add<Panel>(game.pictures.get("note"), SIZE);
    addAt<Text>({0, TITLE_Y}, title, game.texts.brown(22, Face::Title).fitted(SIZE.x - 31));
    for (std::size_t i = prizes.size(); i-- > 0;) {
        const PrizeSample& prize = prizes[i];
        const auto [x, rotation] = lyingOf(i, prizes.size());
        // The one in front covers the level of those behind.
        const CardSide face = i > 0 ? CardSide::Small : CardSide::Face;
        const CardSide side = prize.isSecret ? CardSide::Secret : face;
        const auto card = addAt<CardModel>(CARD + Vec2{x, 0}, game, prize.card, side);
        card->rotation = rotation;
        if (prize.isSecret) continue;
        card->onTap([&game, record = prize.card] { game.stage.add<CardInfoMenu>(game, record); });
    }
}

PrizeStrip::PrizeStrip(Game& game, float width, std::vector<Note> notes)
    : Scoped(game.scope),
      game_(game),
      notes_(std::move(notes)),
      strip_(add<Scroller>(
          game,
          Vec2{std::min(width, STEP * static_cast<float>(notes_.size())), PrizeNote::SIZE.y + 4},
          Axis::X)) {
    const float length = STEP * static_cast<float>(notes_.size());
    strip_->setLength(length);
    if (length > width) {
        strip_->jumpTo(length);
        scope.after(ms(900), [strip = strip_.get()] { strip->glideTo(0); });
    }
    showNotes();
    scope.every(frames(1), [this] { showNotes(); });
}

void PrizeStrip::showNotes() {
    const float left = strip_->offset() / STEP;
    const int first = std::max(0, static_cast<int>(left));
    const int last = std::min(static_cast<int>(notes_.size()),
                              static_cast<int>(left + strip_->window.width() / STEP) + 1);
    std::erase_if(shown_, [&](const auto& note) {
        const bool isGone = note.first < first || note.first >= last;
        if (isGone) note.second->removeSelf();
        return isGone;
    });
    for (int i = first; i < last; ++i) {
        Ref<Node>& note = shown_[i];
        if (note) continue;
        const Vec2 place{STEP * (static_cast<float>(i) + 0.5F), PrizeNote::SIZE.y / 2 + 2};
        note = strip_->content->addAt<PrizeNote>(place, game_, notes_[i].title, notes_[i].prizes);
        if (notes_[i].onTap) note->onTap(notes_[i].onTap);
    }
}

}  // namespace ravel
