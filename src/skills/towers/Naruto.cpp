// Skills of the mages who throw lightning.
#include "battle/ai/AttackCommands.h"
#include "battle/commands/Beams.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/towers/Tower.h"
#include "services/constants/Clips.h"
#include "skills/ActiveSkill.h"
#include "skills/Amount.h"
#include "skills/Families.h"

namespace ravel {
namespace {

/// Some of the mage's hits stun. A hero has this skill, too.
class NarutoStunSpell final : public Spell {
public:
    NarutoStunSpell(GameUnit& man, const Record& entry)
        : Spell(man), chance_(entry.get<double>("chance")), time_(entry.get<int>("time")) {}

    // The roll comes first in the condition, so it is made for flyers and spirits too. Testing
    // them first would change how many rolls battle.random makes.
    void setDamage(GameUnit& target, const Hit& /*hit*/) override {
        if (man.battle.random.chance(chance_) && !target.isFlying && !target.isSpirit)
            target.addCast("StunElectric", {.time = time_});
    }

private:
    const double chance_;
    const int time_;
};

/// When many enemies are near, lightning strikes several of them from the sky.
class NarutoUlt final : public ActiveSkill {
public:
    NarutoUlt(GameUnit& man, const Record& entry)
        : ActiveSkill(
              man, entry,
              {.reloading = 150, .attackTime = 12, .sound = "zeus_skyhit", .isOfTower = true}),
          damage_(damageOf(entry, man)),
          count_(entry.get("count", 6)) {}

private:
    UnitQuery around() const { return {.centre = man.position(), .radius = 500, .team = man.team}; }
    // Four enemies within 500 aren't enough; the cast needs a fifth.
    bool hasTarget() override { return countUnits(man.battle, around()) >= CROWD; }
    void onStart() override { man.parentTower->building().playOnce(ANIM_CAST); }
    bool doAttack() override {
        GameEngine& battle = man.battle;
        UnitQuery query = around();
        query.order = UnitOrder::Shuffled;
        // With nine enemies near and count_ at 6, a random six are struck; with five near, each
        // gets one bolt.
        query.count = count_;
        for (GameUnit* unit : findUnits(battle, query)) {
            // Each bolt draws its own delay, so they fall scattered over about 40 ticks. strike()
            // reads the unit's position only when that delay is over, so the bolt also meets a
            // unit that has walked on.
            battle.scope.after(ticks(battle.random.integer(1, 40)),
                               [this, unit] { strike(*unit); });
        }
        shaker(battle);
        return true;
    }
    void strike(GameUnit& unit) {
        GameEngine& battle = man.battle;
        const Vec2 heart = unit.hartPoint();
        createLineEffect(battle, "light/BlueLight", heart - Vec2{0, 200}, heart);
        // The angle comes from visualRandom, so this ornament takes no number from battle.random,
        // which decides the stuns and delays.
        if (const Ref<Sprite> sparks = unit.showEffect("effEll", unit.data.hartPoint))
            sparks->rotation = battle.visualRandom.offset(1, 360);
        man.setDamage(unit, {.damage = damage_});
        battle.playSound("magic_lightning");
    }

    static constexpr int CROWD = 5;

    const double damage_;
    const int count_;
};

/// The unit's normal shot as a skill, with a reload time of its own.
class DistAttackSpell final : public ActiveSkill {
public:
    DistAttackSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = man.reloading,
                       .castAnim = std::string(ANIM_ATTACK2),
                       .attackTime = man.timeToAttack}),
          shot_(distAttackOf(man)) {
        // Starts the counter at a random point in about the first half of the reload time, so that
        // units built together don't shoot in step. With a reload time of 29 the upper bound is 30
        // / 2 + 2 = 17.
        counter = man.battle.random.integer(1, (rules.reloading + 1) / 2 + 2);
    }

private:
    // Keeps the enemy it finds in target_, which onStart() and doAttack() use without a null
    // check. They may therefore only run after this has returned true.
    bool hasTarget() override {
        target_ = findUnit(man.battle, {.centre = man.position(),
                                        .radius = man.range,
                                        .team = man.team,
                                        .order = UnitOrder::Danger});
        return target_ != nullptr;
    }
    void onStart() override { man.rotateTo(target_->position()); }
    bool doAttack() override {
        // The enemy may have died between the start of the clip and this moment.
        if (target_->isDead) return false;
        shot_.execute(man, target_);
        // With a reload time of 30 and a clip time of 12, 18 ticks remain.
        counter = rules.attackTime;  // the reload time includes the clip
        return false;
    }

    const AttackCommand shot_;
    GameUnit* target_ = nullptr;
};

}  // namespace

void skills::addNaruto(BattleKinds& kinds) {
    kinds.spells.add("NarutoZeroSpell", makesNothing);  // his normal attack hops on by itself
    kinds.spells.add("NarutoStunSpell", makes<NarutoStunSpell>);
    kinds.spells.add("NarutoUlt", makes<NarutoUlt>);
    kinds.spells.add("DistAttackSpell", makes<DistAttackSpell>);
}

}  // namespace ravel
