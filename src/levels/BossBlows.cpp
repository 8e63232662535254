#include "levels/BossBlows.h"

#include "battle/Waves.h"
#include "battle/ai/States.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "services/constants/DamageType.h"
#include "ui/Edges.h"
#include "ui/HealthBar.h"

namespace ravel::levels {
namespace {

/// No other enemy is left, and none will come.
bool isLast(const GameUnit& giant) {
    const Waves& waves = giant.battle.waves();
    return waves.currentWave() > waves.waveCount() &&
           std::ranges::none_of(giant.battle.manArray(), [&giant](const GameUnit* man) {
               return man != &giant && man->team == TEAM_ENEMY && !man->isDead;
           });
}

/// The last one left doesn't keep anybody waiting. As long as somebody hurts him, a minute is all
/// that he can stand; if nobody does, he walks out.
Task endAlone(GameUnit& giant) {
    constexpr int GLANCE = 30, PATIENCE = 60 * GLANCE;
    constexpr double SCRATCH = 0.01;  // of his health
    // Without his skills, which might take him back to his place.
    static const std::vector<std::string> WALKER{"AttackState", "MoveToMelleState",
                                                 "MoveLineState"};
    const Rect field = giant.battle.game.screen.visible();
    const double breath = giant.maxHp / 60;
    double health = giant.hp;
    for (int calm = 0; calm < PATIENCE; calm += GLANCE) {
        co_await ticks(GLANCE);
        if (giant.isDead) co_return;
        if (!isLast(giant) || giant.hp < health - SCRATCH * giant.maxHp) {
            health = giant.hp;
            calm = 0;
        }
        if (!isLast(giant) || calm > PATIENCE / 6 || !field.contains(giant.position())) continue;
        giant.haveDemage({.damage = breath, .damageType = DamageType::PURE});
        health -= breath;
    }
    giant.unitAiManager.setBase(std::make_shared<AIManager>(makeStates(giant, WALKER)));
}

Task watchHealth(GameUnit& boss) {
    Game& game = boss.battle.game;
    Group& layer = *boss.battle.mcMenuContainer;
    Scope shown(boss.battle.scope);
    const auto bar = shown.own(layer.add<HealthBar>(
        game, shown, getManPart(boss.battle, layer, boss.data.skin, "Head"), Color::hex(0xe0503c)));
    bar->name = "boss";
    // On a narrow screen there is only just room between counters and buttons.
    followScreen(game, *bar, [&game, &bar = *bar] {
        const bool isNarrow = game.screen.GWS < 1250;
        bar.setPosition({GW / 2 + (isNarrow ? 128 : 0), 42});
        bar.setScale(isNarrow ? 0.9F : 1);
    });
    for (; !boss.isDead; co_await ticks(0)) bar->show(boss.hp / boss.maxHp);
}

}  // namespace

Token markDanger(GameEngine& battle, Vec2 place, float scale) {
    const auto mark =
        battle.effects.createAnimation(*battle.mcBackContainer, "anim/Danger", place, {scale});
    battle.scope.tweenFrom(mark, ticks(30), {.scale = 3, .alpha = 0.1F});
    return {mark.get(), [mark](void*) { mark->removeSelf(); }};
}

void burst(GameEngine& battle, Vec2 place, float radius, double damage) {
    const UnitQuery near{
        .centre = place, .radius = radius, .team = UnitQuery::EVERYBODY, .count = 100};
    bigBumCommand(battle, near, [damage](GameUnit& man) {
        man.haveDemage({.damage = damage, .damageType = DamageType::MAGIC});
    });
    battle.createEffect("effBangOB", place, {.facing = battle.looks.sign()});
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

void showHealth(GameUnit& boss) { boss.battle.scope.start(watchHealth(boss)); }

GameUnit& sendGiant(GameEngine& battle, int type, int side) {
    const float aside = GW / 2 + 100 + battle.game.screen.INDENT;
    const Vec2 outside = SCREEN_CENTRE + Vec2{aside * static_cast<float>(side), 0};
    GameUnit& giant = *battle.createMan({.type = type, .position = outside});
    giant.pointToStay = {513, 443};
    battle.scope.start(endAlone(giant));
    showHealth(giant);
    return giant;
}

}  // namespace ravel::levels
