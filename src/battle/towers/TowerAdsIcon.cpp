/*
 * Builds the icon and then checks in `update` whether the offer still holds: the tower is compared
 * with the level remembered at creation, the icon follows the tower, and the countdown is
 * rewritten. A tap pauses the battle and starts the ad. The level is given in the callback
 * afterwards, which reads the tower's card afresh. Once `isHiding_` is set, taps and further
 * changes of visibility are ignored.
 */
#include "battle/towers/TowerAdsIcon.h"

#include "engine/Shape.h"
#include "model/levels/BattleSetup.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/constants/Colors.h"
#include "services/outside/AdNetwork.h"
#include "ui/Ads.h"

namespace ravel {
namespace {

constexpr float TOUCH_RADIUS = 50;
constexpr Vec2 PLATE{60, 32};

}  // namespace

// The tower must have a card, because its level is read here. `TowerMenu::addAdsIcon` checks this
// first.
TowerAdsIcon::TowerAdsIcon(Tower& tower, int time)
    : Scoped(tower.battle.scope), tower_(tower), level_(tower.card()->currentLevel) {
    Game& game = tower.battle.game;
    name = "film for a tower";
    add<TouchArea>(TOUCH_RADIUS);
    const auto disc = add<Shape>(30.F, FONT_COLOR1);
    disc->stroke = INK_COLOR;
    disc->strokeWidth = 3;
    const auto arrow = add<Image>(game.pictures.get("upgrade"), 0.7F);
    scope.tween(arrow, ms(500), {.y = -10},
                {.ease = Ease::inOutSine, .runs = Motion::FOR_EVER, .isPingPong = true});
    addAt<Image>({-26, -18}, game.pictures.get("mapMenu/win/AdsPlus"), 0.5F);
    addAt<Shape>({0, 42}, PLATE, BLACK.withAlpha(0.7F), 6.F);
    seconds_ = addAt<Text>({0, 42}, "", game.texts.light(20, Face::Counter));
    setTapGuard(TapGuard::HastyPayment);
    onTap([this] { watchAdForLevel(); });
    followTower();
    scope.eachStep(ticks(time), [this, time](Step step) { update(step, time); });
}

void TowerAdsIcon::update(Step step, int time) {
    const auto& card = tower_.card();
    // A missing card or another level makes the offer outdated, so the icon goes at once, without
    // the fade of `hide`.
    if (!card || card->currentLevel != level_) return removeSelf();
    const GameEngine& battle = tower_.battle;
    const bool isOver = step.isEnded || battle.isEnding() || !battle.game.ads.isReady();
    if (isOver) return hide();
    followTower();
    // The division rounds down. The added 1 keeps the text at 1 during the last partial second.
    const int secondsLeft = (time - step.time) / FRAMES_PER_SECOND + 1;
    seconds_->setText(std::to_string(secondsLeft));
}

void TowerAdsIcon::followTower() {
    const GameEngine& battle = tower_.battle;
    const Vec2 place = tower_.mcTower->pointIn(*battle.mcMenuContainer, {0, -110});
    const Rect box = Rect::around(place, {}).grown(TOUCH_RADIUS);
    setPosition(place + box.shiftInto(battle.game.screen.visible()));
}

void TowerAdsIcon::stepAside(bool isAside) {
    if (isHiding_ || isAside_ == isAside) return;
    isAside_ = isAside;
    scope.tween(shared_from_this(), ms(300), {.alpha = isAside ? 0.F : 1.F});
}

void TowerAdsIcon::hide() {
    if (isHiding_) return;
    isHiding_ = true;
    // The callback needs its own reference, because `TowerMenu` drops its one right after calling
    // `hide`.
    const Ref<Node> self = shared_from_this();
    stopTweens();
    tower_.battle.scope.tween(self, ms(300), {.scale = 1.5F, .alpha = 0}).then([self] {
        self->removeSelf();
    });
}

void TowerAdsIcon::watchAdForLevel() {
    if (isHiding_) return;
    GameEngine& battle = tower_.battle;
    // The callback holds the pause, so the battle stands still until the ad has ended.
    watchAd(battle.game, "Rew_TowerGrade",
            Deed::within(battle.scope, [&tower = tower_, pause = battle.pauseGame()] {
                if (!tower.card()) return;
                const TowerCard card = *tower.card();
                // With a `maxLevel` of 5 and 4 levels in the line, the limit is 4. A tower of
                // level 4 has `currentLevel` 5 and gets nothing.
                const int highestLevel = std::min(card.maxLevel, card.levelCount());
                if (card.currentLevel > highestLevel) return;
                tower.setLevel(card, card.currentLevel);
                const GameEngine& battle = tower.battle;
                battle.game.analytics.send(DataSender::TOWER_GRADE_ADS,
                                           {{"level", battle.setup.level}});
            }));
}

}  // namespace ravel
