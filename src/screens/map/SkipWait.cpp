/*
 * Shows how long the player still has to wait at a place, with buttons that shorten the wait for
 * gems or an ad. `show` rebuilds the whole widget from the rules whenever something changes: when
 * the countdown ends, after a late payment and after an ad. Once no time is left, it removes the
 * widget and calls `over`.
 */
#include "screens/map/SkipWait.h"

#include "model/Costs.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "services/Localization.h"
#include "services/outside/AdNetwork.h"
#include "services/state/GameData.h"
#include "ui/Ads.h"
#include "ui/Countdown.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

constexpr float BUTTON_X = 150;
constexpr float BUTTON_WIDTH = 270;
/// After this many ads there are none for a while.
constexpr int ADS_IN_A_ROW = 3;

}  // namespace

SkipWait::SkipWait(Game& game, const NodeData& place, const WaitRules& rules, Look look,
                   Answers answers)
    : Scoped(game.scope),
      game_(game),
      place_(place),
      rules_(rules),
      look_(std::move(look)),
      answers_(std::move(answers)),
      hadAd_(game.ads.isReady()) {
    show();
    game.shared<PayDoors>().paidLate.connect(scope, [this] { show(); });
}

void SkipWait::show(bool isAdLeaving) {
    removeChildren();
    const Seconds left = rules_.left(game_, place_);
    if (left == 0) {
        // Copied first, because removing the widget may destroy it together with `answers_`.
        // Nothing after `removeSelf` may use a member.
        const Callback over = answers_.over;
        removeSelf();
        return over();
    }
    // Centres the countdown together with the clock beside it.
    const Vec2 besideClock = look_.countdown + Vec2{Countdown::CLOCK_ROOM / 2, 0};
    const Seconds end = game_.data.getTime() + left;
    const auto countdown =
        addAt<Countdown>(besideClock, game_, end, scope.whileActive([this] { show(); }));
    countdown->addClock();

    // `hadAd_` was read once in the constructor, so a rebuild doesn't depend on whether an ad is
    // ready at that moment. An ad button that is leaving is shown even though the pause has begun.
    const bool hasAdButton = isAdLeaving || (hadAd_ && rules_.filmPause(game_, place_) == 0);
    // Two buttons of width 270 at -150 and 150 leave a gap of 30; a single one stands in the
    // middle.
    addGemButton(hasAdButton ? -BUTTON_X : 0);
    if (hasAdButton) addAdButton(isAdLeaving);
}

void SkipWait::addGemButton(float x) {
    const Caption caption{.back = "btn-gold", .text = look_.text, .width = BUTTON_WIDTH};
    const auto button = addAt<BtnNew>({x, look_.buttonsY}, game_, caption, answers_.pay);
    button->addCost("gem", rules_.price(game_, place_));
    button->name = "pay";
}

void SkipWait::addAdButton(bool isLeaving) {
    const Caption caption{
        .back = "btn-blue",
        .icon = "watch-film",
        .text = game_.texts.getText("time_minus_min", {game_.costs.ADS_SKIP_TIME}),
        .width = BUTTON_WIDTH};
    const bool isLast = adsInRow_ == ADS_IN_A_ROW - 1;
    // Captures nothing and finds the place by its name, so the reward doesn't need this widget.
    // Only `afterAd` does, and it is bound to the scope.
    const auto shorten = [](Game& game, const std::string& place, auto rule, bool isLastAd) {
        rule(game, game.levels.getLevelDataFile(place), isLastAd);
    };
    const Deed deed(Grant(shorten, place_.name, rules_.shorten, isLast), scope,
                    [this, isLast] { afterAd(isLast); });
    const auto button =
        addAt<AdButton>({BUTTON_X, look_.buttonsY}, game_, caption, look_.placement, deed);
    if (!isLeaving) {
        button->name = "film";
        return;
    }
    // The player has just watched the last ad for now. The button is shown once more, only to
    // shrink and burst.
    button->allow(false);
    scope.tween(button, ms(500), {.scale = 0.1F}, {.ease = Ease::inBack}).then([this] {
        game_.effects.createEffect(*parent(), "effNinjaBang", {BUTTON_X, look_.buttonsY});
        show();
    });
}

void SkipWait::afterAd(bool wasLast) {
    const bool isOver = rules_.left(game_, place_) == 0;
    // While time is left, the count goes 0, 1, 2 and back to 0 after the third ad. If the wait is
    // over, it stays as it was.
    if (!isOver) adsInRow_ = wasLast ? 0 : adsInRow_ + 1;
    answers_.filmSeen(adsInRow_);
    // The effect belongs to the parent, because this widget may be removed in a moment.
    game_.effects.createEffect(*parent(), "effGoldStars", look_.countdown);
    const bool isAdLeaving = wasLast && !isOver;
    show(isAdLeaving);
}

}  // namespace ravel
