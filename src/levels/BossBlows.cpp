#include "levels/BossBlows.h"

#include "battle/Waves.h"
#include "battle/ai/States.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "services/constants/DamageType.h"

namespace ravel::levels {
namespace {

/// True if no enemy except `giant` is left and none will come.
bool isLast(const GameUnit& giant) {
    const Waves& waves = giant.battle.waves();
    return waves.currentWave() > waves.waveCount() &&
           std::ranges::none_of(giant.battle.manArray(), [&giant](const GameUnit* man) {
               return man != &giant && man->team == TEAM_ENEMY && !man->isDead;
           });
}

/// If the giant is the last enemy and nobody hurts it for two minutes, it walks off the field.
/// Otherwise the battle might never end.
Task leaveUnhurt(GameUnit& giant) {
    constexpr int CHECK_PERIOD = 30, MAX_CALM = 3600;
    constexpr double LEAST_WOUND = 0.01;  // share of its full health
    // The states of a unit that only walks and fights. The giant's skills are left out, because
    // they might lead the giant back onto the field.
    static const std::vector<std::string> WALKER{"AttackState", "MoveToMelleState",
                                                 "MoveLineState"};
    double health = giant.hp;
    for (int calm = 0; calm < MAX_CALM; calm += CHECK_PERIOD) {
        co_await ticks(CHECK_PERIOD);
        if (giant.isDead) co_return;
        const bool isUnhurt = giant.hp > health - LEAST_WOUND * giant.maxHp;
        if (isLast(giant) && isUnhurt) continue;
        health = giant.hp;
        calm = 0;
    }
    giant.unitAiManager.setBase(std::make_shared<AIManager>(makeStates(giant, WALKER)));
}

}  // namespace

Token markDanger(GameEngine& battle, Vec2 place, const DangerRing& ring) {
    const auto mark =
        battle.effects.createAnimation(*battle.mcBackContainer, "anim/Danger", place, {ring.scale});
    mark->alpha = ring.alpha;
    battle.scope.tweenFrom(mark, ticks(ring.time), {.scale = 3, .alpha = 0.1F});
    return {mark.get(), [mark](void*) { mark->removeSelf(); }};
}

void burst(GameEngine& battle, Vec2 place, float radius, double damage) {
    const UnitQuery near{
        .centre = place, .radius = radius, .team = UnitQuery::EVERYBODY, .count = 100};
    bigBumCommand(battle, near, [damage](GameUnit& man) {
        man.haveDemage({.damage = damage, .damageType = DamageType::MAGIC});
    });
    battle.createEffect("effBangOB", place, {.facing = battle.visualRandom.sign()});
    battle.playSound("sndBarrelExplosion");
}

bool crush(GameEngine& battle, Vec2 place) {
    const UnitQuery under{.centre = place,
                          .radius = 25,
                          .team = UnitQuery::EVERYBODY,
                          .isHarts = false,
                          .count = 100};
    return bigBumCommand(battle, under, [](GameUnit& man) {
        AddBlood(man).squash(man.position());
        man.deleteIt();
    });
}

GameUnit& sendGiant(GameEngine& battle, int type, int side) {
    const float aside = GW / 2 + 100 + battle.game.screen.INDENT;
    const Vec2 outside = SCREEN_CENTRE + Vec2{aside * static_cast<float>(side), 0};
    GameUnit& giant = *battle.createMan({.type = type, .position = outside});
    giant.pointToStay = {513, 443};
    battle.scope.start(leaveUnhurt(giant));
    return giant;
}

}  // namespace ravel::levels
