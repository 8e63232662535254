// Skills of bosses whose death wins the battle: all enemies who are left disappear.
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "engine/ScreenGeometry.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "skills/DeathSkill.h"
#include "skills/Families.h"

namespace ravel {
namespace {

// The query's team is the side that strikes, so `TEAM_PLAYER` selects the player's enemies. They
// are deleted and not hit, so no damage is dealt here.
void winBattle(const GameUnit& boss, int fadeOut) {
    GameEngine& battle = boss.battle;
    const UnitQuery everyone{.centre = boss.position(), .radius = 2 * GW, .team = TEAM_PLAYER};
    bigBumCommand(battle, everyone, [](GameUnit& unit) { unit.deleteIt(); });
    flashScreen(battle, {.alpha = 0.9F, .fadeOut = fadeOut});
    battle.decide(true);
}

// The first shake comes with the deadly hit. After `time` ticks, 65 by default, a flash and a
// weaker shake at the body lead to the victory.
class BossDeathSpell final : public DeathSkill {
public:
    BossDeathSpell(GameUnit& man, const Record& entry)
        : DeathSkill(man), time_(entry.get("time", 65)) {}

private:
    void onKilled(const Hit& /*hit*/) override {
        man.battle.playSound("minotaur_death");
        shaker(man.battle, {.dy = 20});
        man.battle.scope.after(ticks(time_), [this] {
            createFlash(man.battle, man.position());
            shaker(man.battle, {.dy = 10});
            winBattle(man, 300);
        });
    }

    const int time_;
};

// The plainest of these deaths: a sound, then the victory after a fixed 80 ticks.
class OrkBossDeathSpell final : public DeathSkill {
public:
    OrkBossDeathSpell(GameUnit& man, const Record& /*entry*/) : DeathSkill(man) {}

private:
    void onKilled(const Hit& /*hit*/) override {
        man.battle.playSound("orc_boss_death");
        man.battle.scope.after(ticks(80), [this] { winBattle(man, 200); });
    }
};

/// The minotaur's spirit rises from his body. The battle's end waits until the spirit has gone.
class MinotaurDeathSpell final : public DeathSkill {
public:
    MinotaurDeathSpell(GameUnit& man, const Record& /*entry*/) : DeathSkill(man) {}

private:
    void onKilled(const Hit& /*hit*/) override {
        GameEngine& battle = man.battle;
        battle.playSound("minotaur_death");
        // Both shakes come before the spirit, which waits for 120 ticks. `dy` is copied into the
        // lambda, because the loop's variables are gone when it runs.
        for (const auto& [time, strength] : {std::pair{65, 6.F}, {113, 4.F}})
            battle.scope.after(ticks(time),
                               [&battle, dy = strength] { shaker(battle, {.dy = dy}); });
        battle.scope.start(rise(man));
    }

    static Task rise(GameUnit& man) {
        GameEngine& battle = man.battle;
        // Lives in the coroutine's frame, so the connection ends with this task. That matters
        // because the lambda below refers to the local `end`.
        Scope listening(battle.scope);
        Token end;
        // Connected before the first wait, so that the end is also held if the battle is won in
        // some other way before the spirit appears.
        battle.won.connect(listening, [&] { end = battle.holdEnd(); });
        co_await ticks(120);

        const auto spirit = battle.scope.own(
            battle.effects.createAnim(*battle.mcEffectsContainer, "AngelBoss", man.position()));
        spirit->xScale *= static_cast<float>(man.leftOrRight());
        // Counts one frame per tick and stops 2 short: a clip of 40 frames is changed after 38
        // ticks, before it runs out.
        co_await ticks(spirit->numFrames() - 2);

        spirit->setSequence(ANIM_RUN);
        winBattle(man, 300);
        co_await battle.scope.tween(spirit, ticks(90), {.y = spirit->y - 100});
        // `spirit->y` is read again after the first tween, so the spirit rises by 100 + 25 = 125
        // in all and fades only on the last part.
        co_await battle.scope.tween(spirit, ticks(30), {.y = spirit->y - 25, .alpha = 0.1F});
        spirit->removeSelf();
    }
};

}  // namespace

void skills::addBossDeaths(BattleKinds& kinds) {
    kinds.spells.add("BossDeathSpell", makes<BossDeathSpell>);
    kinds.spells.add("OrkBossDeathSpell", makes<OrkBossDeathSpell>);
    kinds.spells.add("MinotaurDeathSpell", makes<MinotaurDeathSpell>);
    // The spirit's figure is first needed at the death, so it is named here for preloading.
    kinds.preloads["MinotaurDeathSpell"] = {.figures = {"AngelBoss"}};
}

}  // namespace ravel
