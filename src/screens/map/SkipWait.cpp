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
/// After these there are none for a while.
constexpr int FILMS_IN_A_ROW = 3;

}  // namespace

SkipWait::SkipWait(Game& game, const NodeData& place, const WaitRules& rules, Look look,
                   Answers answers)
    : Scoped(game.scope),
      game_(game),
      place_(place),
      rules_(rules),
      look_(std::move(look)),
      answers_(std::move(answers)),
      hadFilm_(game.ads.isReady()) {
    show();
    game.shared<PayDoors>().missed.connect(scope, [this] { show(); });
}

void SkipWait::show(bool isAdLeaving) {
    removeChildren();
    const Seconds left = rules_.left(game_, place_);
    if (left == 0) {
        const Callback over = answers_.over;
        removeSelf();
        return over();
    }
    // It and its clock are in their place together.
    addAt<Countdown>(look_.countdown + Vec2{Countdown::CLOCK_ROOM / 2, 0}, game_,
                     game_.data.getTime() + left, scope.guard([this] { show(); }))
        ->addClock();

    const bool hasFilm = isAdLeaving || (hadFilm_ && rules_.filmPause(game_, place_) == 0);
    const Caption words{.back = "btn-gold", .text = look_.text, .width = BUTTON_WIDTH};
    const auto payment =
        addAt<BtnNew>({hasFilm ? -BUTTON_X : 0, look_.buttonsY}, game_, words, answers_.pay);
    payment->addCost("gem", rules_.price(game_, place_));
    payment->name = "pay";
    if (!hasFilm) return;
    const Caption minutes{
        .back = "btn-blue",
        .icon = "watch-film",
        .text = game_.texts.getText("time_minus_min", {game_.costs.ADS_SKIP_TIME}),
        .width = BUTTON_WIDTH};
    const bool isLast = films_ == FILMS_IN_A_ROW - 1;
    const auto shorten = [](Game& game, const std::string& place, auto change, bool isLastFilm) {
        change(game, game.levels.getLevelDataFile(place), isLastFilm);
    };
    const auto button = addAt<AdButton>({BUTTON_X, look_.buttonsY}, game_, minutes, look_.placement,
                                        Deed(Grant(shorten, place_.name, rules_.shorten, isLast),
                                             scope, [this, isLast] { showFilm(isLast); }));
    if (!isAdLeaving) {
        button->name = "film";
        return;
    }
    button->allow(false);
    scope.tween(button, ms(500), {.scale = 0.1F}, {.ease = Ease::inBack}).then([this] {
        game_.effects.createEffect(*parent(), "effNinjaBang", {BUTTON_X, look_.buttonsY});
        show();
    });
}

void SkipWait::showFilm(bool isLast) {
    const bool isOver = rules_.left(game_, place_) == 0;
    if (!isOver) films_ = isLast ? 0 : films_ + 1;
    answers_.filmSeen(films_);
    // In the window, since this may be over now.
    game_.effects.createEffect(*parent(), "effGoldStars", look_.countdown);
    show(isLast && !isOver);
}

}  // namespace ravel
