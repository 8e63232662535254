// Skills from weapons, from armour, and from cards that strengthen a whole category of units. All
// except `PasivLightSpell` have to do with the hits that a unit deals or takes.
#include "battle/ai/AttackCommands.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/Beams.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "services/constants/Clips.h"
#include "services/constants/DamageType.h"
#include "skills/ActiveSkill.h"
#include "skills/Amount.h"
#include "skills/Families.h"

namespace ravel {
namespace {

// ---- when the unit hits somebody

/// Some hits also give the target a status effect.
class LastingHit : public Spell {
public:
    // The roll stands before `isSpared` in the condition, so a spared target uses up a random
    // number too, and the order of later rolls doesn't depend on who was hit.
    void setDamage(GameUnit& target, const Hit& /*hit*/) override {
        // Flyers are spared at both levels above `Nobody`, spirits only at the highest. With
        // `Flyers`, a spirit that walks is still affected.
        const bool isSpared = (sparing_ != Sparing::Nobody && target.isFlying) ||
                              (sparing_ == Sparing::FlyersAndSpirits && target.isSpirit);
        if (man.battle.random.chance(chance_) && !isSpared) target.addCast(cast_, data_);
    }

protected:
    enum class Sparing { Nobody, Flyers, FlyersAndSpirits };

    LastingHit(GameUnit& man, const Record& entry, std::string_view cast, const CastData& data,
               Sparing sparing = Sparing::Nobody)
        : Spell(man),
          chance_(entry.get<double>("chance")),
          cast_(cast),
          data_(data),
          sparing_(sparing) {}

private:
    const double chance_;
    // This is only a view and owns no text. The subclasses pass string literals, which live as
    // long as the program; a temporary string would leave it dangling.
    const std::string_view cast_;
    const CastData data_;
    const Sparing sparing_;
};

class PoisonAttackSpell final : public LastingHit {
public:
    PoisonAttackSpell(GameUnit& man, const Record& entry)
        : LastingHit(
              man, entry, "Poison",
              {.time = entry.get<int>("time"), .perDamage = entry.get<double>("perDamage")}) {}
};

class PasivBloodSpell final : public LastingHit {
public:
    PasivBloodSpell(GameUnit& man, const Record& entry)
        : LastingHit(man, entry, "Blood",
                     {.time = entry.get<int>("time"), .perDamage = entry.get<double>("perDamage")},
                     Sparing::FlyersAndSpirits) {}
};

class PasivStunEllSpell final : public LastingHit {
public:
    // "time" wins over "stun" if both are present. The inner `get` is an argument, so "stun" is
    // read in either case.
    PasivStunEllSpell(GameUnit& man, const Record& entry)
        : LastingHit(man, entry, "StunElectric",
                     {.time = entry.get("time", entry.get<int>("stun"))}, Sparing::Flyers) {}
};

/// Each hit may burn the target at once, and some set it on fire for a while.
class FireAttackSpell final : public Spell {
public:
    FireAttackSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          damage_(entry.maybe<double>("damage")),
          perDamage_(entry.maybe<double>("perDamage")),
          chance_(entry.get<double>("chance")),
          time_(entry.get<int>("time")) {
        // A value up to 1 is a share of the unit's damage, a larger one is the damage itself. With
        // a unit damage of 30, 0.5 becomes 15, while 5 stays 5. This is worked out once, when the
        // skill is built, so later changes of the unit's damage don't reach it.
        const bool isShare = damage_ && *damage_ <= 1;
        if (isShare) damage_ = roundUp(*damage_ * man.getDemage());
    }

