/*
 * Plays a boss made of one head and two hands, and turns its gestures into kills, fireballs,
 * landed enemies and an event. The actions are coroutines timed in ticks: they start clips, wait
 * for the moment of the blow, then apply the effect, so a wait and its clip have to change
 * together. The actions share the hands and count on finding them at their home points, so they
 * must run one after another. Landing places are drawn from battle.random and mere looks from
 * visualRandom, which keeps changes in looks from shifting the draws that matter.
 */
#include "levels/meadows/Giant.h"

#include "battle/commands/AddBlood.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "levels/BossBlows.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"

namespace ravel::levels {
namespace {

constexpr Vec2 HEAD{GW / 2, 150};
constexpr float DEPTH = 400;   // how far below HEAD the head waits
constexpr float HEIGHT = 600;  // how far above the field the hands wait
constexpr int SLAM_TIME = 32;  // ticks from the start of the clip to the blow
/// Ticks in which the hands move out in the first sway, and back in every sway.
constexpr int SWAY = 30;
constexpr std::string_view SHOUT = "buger";

}  // namespace

Landing drawLanding(GameEngine& battle) {
    const Path road = battle.way.getWay(battle.random.integer(1, battle.way.getLinesCount()));
    // With 100 points, beforeMiddle is 1 to 20 and the landing is point 49 down to 30. The road
    // needs at least three points, because with two the range would be 1 to 0.
    const auto length = static_cast<float>(road.size());
    const int beforeMiddle = battle.random.integer(1, roundHalfUp(length * 0.2F));
    return {road, roundHalfUp(length / 2 - static_cast<float>(beforeMiddle))};
}

// The head starts at y = 150 + 400 = 550 and the hands at y = 400 - 600 = -200, until rise()
// brings them in. head_ is made through scope_, so scope_ must stay declared before it. The hands'
// figures come last because addHand() reads home and side.
Giant::Giant(GameEngine& battle, Group& horizon)
    : battle_(battle),
      scope_(battle.scope),
      left_{.home = {200, 400}, .side = -1},
      right_{.home = {GW - 200, 400}, .side = 1},
      head_(scope_.own(battle.effects.createAnim(horizon, "BossOrkHead", HEAD + Vec2{0, DEPTH}))) {
    left_.figure = addHand(left_);
    right_.figure = addHand(right_);
}

Ref<BoneSprite> Giant::addHand(const Hand& hand) {
    const auto figure = scope_.own(battle_.effects.createAnim(
        *battle_.mcTowersContainer, "BossOrkHand", hand.home - Vec2{0, HEIGHT}));
    // One drawing serves both hands: side -1 mirrors the left one.
    figure->xScale *= static_cast<float>(hand.side);
    return figure;
}

Task Giant::rise() {
    // The marks stand for 90 + 13 = 103 ticks before the hands strike, which gives the player time
    // to react.
    Token leftMark = markDanger(battle_, left_.home);
    Token rightMark = markDanger(battle_, right_.home);
    co_await scope_.tween(head_, ticks(90), {.y = HEAD.y});
    head_->playOnce(SHOUT);
    for (const Hand* hand : {&left_, &right_}) {
        hand->figure->setPosition(hand->home);
        hand->figure->playOnce("show");
    }
    co_await ticks(13);
    shaker(battle_, {.dy = 6});
    killUnits(left_.home);
    killUnits(right_.home);
    // The marks go with the blow, not 19 ticks later when the coroutine ends.
    leftMark.reset();
    rightMark.reset();
    co_await ticks(19);
}

Task Giant::leave() {
    const float outside = 100 + battle_.game.screen.INDENT;
    // This isn't awaited: the hands need 30 ticks and the head 90, so waiting for the head covers
    // both.
    moveBoth(30, {-outside, left_.figure->y + 200}, {GW + outside, right_.figure->y + 200});
    co_await scope_.tween(head_, ticks(90), {.y = head_->y + 250});
}

// ---- his hands

Giant::Hand& Giant::handFor(Vec2 place) {
    // A place exactly in the middle belongs to the left hand.
    if (place.x > GW / 2) return right_;
    return left_;
}

Giant::Hand& Giant::otherHand(const Hand& hand) {
    // Compares addresses, so the argument must be left_ or right_ itself. For a copy of either,
    // the answer would be left_.
    if (&hand == &left_) return right_;
    return left_;
}

Handle Giant::move(const Hand& hand, int time, Vec2 to) {
    return scope_.tween(hand.figure, ticks(time), {.x = to.x, .y = to.y});
}

Handle Giant::moveBoth(int time, Vec2 left, Vec2 right) {
    move(left_, time, left);
    // Both movements take the same time, so the handle of the right one is enough to wait for
    // both.
    return move(right_, time, right);
}

Task Giant::moveHandsBack() { co_await moveBoth(30, left_.home, right_.home); }

void Giant::killUnits(Vec2 place) {
    battle_.playSound("orc_boss_smash");
    // Both teams are hit, so the giant's own troops die too if they stand within 50 of the place.
    const UnitQuery under{
        .centre = place, .radius = 50, .team = UnitQuery::EVERYBODY, .count = 100};
    bigBumCommand(battle_, under, [this](GameUnit& man) {
        AddBlood(man).add(man.position());
        battle_.playSound("sndBrutalDeath");
        man.deleteIt();
    });
}

// Finds one of the player's units, or null if none is within the radius. Callers read its position
// at once and don't use the pointer after a co_await, because the unit may be gone by then.
GameUnit* Giant::nearestTarget(Vec2 place, float radius) {
    return findUnit(battle_, {.centre = place,
                              .radius = radius,
                              .team = TEAM_ENEMY,
                              .order = UnitOrder::Nearest,
                              .count = 1});
}

// ---- his actions

Task Giant::crashScreen() {
    head_->playOnce(SHOUT);
    left_.figure->playOnce("hit");
    co_await ticks(14);
    right_.figure->playOnce("hit");
    // The blows fall at ticks 27 and 40, which is 27 ticks into the left clip and 26 into the
    // right one.
    for (int fist = 0; fist < 2; ++fist) {
        co_await ticks(13);
        shaker(battle_, {.dy = 4});
        battle_.playSound("orc_boss_fist");
    }
    co_await ticks(18);
}

Task Giant::fireSomeOne() {
    head_->playOnce("attack");
    // The balls fly beside the hand movements. Those take 38 + 10 + 10 + 22 + 10 + 30 = 120 ticks,
    // while the balls land at 45 + 60 = 105 and 85 + 60 = 145, so the second one lands during
    // whatever follows this action.
    scope_.start(createFireBall(45, {GW * 3 / 4, GH / 2}));
    scope_.start(createFireBall(85, {GW / 4, GH / 2}));
    const Vec2 left = left_.home, right = right_.home;
    co_await moveBoth(38, left + Vec2{100, 100}, right + Vec2{0, 100});
    co_await moveBoth(10, left + Vec2{-100, -50}, right + Vec2{0, -50});
    co_await ticks(10);
    co_await moveBoth(22, left + Vec2{0, 100}, right + Vec2{-100, 100});
    co_await moveBoth(10, left + Vec2{0, -50}, right + Vec2{100, -50});
    co_await moveHandsBack();
}

Task Giant::createFireBall(int delay, Vec2 aim) {
    constexpr int FLIGHT = 60;
    co_await ticks(delay);
    for (const char* sound : {"orc_boss_spit", "orc_boss_shot"}) battle_.playSound(sound);
    // The target is chosen when the ball is spat, not when the action starts. The goal is then
    // fixed, so a walking unit can escape, and without a target the ball lands on the aim itself.
    const GameUnit* target = nearestTarget(aim, GW / 4);
    const Vec2 goal = target ? target->position() : aim;
    const Token mark = markDanger(battle_, goal);
    const auto ball = scope_.own(battle_.effects.createAnimation(
        *battle_.mcFireBallsLevel, "anim/BBossBall", head_->position() + Vec2{0, 45}, {0.5F}));
    // x is fast at first and y slow at first, which bends the path into an arc. Neither is
    // awaited: the two scale tweens below take 30 + 30 ticks, the whole FLIGHT, so the burst comes
    // just as the ball arrives.
    scope_.tween(ball, ticks(FLIGHT), {.x = goal.x}, {.ease = Ease::outSine});
    scope_.tween(ball, ticks(FLIGHT), {.y = goal.y}, {.ease = Ease::inSine});
    co_await scope_.tween(ball, ticks(FLIGHT / 2), {.scale = 1.5F}, {.ease = Ease::outBack});
    co_await scope_.tween(ball, ticks(FLIGHT / 2), {.scale = 0.5F}, {.ease = Ease::inSine});
    burst(battle_, goal, 50, 50);
    ball->removeSelf();
}

/// His hands sway while he waits. All sways start at once and add up; each is slower than the one
/// before.
Task Giant::wait(int time) {
    // A sway lasts wayThere + SWAY ticks and starts only if it fits. For time = 120 the ways there
    // are 30 and 90, ending at ticks 60 and 120. Below 60 the hands stay still.
    for (int wayThere = SWAY; wayThere + SWAY <= time; wayThere += 2 * SWAY)
        scope_.start(sway(wayThere));
    co_await ticks(time);
}

Task Giant::sway(int wayThere) {
    const float reach = battle_.visualRandom.offset(25, 100);
    // A reach of 60 moves each hand 60 outwards and 30 up.
    const Vec2 up{0, -reach / 2}, aside{reach, 0};
    co_await driftHands(wayThere, left_.home + up - aside, right_.home + up + aside);
    co_await driftHands(SWAY, left_.home, right_.home);
}

Handle Giant::driftHands(int time, Vec2 left, Vec2 right) {
    const auto drift = [&](const Hand& hand, Vec2 to) {
        // The way is measured from where the hand is now, including what other sways have added.
        // The longest sway turns back only after the others have ended, so it brings the hands
        // exactly home.
        const Vec2 way = to - hand.figure->position();
        return scope_.tweenBy(hand.figure, ticks(time), {.x = way.x, .y = way.y});
    };
    drift(left_, left);
    return drift(right_, right);
}

Task Giant::hitSomeOne() {
    const GameUnit* target = findUnit(battle_, {.centre = SCREEN_CENTRE,
                                                .radius = GW,
                                                .team = TEAM_ENEMY,
                                                .order = UnitOrder::Shuffled,
                                                .count = 1});
    if (!target) co_return;
    // The place is fixed here, 90 + 32 = 122 ticks before the blow, so the unit can walk out of it
    // and others can walk in.
    const Vec2 place = target->position();
    const Hand& hand = handFor(place);
    Token mark = markDanger(battle_, place);
    co_await move(hand, 90, place);
    hand.figure->playOnce("attack");
    head_->playOnce("laugh");
    battle_.playSound("orc_boss_laugh");
    co_await ticks(SLAM_TIME);
    shaker(battle_, {.dy = 6});
    killUnits(place);
    mark.reset();
    co_await ticks(27);
    co_await moveHandsBack();
}

Task Giant::bringSomeGuys(std::vector<int> types) {
    const auto [road, point] = drawLanding(battle_);
    const Vec2 place = road.point(point);
    const Hand& carrying = handFor(place);
    const Hand& idle = otherHand(carrying);
    head_->playOnce("say");
    for (const Hand* hand : {&carrying, &idle}) hand->figure->playOnce(ANIM_WAIT);

    Random& visualRandom = battle_.visualRandom;
    // The idle hand moves only for show. Its movements aren't awaited, but they take 60 ticks like
    // those of the carrying hand, so it has arrived when its position is read below.
    move(idle, 60, idle.figure->position() + visualRandom.scatter(100));
    const float outside = 100 + battle_.game.screen.INDENT;
    co_await move(carrying, 60, {carrying.side < 0 ? -outside : GW + outside, 500});
    const GameUnit* unitNearIdle = nearestTarget(idle.figure->position(), GW / 4);
    if (unitNearIdle) move(idle, 60, unitNearIdle->position());
    co_await move(carrying, 60, place);
    carrying.figure->playOnce("drop");
    co_await ticks(8);
    for (const int type : types) {
        // The fall adds 100 to y, so the enemies land up to 40 beside the place and up to 30 above
        // or below it.
        const Vec2 offset{battle_.random.offset(-40, 40), battle_.random.offset(-130, -70)};
        // Runs in the battle's scope, not in the giant's own, because the falling enemies belong
        // to the battle.
        battle_.scope.start(drop(place + offset, type, road, point + 2));
    }
    co_await ticks(31);
    co_await moveHandsBack();
}

// The road is taken by value, so the task keeps its own copy across the wait.
Task Giant::drop(Vec2 from, int type, Path road, int point) {
    const UnitDefinition& data = battle_.game.roster.getData(type);
    // Drawn once and used for both the falling figure and the unit, so the enemy doesn't change
    // its looks on landing.
    const SkinVariants variants =
        battle_.game.animations.getSkinRandomArray(data.skin, battle_.visualRandom);
    const auto figure =
        battle_.effects.createBoneAnimation(*battle_.mcTowersContainer, data.skin, variants);
    figure->setPosition(from);
    figure->setScale(data.scale);
    figure->setSequence(ANIM_STAY);
    figure->setPartVisible("Shadow", false);
    co_await battle_.scope.tween(figure, ticks(8), {.y = from.y + 100});
    figure->removeSelf();
    battle_.createMan({.type = type,
                       .position = figure->position(),
                       .way = road,
                       .currentPoint = point,
                       .skinRandomArray = variants});
    battle_.effects.createEffect(*battle_.mcBackContainer, "effDust", figure->position());
}

Task Giant::laugh() {
    battle_.playSound("orc_boss_laugh");
    head_->playOnce("laugh");
    for (const Hand* hand : {&left_, &right_}) hand->figure->playOnce(ANIM_WAIT);
    co_await ticks(90);
}

Task Giant::crashTron() {
    head_->playOnce("say");
    right_.figure->playOnce(ANIM_WAIT);
    co_await move(left_, 30, THRONE);
    left_.figure->playOnce("attack");
    co_await ticks(SLAM_TIME);
    shaker(battle_, {.dy = 4});
    head_->playOnce("laugh");
    for (const char* sound : {"orc_boss_laugh", "orc_boss_smash"}) battle_.playSound(sound);
    // Sent at tick 30 + 32 = 62, together with the shake, so that the throne goes at the moment of
    // the blow.
    battle_.game.observer.dispatchEvent(REMOVE_TRON);
    co_await ticks(30);
    co_await moveHandsBack();
}

Task Giant::slapSomeOne() {
    const GameUnit* target = nearestTarget(SCREEN_CENTRE, GW);
    if (!target) co_return;
    const Vec2 place = target->position();
    const Hand& hand = handFor(place);
    otherHand(hand).figure->playOnce(ANIM_WAIT);
    co_await move(hand, 30, place);
    constexpr int HAND_COMES_DOWN = 26;  // frame of the clip "drop"
    for (int slap = 0; slap < 5; ++slap) {
        hand.figure->playOnce("drop");
        co_await ticks(5);
        // Jumps ahead in the clip after 5 ticks, which makes a slap last only 12 ticks and all
        // five 60.
        hand.figure->setFrame(HAND_COMES_DOWN);
        co_await ticks(7);
    }
    hand.figure->setSequence(ANIM_STAY);
    head_->playOnce("laugh");
    battle_.playSound("orc_boss_laugh");
    co_await moveHandsBack();
}

}  // namespace ravel::levels
