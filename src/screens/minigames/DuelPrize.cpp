/*
 * Lays out the prize among four other cards and turns all five over. A tap, or a random pick after
 * a pause, only settles the place: `showAll` puts `prize_` there whichever it is, so the choice
 * can't change the outcome. The remaining places take the first four entries of `others_`, which
 * the constructor has shuffled.
 */
#include "screens/minigames/DuelPrize.h"

#include "services/Localization.h"
#include "services/sound/SoundManager.h"
#include "ui/CardModel.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{720, 300};
constexpr int COUNT = 5;
constexpr float STEP = 120;

}  // namespace

DuelPrize::DuelPrize(Game& game, Result result, std::vector<Card> cards, Card card,
                     const Callback& onClosed)
    : Window(game, SIZE, result == Result::Won ? game.texts.getText("select_card") : "",
             {.isBackdropFirst = true, .backdrop = 300, .sounds = SILENT}),
      result_(result),
      others_(std::move(cards)),
      prize_(std::move(card)) {
    // Removes one copy at most, so a second card equal to the prize can still appear among the
    // others.
    if (const auto own = std::ranges::find(others_, prize_); own != others_.end())
        others_.erase(own);
    if (std::ssize(others_) < COUNT - 1) throw std::logic_error("Four other cards are needed");
    game.random.shuffle(others_);
    for (std::size_t place = 0; place < COUNT; ++place) {
        // `COUNT / 2` is the whole number 2, so the cards lie at -240, -120, 0, 120 and 240.
        const float x = STEP * (static_cast<float>(place) - COUNT / 2);
        cardViews_.push_back(body->addAt<Group>({x, 14}));
        cardViews_.back()->name = "face down " + std::to_string(place + 1);
        cardViews_.back()->add<Image>(game.pictures.get("cards/back/backCOMMON"), 0.5F);
        if (result == Result::Won)
            taps_.push_back(cardViews_.back()->onTap([this, place] { choose(place); }));
    }
    if (onClosed) closed.connect(game.scope, onClosed);
    if (result == Result::Lost) scope.start(loseOne());
}

void DuelPrize::choose(std::size_t place) {
    scope.start(showAll(place));
    // Otherwise a tap on another card would start `showAll` a second time.
    for (const Handle& tap : taps_) tap.cancel();
    taps_.clear();
}

Task DuelPrize::loseOne() {
    co_await ms(game.random.integer(1000, 3000));
    choose(static_cast<std::size_t>(game.random.integer(0, COUNT - 1)));
}

Task DuelPrize::showAll(std::size_t chosen) {
    co_await reveal(chosen, prize_);
    const Ref<Group> card = cardViews_[chosen];
    const float side = result_ == Result::Won ? -1 : 1;
    card->toFront();
    scope.tween(
        card, ms(1000),
        {.x = side * (game.screen.GWS / 2 + 100), .y = card->y + 200, .rotation = side * 720},
        {.ease = Ease::inQuad, .delay = 500});
    // Counts apart from `place`, since the chosen place is skipped: if that is 2, places 0, 1, 3
    // and 4 take entries 0 to 3.
    std::size_t other = 0;
    for (std::size_t place = 0; place < COUNT; ++place) {
        if (place == chosen) continue;
        co_await ms(300);
        scope.start(reveal(place, others_[other]));
        ++other;
    }
    // Nothing waits for the last card, which takes 1000 ms to turn over; this leaves it open for
    // about 500 ms.
    co_await ms(1500);
    close();
}

Task DuelPrize::reveal(std::size_t place, Card card) {
    const Ref<Group> view = cardViews_[place];
    game.sounds.playSound("ui_set_buy_card");
    co_await scope.tween(view, ms(500), {.xScale = 0.01F}, {.ease = Ease::inExpo});
    // The back is swapped for the face while the card is almost too narrow to see.
    view->removeChildren();
    view->add<CardModel>(game, card);
    co_await scope.tween(view, ms(500), {.xScale = 1}, {.ease = Ease::outExpo});
}

}  // namespace ravel
