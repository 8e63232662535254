#include "screens/cards/Reel.h"

#include "engine/Shape.h"
#include "services/Localization.h"
#include "ui/CardModel.h"

namespace ravel {
namespace {

constexpr float STEP = 176;
constexpr float CARD_SCALE = 1.25F;
constexpr int TICKS_PER_CARD = 3;
constexpr int START_TIME = 60;  ///< ticks in which the reel speeds up
constexpr int STOP_TIME = 30;   ///< ticks in which it stops
constexpr int SWING = 5;  ///< cards that pass while the reel speeds up, and again while it stops
/// A tap can stop the reel as soon as the card with this number has reached the middle.
constexpr int FIRST_STOP = 2;
constexpr Vec2 HINT{140, 54};

}  // namespace

Reel::Reel(Game& game, const std::vector<CardRecord>& cards, int place)
    : Scoped(game.scope, SIZE),
      game_(game),
      startPlace_((place - 1) % static_cast<int>(cards.size()) + 1) {
    isScrolling = true;
    for (const CardRecord& card : cards) {
        cards_.push_back(add<CardModel>(game, card, CardSide::Small));
        cards_.back()->setScale(CARD_SCALE);
    }
    onTap([this] {
        if (hint_) stop();
    });
    turnTo(0);
}

void Reel::turnTo(float passedCards) {
    passedCards_ = passedCards;
    const auto count = static_cast<float>(cards_.size());
    for (std::size_t i = 0; i < cards_.size(); ++i) {
        const auto place = static_cast<float>(i + 1);
        const float fromMiddle = place - static_cast<float>(startPlace_) + passedCards;
        const float wholeTurns = std::round(fromMiddle / count);
        cards_[i]->y = STEP * (fromMiddle - count * wholeTurns);
        cards_[i]->isVisible = std::abs(cards_[i]->y) < STEP * 1.5F;
    }
}

void Reel::spin() {
    turning_ = scope.eachStep(ticks(0), [this](Step step) {
        const float startShare = std::min(1.F, static_cast<float>(step.time) / START_TIME);
        const float ticksAtFullSpeed = static_cast<float>(std::max(0, step.time - START_TIME));
        turnTo(SWING * ease(Ease::inBack, startShare) + ticksAtFullSpeed / TICKS_PER_CARD);
    });
    const int count = static_cast<int>(cards_.size());
    // The reel turns from card `startPlace_` back towards card 1. While it speeds up, SWING cards
    // pass. This is how many more pass until card FIRST_STOP is in the middle.
    int cardsToFirstStop = startPlace_ - SWING - FIRST_STOP;
    if (cardsToFirstStop <= 0) cardsToFirstStop += count;
    waiting_ = scope.after(ticks(START_TIME + TICKS_PER_CARD * cardsToFirstStop),
                           [this] { allowStopping(); });
}

void Reel::allowStopping() {
    const auto hint = addAt<Group>({0, SIZE.y / 2 - HINT.y / 2 - 6});
    hint->add<Shape>(HINT, BLACK.withAlpha(0.7F), 10.F);
    hint->add<Text>(game_.texts.getText("tapToStop"),
                    game_.texts.light(20).wrapped(HINT.x - 8).evened().fitted(HINT.x - 8, HINT.y));
    hint_ = hint;
    waiting_ = scope.after(ticks(60 + game_.random.integer(1, 90)), [this] { stop(); });
}

void Reel::stop() {
    hint_->removeSelf();
    hint_ = nullptr;
    turning_.cancel();
    waiting_.cancel();
    const float start = passedCards_;
    const float end = std::floor(passedCards_) + SWING;
    const int count = static_cast<int>(cards_.size());
    const int endIndex = (startPlace_ - 1 - static_cast<int>(end)) % count;
    const int endPlace = (endIndex + count) % count + 1;
    stopping.emit(endPlace);
    scope.animate(ticks(STOP_TIME),
                  [this, start, end](float share) { turnTo(std::lerp(start, end, share)); },
                  {.ease = Ease::outBack});
    scope.after(ticks(STOP_TIME + 2), [this, endPlace] {
        startPlace_ = endPlace;
        turnTo(0);
        stopped.emit();
    });
}

}  // namespace ravel
