// Skills of Thunderbeard: lightning from the sky, lightning that hops between enemies, and a rain
// of bolts. The skill with which he stuns is in towers/Naruto.cpp, because mages have it, too.
#include "battle/ai/AttackCommands.h"
#include "battle/commands/Beams.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "skills/Families.h"
#include "skills/heroes/AimedSkill.h"

namespace ravel {
namespace {

class HeroMageBangSpell final : public AimedSkill {
public:
    HeroMageBangSpell(GameUnit& man, const Record& entry)
        : AimedSkill(man, entry),
          damage_(entry.get<double>("damage")),
          radius_(entry.get<float>("radius")) {}

private:
    /// This skill can also be aimed at invisible enemies and spirits.
    UnitQuery targets() const override {
        UnitQuery query = AimedSkill::targets();
        query.noInvisible = false;
        query.noSpirits = false;
        return query;
    }
    bool doAttack() override {
        GameEngine& battle = man.battle;
        const Vec2 place = target->position();
        battle.effects.createEffect(*battle.mcUnitsContainer, "eff/32LightBang", place,
                                    {.facing = battle.visualRandom.sign()});
        battle.scope.after(ticks(10), [this, place] { strike(place); });
        return true;
    }
    void strike(Vec2 place) {
        createFlash(man.battle, place, {.scale = 1.5F, .color = {1, 0, 0}});
        bigBumCommand(man.battle, {.centre = place, .radius = radius_, .team = man.team},
                      [this](GameUnit& unit) { man.setDamage(unit, {.damage = damage_}); });
    }

    const double damage_;
    const float radius_;
};

/// Some of the hero's hits go on to further enemies, one after another, and become weaker each
/// time.
class HeroMageChainSpell final : public Spell {
public:
    HeroMageChainSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          chance_(entry.get<double>("chance")),
          share_(std::min(1.0, entry.get<double>("damage"))),
          count_(entry.get<int>("count")),
          range_(entry.get<float>("range")),
          effect_(entry.get<std::string>("effect")) {
        if (entry.get<double>("damage") > 1) {
            man.battle.game.log.warning(
                "ERROR SETTING HeroMageChainSpell DAMAGE : damage mast be less then 1");
        }
    }

    /// The other enemies are hit directly, not through `man.setDamage`, which could start another
    /// chain.
    void setDamage(GameUnit& target, const Hit& hit) override {
        if (!man.battle.random.chance(chance_)) return;
        const GameUnit* from = &target;
        Hit jump{.damage = hit.damage, .damageType = hit.damageType};
        int delay = 1;
        for (GameUnit* to : getMultyEnemys(man, target, count_, range_)) {
            if (to == &target) continue;
            jump.damage *= share_;
            man.battle.scope.after(ticks(delay), [this, from, to, jump] {
                createLightJump(effect_, *from, *to);
                to->haveDemage({.damage = roundUp(jump.damage), .damageType = jump.damageType});
            });
            from = to;
            delay += 5;
        }
    }

private:
    const double chance_, share_;
    const int count_;
    const float range_;
    const std::string effect_;
};

/// The hero fires many of his normal shots, each at a random enemy nearby.
class HeroMageUltSpell final : public ActiveSkill {
public:
    HeroMageUltSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {}),
          damage_(entry.get<double>("damage")),
          count_(entry.get<int>("count")),
          range_(entry.get<float>("range")),
          bolt_(man.data.distAttackCommand.value().without("isShowEffect")) {}

private:
    UnitQuery around(int count) const {
        return {.centre = man.position(),
                .radius = range_,
                .team = man.team,
                .count = count,
                .noFlying = true};
    }
    bool hasTarget() override { return countUnits(man.battle, around(count_)) >= 3; }
    bool doAttack() override {
        for (int i = 1; i <= count_; ++i) {
            man.battle.scope.after(ticks(5 * i + man.battle.random.integer(-2, 2)),
                                   [this] { shoot(); });
        }
        return true;
    }
    void shoot() {
        UnitQuery query = around(10);
        query.order = UnitOrder::Shuffled;
        if (GameUnit* unit = findUnit(man.battle, query)) bolt_.execute(man, unit, damage_);
    }

    const double damage_;
    const int count_;
    const float range_;
    const AttackCommand bolt_;
};

}  // namespace

void skills::addHero4(BattleKinds& kinds) {
    kinds.spells.add("HeroMageBangSpell", makes<HeroMageBangSpell>);
    kinds.spells.add("HeroMageChainSpell", makes<HeroMageChainSpell>);
    kinds.spells.add("HeroMageUltSpell", makes<HeroMageUltSpell>);
}

}  // namespace ravel
