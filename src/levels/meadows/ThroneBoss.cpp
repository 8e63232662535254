// The last battle of the meadows, against King Gorm. He throws fireballs from a ledge, comes back
// as a giant behind the hills, and finally fights on the road.
#include <deque>

#include "battle/Waves.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "levels/BossBlows.h"
#include "levels/UnitTypes.h"
#include "levels/meadows/Giant.h"
#include "levels/meadows/Meadows.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/constants/DamageType.h"
#include "services/events/BattleEvents.h"

namespace ravel::levels {
namespace {

constexpr Vec2 LEDGE{645, 106};
/// Makes the king paler while he is far away.
constexpr float HAZE = 0.3F;
/// The wave in which the king loses his throne and comes down to fight.
constexpr int LAST_ACT = 12;
constexpr int DIALOGUE_WAVE = 3;

/// A number of fireballs, with a pause of `rest` ticks after each.
struct Volley {
    int fireBalls;
    int rest = 0;
};

class OrcKing {
public:
    explicit OrcKing(GameEngine& battle);

    /// Performs the king's acts one after another. Each wave may add one.
    Task playActs();
    void startWave(int wave);
    Task greet();
    void loseThrone();

private:
    Task actInWave(int wave);
    Task createDialog();

    // How the king gets from place to place.
    void showBoss(Group& layer, Vec2 place, std::string_view clip);
    Task setBosOnTron();
    Task jumpBoss();
    Task createBackBoss();
    Task createFallBossDown();
    Task createFallBossUp();
    Task setBossOnPlace(bool isRecalled);
    void removeBoss();
    Handle boast(std::string_view key);

    Task startAttack();
    Task throwFireBalls(Volley volley);
    Task createFireBall();
    /// Jumps from the throne to the ledge, throws the fireballs and jumps back.
    Task visitLedge(Volley volley);
    /// The king jumps behind the hills, the giant performs `part`, and the king returns to his
    /// throne.
    Task callGiant(Task (*part)(Giant& giant));
    Task showBigBoss(Task (*part)(Giant& giant));
    Task landBehindHills();

