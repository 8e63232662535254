// Skills of Ulf Bearhat: a sweep of the sword, spikes from the ground, an aura of fire, and a rage
// that grows with his wounds.
#include "battle/commands/Beams.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "skills/Families.h"
#include "skills/heroes/AimedSkill.h"

namespace ravel {
namespace {

constexpr Color RED{1, 0, 0};

/// After a normal swing, the hero swings his sword around himself and hits all enemies near.
class Hero2SplashSpell final : public ActiveSkill {
public:
    Hero2SplashSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {.isAfterSwing = true}),
          damage_(entry.get<double>("damage")),
          radius_(entry.get<float>("radius")) {}

private:
    bool doAttack() override {
        GameEngine& battle = man.battle;
        const Vec2 centre = man.position() + Vec2{30 * static_cast<float>(man.leftOrRight()), 0};
        for (int ring = 1; ring <= RINGS; ++ring)
            battle.scope.after(ticks(2 * ring),
                               [&battle, centre, ring] { spark(battle, centre, ring); });
        battle.scope.after(ticks(10), [this, centre] { hitAround(centre); });
        return true;
    }
    static void spark(GameEngine& battle, Vec2 centre, int ring) {
        const auto number = static_cast<float>(ring);
        for (const RingPoint& point : createRound(centre, 10 + 20 * number, 12, 5 * number)) {
            const Vec2 aside = battle.visualRandom.scatter(2);
            battle.effects
                .createEffect(*battle.mcEffectsContainer, "effCrit", point.place + aside,
                              {.facing = battle.visualRandom.sign()})
                ->alpha = (RINGS + 1 - number) / (RINGS + 1);
        }
    }
    void hitAround(Vec2 centre) {
        createFlash(man.battle, centre, {.scale = 1.5F, .color = RED});
        bigBumCommand(man.battle, {.centre = centre, .radius = radius_, .team = man.team},
                      [this](GameUnit& unit) { man.setDamage(unit, {.damage = damage_}); });
    }

    static constexpr int RINGS = 5;

    const double damage_;
    const float radius_;
};

/// Spikes shoot out of the ground in a line that ends a little behind the target. Enemies near this
/// line are hit by several spikes.
class Hero2LineSpell final : public AimedSkill {
public:
    Hero2LineSpell(GameUnit& man, const Record& entry)
        : AimedSkill(man, entry),
          damage_(entry.get<double>("damage")),
          time_(entry.get<int>("time")),
          radius_(entry.get<float>("radius")) {}

private:
    bool doAttack() override {
        constexpr float STEP = 15;
        GameEngine& battle = man.battle;
        const Vec2 way = target->position() - man.position();
        const Vec2 step = way * (STEP / std::max(1.F, way.length()));
        const int count = static_cast<int>(way.length() / STEP) + 2;
        for (int i = 1; i <= count; ++i) {
            const Vec2 place =
                man.position() + step * static_cast<float>(i) + battle.random.scatter(25);
            battle.scope.after(ticks(i), [this, place] { raiseSpike(place); });
        }
        return true;
    }
    void raiseSpike(Vec2 place) {
        GameEngine& battle = man.battle;
        const float scale = 0.5F + static_cast<float>(battle.visualRandom.real()) / 2;
        battle.effects.createEffect(*battle.mcUnitsContainer, "manEffects/hero4/SpikesEffectSmall",
                                    place, {.scale = scale, .facing = battle.visualRandom.sign()});
        createGroundDust(battle, place, scale);
        createFlash(battle, place, {.scale = 0.5F, .color = BLACK.withAlpha(0.5F)});
        UnitQuery near = groundEnemies(man, radius_);
        near.centre = place;
        bigBumCommand(battle, near, [this](GameUnit& unit) {
            man.setDamage(unit, {.damage = damage_});
            unit.addCast("Stun", {.time = time_});
        });
    }

    const double damage_;
    const int time_;
    const float radius_;
};

/// Burns all enemies near the hero, at regular intervals.
class Hero2FireSpell final : public Spell {
public:
    Hero2FireSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          damage_(roundUp(man.getDemage() * entry.get<double>("damage"))),
          radius_(entry.get<float>("radius")),
          pending_(man.battle.scope) {
        pending_.every(ticks(entry.get<int>("reloading") + 1), [this] { burn(); });
    }

    void remove() override { pending_.clear(); }

private:
    void burn() {
        const UnitQuery around{.centre = man.position(), .radius = radius_, .team = man.team};
        bigBumCommand(man.battle, around, [this](GameUnit& unit) {
            unit.showEffect("emitters/FireStart", unit.data.hartPoint);
            man.setDamage(unit, {.damage = damage_});
        });
    }

    const double damage_;
    const float radius_;
    Scope pending_;
};

/// The more health the hero has lost, the harder he hits, and the better his armour becomes.
class Hero2LifeDamageSpell final : public Spell {
public:
    Hero2LifeDamageSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          damage_(entry.get<double>("damage")),
          armor_(entry.get<double>("armor")),
          magicArmor_(entry.get<double>("magicArmor")) {}

    void update() override {
        const double lost = 1 - man.hp / man.maxHp;
        raise(man.damage, man.damage.base() * damage_ * lost);
        raise(man.armor, (armor_ - man.armor.base()) * lost);
        raise(man.magicArmor, (magicArmor_ - man.magicArmor.base()) * lost);
    }

private:
    /// Raises the value by `by`, but rounds the sum of the base value and `by` down to a whole
    /// number. Changes by other effects aren't rounded.
    void raise(Layered<double>& value, double by) const {
        value.add(this, std::floor(value.base() + by) - value.base());
    }

    const double damage_, armor_, magicArmor_;
};

}  // namespace

void skills::addHero2(BattleKinds& kinds) {
    kinds.spells.add("Hero2SplashSpell", makes<Hero2SplashSpell>);
    kinds.spells.add("Hero2LineSpell", makes<Hero2LineSpell>);
    kinds.spells.add("Hero2FireSpell", makes<Hero2FireSpell>);
    kinds.spells.add("Hero2LifeDamageSpell", makes<Hero2LifeDamageSpell>);
}

}  // namespace ravel
