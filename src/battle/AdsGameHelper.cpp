/*
 * Checks at intervals how far the most dangerous walking enemy still is from its exit. If it is
 * too close, a sign appears there, and a tap on it brings in temporary fighters. `testDanger`
 * drives this: it shows, moves or hides the sign, then schedules its own next run in `watching_`.
 * A tap breaks that chain, and a new one starts after a pause until the permitted number of taps
 * is used up. `model_` is null unless a sign is on offer. The tower loop at the end works
 * independently of the sign.
 */
#include "battle/AdsGameHelper.h"

#include "battle/FieldTouches.h"
#include "battle/ai/UnitOrders.h"
#include "battle/commands/UnitQueries.h"
#include "battle/hud/RoadSigns.h"
#include "battle/towers/Tower.h"
#include "battle/towers/TowerMenu.h"
#include "battle/units/GameUnit.h"
#include "engine/Shape.h"
#include "model/Costs.h"
#include "services/constants/Colors.h"
#include "services/outside/AdNetwork.h"
#include "ui/AdBadge.h"

namespace ravel {
namespace {

constexpr float RADIUS = 44;
/// Minimum distance of the sign from the upper edge of the screen.
constexpr float TOP_MARGIN = 80;
constexpr int TOWER_OFFER_TIME = 900;

Task appear(Scope& scope, Ref<Node> sign) {
    co_await scope.tweenFrom(sign, ms(500), {.scale = 0.1F}, {.ease = Ease::outBack});
    co_await beckon(scope, sign);
}

Task vanish(GameEngine& battle, Ref<Node> sign) {
    co_await battle.scope.tween(sign, ms(500), {.scale = 0.1F}, {.ease = Ease::inBack});
    battle.createEffect("effNinjaBang", sign->position());
    sign->removeSelf();
}

/// Removes a fighter from the field after `time` ticks, unless he is dead by then.
Task serve(GameUnit& man, int time) {
    co_await ticks(time);
    // The reference is still valid if he has died meanwhile, because the battle keeps the objects
    // of dead units too.
    if (man.isDead) co_return;
    GameEngine& battle = man.battle;
    battle.scope.tween(man.mcGuy, ms(200), {.alpha = 0.1F});
    battle.effects.createEffect(*battle.mcUnitsContainer, "effNinjaDust",
                                man.position() + Vec2{0, 2});
    battle.playSound("sndTp");
    co_await ticks(6);
    // He can be killed during the six ticks of fading, so this needs a second check.
    if (!man.isDead) man.deleteIt();
}

}  // namespace

void AdsGameHelper::start(GameEngine& battle) {
    battle.scope.keep(std::make_shared<AdsGameHelper>(battle));
}

AdsGameHelper::AdsGameHelper(GameEngine& battle)
    : battle_(battle),
      rules_(battle.game.costs.battleHelp),
      watching_(battle.scope),
      signScope_(battle.scope) {
    for (const int type : rules_.units)
        battle.effects.preload(battle.game.roster.getData(type).skin);
    testDanger();
}

// ---- danger

GameUnit* AdsGameHelper::nearestToEscape() const {
    return findUnit(battle_, {.order = UnitOrder::Danger,
                              .count = rules_.unitsCount,
                              .noFlying = true,
                              .onlyWalkers = true});
}

void AdsGameHelper::testDanger() {
    const GameUnit* enemy = nearestToEscape();
    const bool isInDanger = enemy && enemy->pointsLeft() < rules_.pointsLeft;
    if (!isInDanger) {
        hideHelp();
    } else if (model_) {
        model_->setPosition(getIconPoint(*enemy));
    } else {
        showHelp(getIconPoint(*enemy));
    }
    // Each run schedules the next, whatever it found. `eventIconTaped` stops the chain by clearing
    // `watching_`.
    watching_.after(ticks(rules_.checkTime - 1), [this] { testDanger(); });
}

Vec2 AdsGameHelper::getIconPoint(const GameUnit& enemy) const {
    const Vec2 exit = enemy.pointToGo->point(enemy.pointToGo->size());
    const ScreenGeometry& screen = battle_.game.screen;
    const Affine toScreen = battle_.touches().zoom.widest();
    // Pulls the road's end inside the margins as seen at the widest zoom, then converts it back,
    // because the sign is a child of a field layer and moves with the ground.
    return toScreen.inverse() * pulledIn(screen, toScreen * exit, screen.INDENT_MIN, TOP_MARGIN);
}

// ---- the sign

void AdsGameHelper::showHelp(Vec2 place) {
    model_ = battle_.scope.own(battle_.mcEffectsContainer->addAt<Group>(place));
    model_->name = "help";
    battle_.room.take(model_, ScreenRoom::Use::Passing);
    const auto disc = model_->add<Shape>(RADIUS, FONT_COLOR1);
    disc->stroke = Color::hex(0xffc93c);
    disc->strokeWidth = 7;
    model_->add<Image>(battle_.game.pictures.get("small/AdsAttack"), 0.9F);
    model_->addAt<Image>({RADIUS * 0.7F, -RADIUS * 0.7F}, battle_.game.pictures.get("plus"), 0.5F);
    onceSeen(signScope_, *model_, [this] { model_->onTap([this] { eventIconTaped(); }); });
    signScope_.start(appear(signScope_, model_));
}

void AdsGameHelper::hideHelp() {
    if (!model_) return;
    // `model_` is reset before the animation, so a tap on the shrinking sign does nothing and
    // `testDanger` can already show a new one. `vanish` holds its own reference and runs in the
    // battle's scope, since `signScope_` is cleared here.
    signScope_.clear();
    const Ref<Group> sign = model_;
    model_ = nullptr;
    sign->name.clear();
    sign->stopTweens();
    battle_.scope.start(vanish(battle_, sign));
}

void AdsGameHelper::eventIconTaped() {
    if (!model_) return;  // the sign is disappearing
    executeMagic();
    hideHelp();
    // Drops the check that is already scheduled, which could bring the sign back during the pause.
    // With a `count` of 2, the first tap resumes the checks after the pause and the second ends
    // them.
    watching_.clear();
    ++count_;
    if (count_ < rules_.count) watching_.after(ticks(rules_.pause - 1), [this] { testDanger(); });
}

void AdsGameHelper::executeMagic() {
    const GameUnit* enemy = nearestToEscape();
    if (!enemy) return;
    const Path road = *enemy->pointToGo;
    const Vec2 exit = road.point(road.size());
    // On a road of length 600 with `pointsLeft` 100, the fighters appear around 600 and walk back
    // to around 500, where an enemy starts to count as dangerous.
    const Vec2 post = road.point(road.size() - rules_.pointsLeft);
    const auto beside = [this](Vec2 place, int spread) {
        return place + battle_.random.scatter(spread);
    };
    for (const int type : rules_.units) {
        // The result is dereferenced at once, so `units` may only contain types that the roster
        // knows.
        GameUnit& man = *battle_.createMan(
            {.type = type, .team = TEAM_PLAYER, .position = beside(exit, rules_.spread)});
        moveCommand(man, beside(post, rules_.targetSpread),
                    {.isStayPoint = true, .isAgresiv = true});
        const int time = rules_.lifeTime + battle_.random.integer(1, rules_.randomTime);
        battle_.scope.start(serve(man, time));
    }
}

// ---- towers

Task AdsGameHelper::towerAdsLoop() {
    for (;;) {
        co_await ticks(battle_.game.costs.NEXT_TOWER_ADS_TIME);
        if (!battle_.game.ads.isReady()) continue;
        if (Tower* tower = getTower()) tower->menu().addAdsIcon(TOWER_OFFER_TIME);
    }
}

/// Considers the towers whose next upgrade is allowed but too expensive for the player. Returns a
/// random one of those with the highest level.
Tower* AdsGameHelper::getTower() const {
    std::vector<Tower*> highest;
    for (const auto& tower : battle_.towerArray()) {
        if (!tower->card() || tower->menu().isMenuShowed()) continue;
        const TowerCard& card = *tower->card();
        const int level = card.currentLevel;
        // With `maxLevel` 3 and four levels on the card, level 3 still passes and level 4 doesn't.
        const bool isAllowed = level <= std::min(card.maxLevel, card.levelCount());
        if (!isAllowed || tower->isCanPay(card, level)) continue;
        // All entries of `highest` share one level, so the first one is enough to compare with.
        // Levels 1, 3, 2, 3 leave the two towers of level 3.
        const int highestLevel = highest.empty() ? level : highest.front()->card()->currentLevel;
        if (level < highestLevel) continue;
        if (level > highestLevel) highest.clear();
        highest.push_back(tower.get());
    }
    return highest.empty() ? nullptr : battle_.visualRandom.pick(highest);
}

}  // namespace ravel
