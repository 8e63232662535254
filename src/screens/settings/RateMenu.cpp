/*
 * Lets the player rate by sliding or tapping on a row of stars; lifting the finger makes the
 * rating final. Touches pass through a guard, `stillTapping_`, then `eventTouch` turns the
 * position into a star, `choose` animates the row and `rate` stores the result. Closing without a
 * rating sets a flag shared through the game, which outlives the window.
 */
#include "screens/settings/RateMenu.h"

#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/outside/Phone.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{700, 400};
// With a width of 700 the step is 100, so `STARS` reaches from -250 to 250 and gives each star an
// equal share.
constexpr float STAR_STEP = (SIZE.x - 200) / 5;
constexpr float STAR_SCALE = 1.45F;
constexpr Rect STARS = Rect::around({0, -78}, {5 * STAR_STEP, 110});
constexpr Duration PAUSE_BEFORE_RATING = ms(1000);

struct RateOnClose {
    bool isDue = false;
};

}  // namespace

void RateMenu::check(Game& game, Callback then) {
    // An empty callback is replaced here, so that both ways below can use it without a check.
    if (!then) then = [] {};
    if (game.data.hasSeen(RATE_DONE)) return then();
    game.stage.add<RateMenu>(game)->closed.connect(std::move(then));
}

bool& RateMenu::showRateOnClose(Game& game) { return game.shared<RateOnClose>().isDue; }

RateMenu::RateMenu(Game& game)
    : Window(game, SIZE, game.texts.getText("rate_game_top_text"), {.isBackdropFirst = true}),
      stillTapping_(scope) {
    // The window may open under a finger that is tapping, which must not press "Later".
    game.stage.spendAllTaps();
    awaitPause();
    // Each touch before the end of the pause starts the second anew. Once the pause is over,
    // touches no longer reset it.
    game.stage.touched.connect(whileOpen, [this](const Touch&) {
        if (!stillTapping_.isEnded()) awaitPause();
    });
    const auto area = body->add<TouchArea>(Rect::around({}, SIZE));
    area->onTouch([this, area = area.get()](const Touch& touch) {
        // Only a finger that came down on the stars can rate; it may leave them afterwards.
        const bool isOnStars = STARS.contains(body->contentToLocal(touch.point));
        const bool mayBegin = isOnStars && stillTapping_.isEnded();
        const bool isRating = touch.isBegan() ? mayBegin : touch.taker == area;
        if (!isRating) return false;
        eventTouch(touch);
        return true;
    });
    for (int i = 0; i < std::ssize(stars_); ++i) {
        const Vec2 place{STAR_STEP * static_cast<float>(i - 2), STARS.centre().y};
        body->addAt<Image>(place, game.pictures.get("star-back"), STAR_SCALE)->name =
            "rate " + std::to_string(i + 1);
        // The bright star starts at scale 0 over its dark background, and `choose` makes it grow.
        stars_[i] = body->addAt<Image>(place, game.pictures.get("star"), 0.F);
    }
    body->addAt<Text>({0, 22}, game.texts.getText("rate_game_small_text"),
                      game.texts.brown(24).wrapped(560).evened().fitted(560, 96));
    const Caption later{.back = "btn-blue", .text = game.texts.getText("b_later")};
    body->addAt<BtnNew>({0, 116}, game, later, [this] { close(); })->name = "b_later";
    addCloseButton()->sound.clear();
    closeOnTouchBeside(Beside::Lifted);
}

void RateMenu::awaitPause() {
    // Clearing drops the timer of the previous touch, which would otherwise end the wait too
    // early.
    stillTapping_.clear();
    stillTapping_.keep(restBeside());
    stillTapping_.after(PAUSE_BEFORE_RATING, [this] { stillTapping_.end(); });
}

void RateMenu::eventTouch(const Touch& touch) {
    constexpr int MIDDLE_STAR = 3;
    const float fromMiddle = body->contentToLocal(touch.point).x / STAR_STEP;
    // At x = 130 the finger is 1.3 steps from the middle, which rounds to 1 and gives star 4. At x
    // = -260 the result is star 0, which is ignored, and the last choice stays.
    const int star = MIDDLE_STAR + roundHalfUp(fromMiddle);
    if (star >= 1 && star <= std::ssize(stars_)) choose(star);
    // A finger lifted beside the stars still rates with the last choice.
    if (touch.isEnded() && choice_ > 0) rate();
}

void RateMenu::choose(int stars) {
    const bool isGrowing = stars > choice_;
    // Just the stars between the old and the new choice move. From 2 to 4, indexes 2 and 3 grow;
    // from 4 to 1, indexes 1 to 3 shrink. The same choice again moves nothing.
    const auto [fewer, more] = std::minmax({stars, choice_});
    for (int i = fewer; i < more; ++i) {
        stars_[i]->stopTweens();
        scope.tween(stars_[i], ms(500), {.scale = isGrowing ? STAR_SCALE : 0},
                    {.ease = isGrowing ? Ease::outBack : Ease::inBack});
    }
    choice_ = stars;
}

void RateMenu::rate() {
    // Must be set before `close`, because `onClose` would otherwise count this as closing without
    // a rating.
    hasRated_ = true;
    game.data.markSeen(RATE_DONE);
    // Saved before the store or the mail opens, since the player may not return to the game from
    // there.
    game.saves.save();
    if (choice_ == 5) {
        bool& isDueOnClose = showRateOnClose(game);
        isDueOnClose = false;
        game.phone.showRating();
    } else if (choice_ < 4) {
        // Four stars lead to neither the store nor a mail.
        game.phone.composeMail({game.settings.supportAddress, "Suggestion for improvement",
                                "I rate you " + std::to_string(choice_) + " stars because:\n"});
    }
    close();
    game.analytics.send(DataSender::RATE_GAME, {{"stars", choice_}});
}

void RateMenu::onClose() {
    if (hasRated_) return;
    bool& isDueOnClose = showRateOnClose(game);
    isDueOnClose = true;
    game.analytics.send(DataSender::RATE_CLOSE);
}

}  // namespace ravel