    /// The flame doesn't go through `man.setDamage`, so it doesn't count as another hit.
    void setDamage(GameUnit& target, const Hit& /*hit*/) override {
        // The immediate burn doesn't depend on `chance_`; only the lasting fire below does. Either
        // part is left out if its value is missing from the entry.
        if (damage_) {
            // The call goes straight to the target, so the unit has to be named as the dealer
            // here.
            target.haveDemage(
                {.damage = *damage_, .damageType = DamageType::MAGIC, .dealer = &man});
            target.showEffect("emitters/FireStart", target.data.hartPoint);
        }
        // The roll comes first, so it takes place even if the skill has no lasting fire.
        if (man.battle.random.chance(chance_) && perDamage_)
            target.addCast("Fire", {.time = time_, .perDamage = perDamage_});
    }

private:
    std::optional<double> damage_;
    const std::optional<double> perDamage_;
    const double chance_;
    const int time_;
};

// Heals the unit by an amount based on its own damage value at the moment of the hit. The damage
// that the target really took plays no part.
class PasivVampiricSpell final : public Spell {
public:
    PasivVampiricSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          chance_(entry.get<double>("chance")),
          vampire_(entry.get<double>("vampire")) {}

    void setDamage(GameUnit& /*target*/, const Hit& /*hit*/) override {
        if (man.battle.random.chance(chance_)) man.addHp(amountOf(vampire_, man.getDemage()));
    }

private:
    const double chance_, vampire_;
};

// ---- when the unit is hit

class PoisonBlockSpell final : public Spell {
public:
    PoisonBlockSpell(GameUnit& man, const Record& entry)
        : Spell(man), armor_(entry.get<double>("armor")) {}

    // Removes the poison at each update, so poison given in between can last only until the next
    // one. `haveDamage` weakens the poison hits that still get through.
    void update() override { man.removeCast("Poison"); }
    double haveDamage(const Hit& hit) override {
        // `armor_` is a percentage: with 30, a poison hit of 10 becomes 10 * (1 - 0.3) = 7. Hits
        // of other subtypes pass unchanged.
        return hit.subType == SubType::POISON ? hit.damage * (1 - armor_ / 100) : hit.damage;
    }

private:
    const double armor_;
};

/// Returns a share of some blows to the enemies nearby.
class SpikeSpell final : public Spell {
public:
    SpikeSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          coef_(entry.get<double>("coef")),
          chance_(entry.get<double>("chance")),
          minDamage_(entry.get<double>("above")),
          maxDamage_(entry.get<double>("below")),
          count_(entry.get<int>("count")),
          range_(entry.get<float>("range")) {}

    // The limits apply to the returned share, not to the whole blow, and both are exclusive. With
    // `coef_` 0.5 and limits 2 and 20, a blow of 10 returns 5, but blows of 4 and 40 return
    // nothing, as their shares are exactly 2 and 20. The unit itself still takes the full damage.
    double haveDamage(const Hit& hit) override {
        const double damage = hit.damage * coef_;
        // Returned damage is physical too, so without the test for `RETURN` two units with spikes
        // could answer each other's spikes again and again.
        const bool isReturned = hit.damageType == DamageType::PHYS &&
                                hit.subType != SubType::RETURN && damage > minDamage_ &&
                                damage < maxDamage_;
        if (isReturned && man.battle.random.chance(chance_)) giveBack(damage);
        return hit.damage;
    }

private:
    void giveBack(double damage) const {
        // The striker isn't singled out. Up to `count_` random enemies around the unit are hurt,
        // and a striker who stands beyond `range_` gets nothing back.
        const UnitQuery near{.centre = man.position(),
                             .radius = range_,
                             .team = man.team,
                             .isHarts = false,
                             .order = UnitOrder::Shuffled,
                             .count = count_};
        bigBumCommand(man.battle, near, [&](GameUnit& unit) {
            addBlood(unit, man, 0.5F);
            // The damage bypasses `man.setDamage`, so it doesn't set off the unit's own skills for
            // dealt hits. Each enemy takes the whole share; it isn't divided among them.
            unit.haveDemage(
                {.damage = damage, .damageType = DamageType::PHYS, .subType = SubType::RETURN});
        });
    }