    GameEngine& battle_;
    Ref<Group> bossLevel_;
    std::vector<Ref<Node>> throne_;
    Ref<BoneSprite> sBoss_;
    std::deque<int> pendingActs_;
    Token bossAwaited_;  // held until the king has come down for good
};

OrcKing::OrcKing(GameEngine& battle) : battle_(battle) {
    bossLevel_ = battle.scope.own(battle.mcBackContainer->add<Group>());
    // Adds the field's picture a second time, but without the sky. The king appears behind this
    // picture, so that the hills hide him.
    battle.scope.own(battle.mcBackContainer->addAt<Image>(
        SCREEN_CENTRE, battle.game.pictures.sequence("bigBoss", "front").front()));
    for (const int frame : {1, 2}) {
        const Vec2 place = THRONE + Vec2{0, frame == 1 ? -1.F : 1.F};
        const auto part = battle.scope.own(
            battle.effects.createSprite(*battle.mcUnitsContainer, "anim/Tron", place));
        part->setFrame(frame);
        throne_.push_back(part);
    }
}

Task OrcKing::greet() {
    co_await ticks(30);
    boast("storyLevel10_ork");
}

/// The king says a text, unless he is away. The bubble is above his raised hand.
Handle OrcKing::boast(std::string_view key) {
    constexpr float HEIGHT = 680;  // with his raised hand, in the units of his figure
    if (!sBoss_) return {};
    return say(battle_, Speaker(sBoss_, {0, -HEIGHT * sBoss_->yScale}), key);
}

void OrcKing::loseThrone() {
    for (const Ref<Node>& part : throne_) part->removeSelf();
}

void OrcKing::startWave(int wave) {
    if (wave == LAST_ACT) {
        bossAwaited_ = battle_.waves().awaitBoss();
        pendingActs_.clear();  // if the player has called waves early, older acts are skipped
    }
    if (wave == DIALOGUE_WAVE) {
        battle_.scope.start(createDialog());
    } else {
        pendingActs_.push_back(wave);
    }
}

Task OrcKing::playActs() {
    co_await setBosOnTron();
    int wave = 0;
    while (wave != LAST_ACT) {
        co_await until([this] { return !pendingActs_.empty(); });
        wave = pendingActs_.front();
        pendingActs_.pop_front();
        co_await actInWave(wave);
    }
}

// ---- acts of the giant

Task firstVisit(Giant& giant) {
    co_await giant.crashScreen();
    co_await giant.hitSomeOne();
    co_await giant.laugh();
    co_await giant.wait(90);
    co_await giant.hitSomeOne();
    co_await giant.wait(90);
}

Task bringPresents(Giant& giant) {
    co_await giant.laugh();
    co_await giant.bringSomeGuys({SMALL_ORC, SMALL_ORC, SMALL_ORC});
    co_await giant.wait(150);
    co_await giant.crashScreen();
    co_await giant.bringSomeGuys({ARMOURED_ORC});
    co_await giant.wait(60);
    co_await giant.bringSomeGuys({SMALL_ORC, SMALL_ORC, SMALL_ORC});
    co_await giant.laugh();
    co_await giant.bringSomeGuys({ARMOURED_ORC});
    co_await giant.slapSomeOne();
}

Task spitFire(Giant& giant) {
    co_await giant.crashScreen();
    co_await giant.wait(30);
    co_await giant.hitSomeOne();
    co_await giant.wait(60);
    co_await giant.fireSomeOne();
    co_await giant.wait(60);
    co_await giant.fireSomeOne();
    co_await giant.crashScreen();
    co_await giant.wait(60);
    co_await giant.bringSomeGuys({ARMOURED_ORC, ARMOURED_ORC});
    co_await giant.wait(30);
}

Task bringAnArmy(Giant& giant) {
    co_await giant.slapSomeOne();
    co_await giant.laugh();
    for (int load = 0; load < 2; ++load)
        co_await giant.bringSomeGuys({SNEAKY_ORC, SNEAKY_ORC, SNEAKY_ORC});
    for (int turn = 0; turn < 2; ++turn) {
        co_await giant.wait(150);
        co_await giant.crashScreen();
        co_await giant.bringSomeGuys({ARMOURED_ORC, ARMOURED_ORC});
        co_await giant.wait(30);
        co_await giant.bringSomeGuys({ARMOURED_ORC, ARMOURED_ORC});
    }
}

Task bringMinotaurs(Giant& giant) {
    co_await giant.crashScreen();
    co_await giant.fireSomeOne();
    co_await giant.wait(60);
    co_await giant.fireSomeOne();
    co_await giant.laugh();
    co_await giant.bringSomeGuys({SMALL_MINOTAUR, SMALL_MINOTAUR});
    co_await giant.crashScreen();
    for (int ball = 0; ball < 3; ++ball) co_await giant.fireSomeOne();
    co_await giant.laugh();
}

/// Smashes the throne, then attacks almost nonstop.
Task loseTemper(Giant& giant) {
    co_await giant.crashTron();
    co_await giant.laugh();
    co_await giant.bringSomeGuys({ARMOURED_ORC, ARMOURED_ORC});
    co_await giant.wait(60);
    co_await giant.fireSomeOne();
    co_await giant.wait(60);
    for (int turn = 0; turn < 2; ++turn) co_await giant.crashScreen();
    for (int turn = 0; turn < 2; ++turn) co_await giant.fireSomeOne();
    co_await giant.laugh();
    co_await giant.crashScreen();
    for (int turn = 0; turn < 3; ++turn) co_await giant.fireSomeOne();
    co_await giant.laugh();
    co_await giant.crashScreen();
    co_await giant.hitSomeOne();
    co_await giant.slapSomeOne();
    co_await giant.hitSomeOne();
    co_await giant.laugh();
    co_await giant.crashScreen();
    for (int turn = 0; turn < 2; ++turn) co_await giant.hitSomeOne();
    co_await giant.laugh();
}

// ---- the waves

Task OrcKing::actInWave(int wave) {
    switch (wave) {
        case 2:
            co_await ticks(150);
            co_await visitLedge({.fireBalls = 3, .rest = 150});
            co_await ticks(600);
            co_await visitLedge({.fireBalls = 3, .rest = 150});
            break;
        case DIALOGUE_WAVE: co_await callGiant(firstVisit); break;
        case 5:
            co_await jumpBoss();
            co_await createBackBoss();
            co_await throwFireBalls({.fireBalls = 5, .rest = 90});
            co_await callGiant(bringPresents);
            break;
        case 6:
            co_await ticks(600);
            co_await visitLedge({.fireBalls = 5, .rest = 90});
            break;
        case 7:
            co_await jumpBoss();
            co_await showBigBoss(bringPresents);
            co_await createBackBoss();
            co_await throwFireBalls({.fireBalls = 3});
            co_await callGiant(spitFire);
            break;
        case 8:
            co_await ticks(450);
            co_await jumpBoss();
            co_await createBackBoss();
            co_await throwFireBalls({.fireBalls = 3, .rest = 30});
            co_await callGiant(bringAnArmy);
            break;
        case 10:
            co_await ticks(450);
            co_await callGiant(bringMinotaurs);
            break;
        case LAST_ACT:
            co_await jumpBoss();
            co_await showBigBoss(loseTemper);
            co_await setBossOnPlace(true);
            co_await createBackBoss();
            co_await throwFireBalls({.fireBalls = 5});
            co_await setBossOnPlace(false);
            break;
        default: break;
    }
}

Task OrcKing::visitLedge(Volley volley) {
    co_await jumpBoss();
    co_await createBackBoss();
    co_await throwFireBalls(volley);
    co_await jumpBoss();
    co_await setBosOnTron();
}

Task OrcKing::callGiant(Task (*part)(Giant& giant)) {
    co_await jumpBoss();
    co_await showBigBoss(part);
    co_await setBosOnTron();
}

Task OrcKing::showBigBoss(Task (*part)(Giant& giant)) {
    co_await createFallBossDown();
    {
        Giant giant(battle_, *bossLevel_);
        co_await giant.rise();
        co_await part(giant);
        co_await giant.leave();
    }
    co_await createFallBossUp();
}

/// The king and the hero boast about their entrances, and everybody laughs.
Task OrcKing::createDialog() {
    const auto answer = [this](std::string_view key) {
        if (GameUnit* hero = firstHero(battle_)) return say(hero, key);
        GameUnit* unit = findUnit(battle_, {.centre = SCREEN_CENTRE,
                                            .radius = GW,
                                            .isFriend = true,
                                            .order = UnitOrder::Shuffled,
                                            .count = 1});
        return say(unit, key);
    };
    co_await boast("storyLevel10_dialog_b1");
    co_await boast("storyLevel10_dialog_b2");
    co_await answer("storyLevel10_dialog_h1");
    co_await boast("storyLevel10_dialog_b3");
    answer("storyLevel10_dialog_h2");
    for (GameUnit* man : findUnits(battle_, {.centre = SCREEN_CENTRE,
                                             .radius = GW,
                                             .team = UnitQuery::EVERYBODY,
                                             .order = UnitOrder::Shuffled,
                                             .count = 10})) {
        const int laugh = battle_.visualRandom.integer(1, 3);
        battle_.scope.after(ticks(30 + 10 * battle_.visualRandom.integer(3, 10)),
                            [man, laugh] { say(man, "lol" + std::to_string(laugh)); });
    }
    co_await ticks(90);
    // Added only now, so that the act of wave 3 begins after the dialogue.
    pendingActs_.push_back(DIALOGUE_WAVE);
}

// ---- the king's places

void OrcKing::removeBoss() {
    if (!sBoss_) return;
    const Ref<BoneSprite> figure = sBoss_;
    sBoss_.reset();
    figure->removeSelf();
}

void OrcKing::showBoss(Group& layer, Vec2 place, std::string_view clip) {
    removeBoss();
    sBoss_ = battle_.scope.own(battle_.effects.createAnim(layer, "OrkBoss", place, clip));
}

Task OrcKing::setBosOnTron() {
    showBoss(*battle_.mcEffectsContainer, THRONE, ANIM_STAY);
    sBoss_->playOnce("fallDown", "seat");
    co_await clipEnd(sBoss_);
}

Task OrcKing::jumpBoss() {
    battle_.playSound("orc_boss_out");
    if (sBoss_) sBoss_->playOnce("jump");
    co_await ticks(43);
    removeBoss();
}

Task OrcKing::createBackBoss() {
    showBoss(*bossLevel_, LEDGE, ANIM_STAY);
    sBoss_->setScale(sBoss_->yScale / 2);
    sBoss_->xScale *= -1;
    sBoss_->exposure = HAZE;
    sBoss_->playOnce("fallDown");
    co_await clipEnd(sBoss_);
}

/// After a jump into the sky, the king is seen far away, as he falls behind the hills.
Task OrcKing::createFallBossDown() {
    showBoss(*bossLevel_, {GW / 2, -50}, "fall");
    sBoss_->setScale(sBoss_->yScale * 0.8F);
    sBoss_->exposure = HAZE;
    co_await battle_.scope.tween(sBoss_, ticks(60), {.y = GH / 2});
    removeBoss();
    battle_.scope.start(landBehindHills());
    co_await ticks(30);
}

Task shineRays(GameEngine& battle, Ref<Group> layer) {
    Random& visualRandom = battle.visualRandom;
    for (int ray = 0; ray < 10; ++ray) {
        co_await ticks(1);
        const auto light = battle.effects.createEffect(
            *layer, "light/YellowLight", {GW / 2 + visualRandom.offset(-20, 20), -10},
            {.rotation = 180, .facing = visualRandom.sign()});
        light->yScale *= 0.75F + 0.5F * static_cast<float>(visualRandom.real());
    }
}

Task OrcKing::landBehindHills() {
    battle_.playSound("orc_boss_appear");
    flashScreen(
        battle_,
        {.alpha = 0.3F, .fadeIn = 200, .hold = 300, .fadeOut = 600, .parent = bossLevel_.get()});
    battle_.scope.start(shineRays(battle_, bossLevel_));
    Random& visualRandom = battle_.visualRandom;
    for (int beat = 0; beat < 10; ++beat) {
        co_await ticks(2);
        shaker(battle_, {.dy = 4});
        for (const char* effect : {"effGLightOB", "effBossSmoke"}) {
            const auto cloud = battle_.effects.createEffect(
                *bossLevel_, effect, {GW / 2 + visualRandom.offset(-60, 60), 256},
                {.rotation = visualRandom.offset(-20, 20)});
            cloud->yScale *= 0.75F + 0.5F * static_cast<float>(visualRandom.real());
        }
    }
}

/// The king, seen far away, jumps up from behind the hills and out of the picture.
Task OrcKing::createFallBossUp() {
    showBoss(*bossLevel_, SCREEN_CENTRE, "fall");
    sBoss_->setScale(sBoss_->yScale * 0.8F);
    sBoss_->exposure = HAZE;
    co_await battle_.scope.tween(sBoss_, ticks(60), {.y = -100});
    removeBoss();
}

/// The king lands on a road, where units can hit him. If `isRecalled`, he leaves after losing half
/// his health; otherwise he stays to the end.
Task OrcKing::setBossOnPlace(bool isRecalled) {
    const auto [road, point] = drawLanding(battle_);
    showBoss(*battle_.mcUnitsContainer, road.point(point), "fallDown");
    co_await clipEnd(sBoss_);
    removeBoss();
    GameUnit& king = *battle_.createMan(
        {.type = ORC_KING, .position = road.point(point), .way = road, .currentPoint = point + 1});
    const UnitQuery near{
        .centre = king.position(), .radius = 75, .team = UnitQuery::EVERYBODY, .count = 100};
    bigBumCommand(battle_, near, [&king](GameUnit& man) {
        king.setDamage(man, {.damage = 50, .damageType = DamageType::MAGIC});
    });
    shaker(battle_);
    if (!isRecalled) {
        bossAwaited_.reset();
        co_return;
    }
    // Waits until the king has lost half his health. He may also be dead, because some attacks kill
    // at once.
    co_await until([&king] { return king.isDead || king.hp < king.maxHp / 2; });
    const Vec2 feet = king.position();
    king.deleteIt();
    showBoss(*battle_.mcUnitsContainer, feet, ANIM_STAY);
    co_await jumpBoss();
}

// ---- the king's fireballs

Task OrcKing::throwFireBalls(Volley volley) {
    for (int ball = 0; ball < volley.fireBalls; ++ball) {
        co_await startAttack();
        if (volley.rest > 0) co_await ticks(volley.rest);
    }
}

Task OrcKing::startAttack() {
    battle_.playSound("orc_boss_shot_prepare");
    battle_.scope.start(createFireBall());
    sBoss_->playOnce(ANIM_CAST);
    co_await clipEnd(sBoss_);
}

Task OrcKing::createFireBall() {
    constexpr int FLIGHT = 90;
    co_await ticks(70);
    const GameUnit* target = findUnit(battle_, {.centre = SCREEN_CENTRE,
                                                .radius = GW,
                                                .team = TEAM_ENEMY,
                                                .order = UnitOrder::Shuffled,
                                                .count = 1});
    if (!target || !sBoss_) co_return;
    battle_.playSound("orc_boss_shot");
    const Vec2 goal = target->position();
    const Vec2 start = sBoss_->position() - Vec2{15.5F, 21};
    const Token mark = markDanger(battle_, goal);
    const auto ball = battle_.scope.own(battle_.effects.createAnimation(
        *battle_.mcFireBallsLevel, "anim/BBossBall", start, {0.1F}));
    battle_.scope.tween(ball, ticks(FLIGHT), {.x = goal.x},
                        {.ease = goal.x < start.x ? Ease::linear : Ease::inQuart});
    co_await battle_.scope.tween(ball, ticks(FLIGHT), {.y = goal.y, .scale = 0.6F},
                                 {.ease = Ease::inQuart});
    burst(battle_, goal, 75, 25);
    ball->removeSelf();
}

}  // namespace

void throneBoss(GameEngine& battle, Scope& scope) {
    const auto king = std::make_shared<OrcKing>(battle);
    scope.keep(king);
    Observer& observer = battle.game.observer;
    observer.addEventListener(
        scope, START_WAVE, [&king = *king](const WaveStart& start) { king.startWave(start.wave); });
    observer.addEventListener(scope, REMOVE_TRON, [&king = *king] { king.loseThrone(); });
    goatGag(battle, scope);
    scope.start(king->playActs());
    scope.start(king->greet());
}

}  // namespace ravel::levels