    const double coef_, chance_, minDamage_, maxDamage_;
    const int count_;
    const float range_;
};

// ---- when the unit swings its weapon

/// Some swings have a second effect besides the normal blow.
class SwingSkill : public Spell {
public:
    // Subclasses only supply `strike()`; the timing and the roll are fixed here. The roll is made
    // when the delay has passed, not when the swing begins, so each swing with this clip uses one
    // random number at that later moment.
    void changeAnim(std::string_view clip) final {
        if (clip != ANIM_ATTACK1) return;
        man.battle.scope.after(ticks(attackTime_), [this] {
            if (man.battle.random.chance(chance_)) strike();
        });
    }

protected:
    SwingSkill(GameUnit& man, const Record& entry)
        : Spell(man),
          range(entry.get<float>("range")),
          attackTime_(entry.get<int>("attackTime")),
          chance_(entry.get<double>("chance")) {}

    virtual void strike() = 0;
    // Looks around the point where the blow lands, so the result may be somebody other than
    // `man.currentTarget`. It's null if nobody is in range, and callers have to check for that.
    GameUnit* findVictim() const {
        return findUnit(
            man.battle,
            {.centre = meleePoint(man), .radius = range, .team = man.team, .isHarts = false});
    }

    const float range;

private:
    const int attackTime_;
    const double chance_;
};

class PasivDamageChanceSpell final : public SwingSkill {
public:
    PasivDamageChanceSpell(GameUnit& man, const Record& entry)
        : SwingSkill(man, entry),
          damage_(amountOf(entry.get<double>("damage"), man.getDemage(), /*smallest=*/3)),
          damageType_(readDamageType(entry)) {}

private:
    void strike() override {
        GameUnit* victim = findVictim();
        if (!victim) return;
        // Six splashes of blood follow, each after its own short delay. The delays come from
        // `visualRandom`, so this decoration doesn't use up numbers from `battle.random`, which
        // decides the outcome of the fight.
        for (int i = 0; i < 6; ++i) {
            man.battle.scope.after(ticks(man.battle.visualRandom.integer(2, 8)),
                                   [this, victim] { addBlood(*victim, man, 1); });
        }
        // The damage is dealt at once, before the first splash. It goes through `man.setDamage`,
        // so it counts as a further hit of the unit and can set off skills such as `LastingHit`.
        man.setDamage(*victim, {.damage = damage_, .damageType = damageType_});
    }

    const double damage_;
    const DamageType damageType_;
};

class PasivSplashSpell final : public SwingSkill {
public:
    PasivSplashSpell(GameUnit& man, const Record& entry)
        : SwingSkill(man, entry), damage_(damageOf(entry, man)) {}

private:
    void strike() override {
        const UnitQuery inFront{.centre = meleePoint(man), .radius = range, .team = man.team};
        // Each unit found takes the full `damage_`, however many there are.
        bigBumCommand(man.battle, inFront, [this](GameUnit& unit) {
            addBlood(unit, man, 1);
            man.setDamage(unit, {.damage = damage_});
        });
    }

    const double damage_;
};

/// Lightning that hops from one enemy to the next.
class PasivMultyLightSpell final : public SwingSkill {
public:
    PasivMultyLightSpell(GameUnit& man, const Record& entry)
        : SwingSkill(man, entry),
          damage_(entry.get<double>("damage")),
          lightning_(Record()
                         .with("command", "AtDistMultyLight")
                         .with("count", entry.get<double>("count"))) {}

private:
    void strike() override {
        // Without a victim at the point of the blow there's no lightning, and the swing's roll is
        // spent all the same.
        if (GameUnit* victim = findVictim()) lightning_.execute(man, victim, damage_);
    }

    const double damage_;
    const AttackCommand lightning_;
};

class PandaCritSpell final : public ActiveSkill {
public:
    PandaCritSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {.firstCount = FirstCount::Reloaded, .isAfterSwing = true}),
          chance_(entry.get<double>("chance")),
          crit_(entry.get<double>("crit")) {}

private:
    // No target is looked for here: this step serves as the roll for the critical blow. That's why
    // `doAttack` has to check the target itself.
    bool hasTarget() override { return man.battle.random.chance(chance_); }
    bool doAttack() override {
        GameUnit* target = man.currentTarget;
        // A missing or dead target still counts as a finished attack, whereas `StaffTameSpellOld`
        // returns false for a dead one.
        if (!target || target->isDead) return true;
        for (int i = 0; i < 3; ++i) addBlood(*target, man, 1);
        // The damage is read at the moment of the blow, so current changes count: with a unit
        // damage of 15 and `crit_` 2, the blow deals 30.
        man.setDamage(*target, {.damage = man.getDemage() * crit_});
        return true;
    }

    const double chance_, crit_;
};

// ---- at any time

/// From time to time, lightning strikes a random enemy, however far away he is. If the chosen enemy
/// flies, nobody is hit.
class PasivLightSpell final : public Spell {
public:
    PasivLightSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          reloading_(entry.get<int>("reloading")),
          attackTime_(entry.get<int>("attackTime")),
          damage_(damageOf(entry, man)),
          counter_(man.battle.random.integer(1, reloading_ / 2)) {}

    void update() override {
        // The comparison lets the counter pass `reloading_`, so after a reset to 0 the next strike
        // comes at update `reloading_` + 1, for example 101 for 100.
        if (++counter_ <= reloading_) return;
        counter_ = 0;
        GameEngine& battle = man.battle;
        // The sound comes before the search, so it's heard even if nobody is hit.
        battle.playSound("sndLight");
        GameUnit* victim =
            findUnit(battle, {.team = man.team, .isHarts = false, .order = UnitOrder::Shuffled});
        // The counter has already been reset, so a flyer or an empty field costs the unit this
        // turn, and it waits the full time again.
        if (!victim || victim->isFlying) return;
        // The place is kept as it is now. The bolt, the dust and the flash all appear there, even
        // if the victim walks on during the delay, while the damage still goes to the victim.
        const Vec2 place = victim->position();
        createLineEffect(battle, "eff/25YLight", place - Vec2{0, 200}, place, {.length = 180});
        battle.scope.after(ticks(attackTime_), [this, victim, place] {
            man.setDamage(*victim, {.damage = damage_});
            man.battle.effects.createEffect(*man.battle.mcBackContainer, "effDustBig", place,
                                            {.scale = 0.8F});
            createFlash(man.battle, place);
        });
    }

private:
    const int reloading_, attackTime_;
    const double damage_;
    int counter_;
};

}  // namespace

// The classes above are hidden in an unnamed namespace, so the rest of the program can reach them
// only through these names. A new skill needs its own line here.
void skills::addItemHits(BattleKinds& kinds) {
    kinds.spells.add("FireAttackSpell", makes<FireAttackSpell>);
    kinds.spells.add("PoisonAttackSpell", makes<PoisonAttackSpell>);
    kinds.spells.add("PasivBloodSpell", makes<PasivBloodSpell>);
    kinds.spells.add("PasivStunEllSpell", makes<PasivStunEllSpell>);
    kinds.spells.add("PasivVampiricSpell", makes<PasivVampiricSpell>);
    kinds.spells.add("PoisonBlockSpell", makes<PoisonBlockSpell>);
    kinds.spells.add("SpikeSpell", makes<SpikeSpell>);
    kinds.spells.add("PasivDamageChanceSpell", makes<PasivDamageChanceSpell>);
    kinds.spells.add("PasivSplashSpell", makes<PasivSplashSpell>);
    kinds.spells.add("PasivMultyLightSpell", makes<PasivMultyLightSpell>);
    kinds.spells.add("PandaCritSpell", makes<PandaCritSpell>);
    kinds.spells.add("PasivLightSpell", makes<PasivLightSpell>);
}

}  // namespace ravel
