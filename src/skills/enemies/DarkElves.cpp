// Skills of the dark elves and their creatures: spinning devils, knights who behead, ninjas with a
// flurry of blades, and roots. The last part of the file contains the skills of a brewer, which no
// unit has yet.
#include "battle/commands/AddBlood.h"
#include "battle/commands/Flights.h"
#include "battle/commands/GoreDeaths.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "services/constants/Clips.h"
#include "skills/ActiveSkill.h"
#include "skills/Amount.h"
#include "skills/Families.h"
#include "skills/enemies/Strikes.h"
#include "skills/enemies/Whirl.h"

namespace ravel {
namespace {

/// The devil spins for five seconds and rests for half a minute. While he spins, he counts as a
/// flyer, so nobody can stop him.
class Dl_devilSpinSpell final : public Whirl {
public:
    // The random first step keeps several devils from spinning in time with each other. The figure
    // is hidden until the first call of decideToSpin.
    Dl_devilSpinSpell(GameUnit& man, const Record& entry)
        : Whirl(man, entry.get("range", 40.F), entry.get("perDamage", 30)),
          speed_(entry.get("speed", 2 * man.speed.get())),
          steps_(man.battle.random.integer(1, 12)) {
        man.model->isVisible = false;
    }

    // The clip alone switches flying and speed, so any other clip ends both. Only the difference
    // to the base speed is added: with a base of 40 and a speed_ of 80, this is 40.
    void changeAnim(std::string_view clip) override {
        if (clip == ANIM_RUN_FAST) {
            man.isFlying.set(this, true);
            man.speed.add(this, speed_ - man.speed.base());
        } else {
            man.isFlying.remove(this);
            man.speed.remove(this);
        }
    }
    // Needed if the skill is removed before decideToSpin has shown the figure.
    void remove() override { man.model->isVisible = true; }

private:
    // Counts its own calls and ignores whether anybody is near. The call that switches already
    // returns the new state and sets the count to 0, so a full spin lasts 25 calls and a rest 145.
    // The first spin is shorter: it starts at step 1 to 12 and lasts 23 to 12 calls.
    bool decideToSpin(bool /*isAnybodyNear*/) override {
        constexpr int SPIN = 24, REST = 144;
        const int length = isSpinning_ ? SPIN : REST;
        ++steps_;
        if (steps_ > length) {
            isSpinning_ = !isSpinning_;
            steps_ = 0;
        }
        man.model->isVisible = true;
        return isSpinning_;
    }

    const double speed_;
    int steps_;
    bool isSpinning_ = true;
};

/// The knight's shield protects him while he marches, and stuns enemies. His sword beheads those
/// whom it kills, or would kill with another such blow.
class Dl_knightSpell final : public ActiveSkill {
public:
    Dl_knightSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 150,
                       .attackTime = 13,
                       .firstCount = FirstCount::Reloaded,
                       .cancel = Cancel::Restarts}),
          stun_(entry.get("stun", 120)),
          armor_(entry.get("armor", 50.0)) {}

    // The armour is there only during the running clip. Any other clip, such as a blow or
    // standing, takes it away.
    void changeAnim(std::string_view clip) override {
        if (clip == ANIM_RUN) {
            man.armor.add(this, armor_);
        } else {
            man.armor.remove(this);
        }
    }
    // Compares the target's present hp with the hit: at 30 hp, a hit of 30 beheads, but one of 29
    // doesn't.
    void setDamage(GameUnit& target, const Hit& hit) override {
        const bool isDeadly = target.hp <= hit.damage;
        if (isDeadly) bangManHead(target, {.isLong = true});
    }

private:
    bool hasTarget() override { return findInReach(man) != nullptr; }
    void onStart() override { man.battle.playSound("battle_block"); }
    // Searches again instead of keeping the enemy that hasTarget found, who may have left or died
    // since. If nobody is in reach now, nobody is stunned.
    bool doAttack() override {
        if (GameUnit* unit = findInReach(man)) unit->addCast("Stun", {.time = stun_});
        return true;
    }

    const int stun_;
    const double armor_;
};

/// The ninja makes seven quick cuts. They hit all enemies around him or, during a normal swing, all
/// enemies around his blade.
class Dl_ninjaSpell final : public ActiveSkill {
public:
    // A cut deals a sixth of the record's damage: about 1.67 with the default of 10.
    Dl_ninjaSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(
              man, entry,
              {.attackTime = 16, .firstCount = FirstCount::Reloaded, .cancel = Cancel::Restarts}),
          range_(entry.get("range", 40.F)),
          damage_(entry.get("damage", 10.0) / 6) {}

    // The blade's place takes its x from the fire point and its y from the feet, so it lies on the
    // ground. It is fixed when the swing begins, and the first cut follows 4 ticks later.
    void changeAnim(std::string_view clip) override {
        if (clip != ANIM_ATTACK1) return;
        man.battle.playSound("twister_turtle");
        const Vec2 blade{man.firePoint().x, man.position().y};
        pending.after(ticks(4), [this, blade] { cut(blade, range_); });
    }

private:
    /// Far enough to reach everybody who fights the ninja hand to hand.
    static constexpr float AROUND = MELEE_DISTANCE + 20;

    UnitQuery near(Vec2 place, float radius) const {
        return {
            .centre = place, .radius = radius, .team = man.team, .isHarts = false, .count = 100};
    }
    // Uses the same query as the first cut of doAttack, so the flurry starts only if somebody is
    // within its radius.
    bool hasTarget() override {
        return findUnit(man.battle, near(man.position(), AROUND)) != nullptr;
    }
    // Starts the count anew, whatever an earlier flurry has left in it.
    bool doAttack() override {
        cuts_ = 0;
        cut(man.position(), AROUND);
        return true;
    }
    // Makes one cut and schedules the next, 3 ticks later. The place and radius are copied along,
    // so the cuts don't follow the ninja, but the enemies are looked up anew for each cut: who
    // steps in late gets only the remaining ones.
    void cut(Vec2 place, float radius) {
        bigBumCommand(man.battle, near(place, radius), [this](GameUnit& unit) {
            for (const float scale : {0.6F, 0.3F}) addBlood(unit, man, scale);
            man.setDamage(unit, {.damage = damage_});
            // Must come after setDamage, because only then is it known whether this cut has killed
            // the unit.
            if (unit.isDead) bangManHead(unit, {.isLong = true});
        });
        constexpr int MORE_CUTS = 6;
        ++cuts_;
        // cuts_ is 1 after the first cut and 7 after the last, when it returns to 0 and nothing
        // more is scheduled. From first to last cut, 18 ticks pass.
        if (cuts_ > MORE_CUTS) {
            cuts_ = 0;
        } else {
            pending.after(ticks(3), [=, this] { cut(place, radius); });
        }
    }

    const float range_;
    const double damage_;
    int cuts_ = 0;
};

/// Stuns a random enemy. Roots hold this enemy until the stun is over.
class Dl_witch_stun_spell final : public ActiveSkill {
public:
    Dl_witch_stun_spell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {.reloading = 240, .attackTime = 17, .isDroppedWithUnit = true}),
          range_(entry.get("range", 200.F)),
          damage_(entry.get("damage", 150.0)),
          stun_(entry.get("stun", 150)) {}

private:
    // Also remembers the enemy. doAttack relies on this and must run only after a call that
    // returned true.
    bool hasTarget() override {
        enemy_ = randomEnemy(man, range_);
        return enemy_ != nullptr;
    }
    bool doAttack() override {
        // The enemy may have died during the 17 ticks of the cast. Then neither roots nor sound
        // appear.
        if (enemy_->isDead) return true;
        growRoots(man.battle, enemy_->position(), stun_);
        man.battle.playSound("shaman_voodoo");
        enemy_->addCast("Stun", {.time = stun_});
        man.setDamage(*enemy_, {.damage = damage_});
        return true;
    }

    const float range_;
    const double damage_;
    const int stun_;
    GameUnit* enemy_ = nullptr;
};

// ---- the brewer

/// Returns a query for the enemies on the ground where the unit's blows land.
UnitQuery enemiesInFront(const GameUnit& man) {
    // groundEnemies centres its query on the unit, so the centre is moved to the strike point. The
    // radius of 50 counts from there.
    UnitQuery query = groundEnemies(man, 50);
    query.centre = strikePoint(man);
    return query;
}

/// After some swings, the ground in front of the brewer burns for a while.
class BManBotleSpell final : public ActiveSkill {
public:
    BManBotleSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 300,
                       .castAnim = std::string(ANIM_CAST2),
                       .attackTime = 20,
                       .isAfterSwing = true}),
          chance_(entry.get("chance", 0.2)),
          damage_(damageOf(entry, man)),
          count_(entry.get("count", 10)) {}

private:
    static constexpr int LIFE = 300;

    // Looks for nobody: it only rolls the dice, and by default one try in five succeeds.
    bool hasTarget() override { return man.battle.random.chance(chance_); }
    // The flames of burn are only for show; the damage comes from the flares. These draw from
    // battle.random, while the flames use visualRandom.
    bool doAttack() override {
        Random& random = man.battle.random;
        const Vec2 middle = strikePoint(man);
        for (int i = 0; i < 20; ++i) man.battle.scope.start(burn(man.battle, middle));
        for (int i = 0; i < count_; ++i) {
            const Vec2 place = middle + random.scatter(15);
            // Spreads the flares over the life of the fire. With 10 flares the step is 27 ticks,
            // so the first comes at 1 to 20 and the last at 244 to 263. For any count the last
            // comes before 290, while the flames still burn. A count of 0 never reaches the
            // division.
            const int delay = random.integer(1, 20) + 270 / count_ * i;
            man.battle.scope.after(ticks(delay), [this, place] { flare(place); });
        }
        return true;
    }
    // Takes the battle and a place instead of the skill, so it doesn't touch the skill while it
    // waits.
    static Task burn(GameEngine& battle, Vec2 middle) {
        Random& random = battle.visualRandom;
        const Vec2 place = middle + random.scatter(20);
        const int delay = random.integer(1, 60);
        co_await ticks(delay);
        const auto fire = battle.scope.own(
            battle.effects.createAnimation(*battle.mcUnitsContainer, "anim/GLake", place,
                                           {.scale = 0.7F + random.offset(1, 30) / 100}));
        // Subtracting the delay lets all flames fade together, 300 ticks after the cast: one lit
        // at tick 60 burns for 240 more.
        co_await ticks(LIFE - delay);
        co_await battle.scope.tween(fire, ticks(30), {.alpha = 0.1F});
        fire->removeSelf();
    }
    void flare(Vec2 place) {
        GameEngine& battle = man.battle;
        battle.effects.createLiteEffects(battle.scope, *battle.mcUnitsContainer, "effOSGFire",
                                         place, {.count = 4, .step = 3, .spread = {10, 10}});
        // The unit supplies the side, but the circle of 25 lies around the flare. Enemies are
        // looked up when it flares, so those who come later are hit by later flares only.
        UnitQuery near = groundEnemies(man, 25);
        near.centre = place;
        bigBumCommand(battle, near,
                      [this](GameUnit& unit) { man.setDamage(unit, {.damage = damage_}); });
    }

    const double chance_, damage_;
    const int count_;
};

/// When he is badly wounded, the brewer takes a drink that heals him, and then belches at the
/// enemies in front of him. He does this only once.
class BManHeelSpell final : public ActiveSkill {
public:
    BManHeelSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(
              man, entry,
              {.attackTime = 30, .firstCount = FirstCount::Zero, .cancel = Cancel::Nothing}),
          damage_(entry.get("damage", 100.0)) {}

private:
    // With a maxHp of 200 he drinks below 60 hp, but not at exactly 60.
    bool hasTarget() override { return !hasDrunk_ && man.hp < 0.3 * man.maxHp; }
    // Set when the drink begins, not when it heals, so that he never starts a second one.
    void onStart() override { hasDrunk_ = true; }
    bool doAttack() override {
        man.addHp(man.maxHp, false);
        // The query is built inside the callback, so the belch lands in front of where he stands
        // 45 ticks later. Clearing both flags lets it reach flyers and spirits, too.
        man.battle.scope.after(ticks(45), [this] {
            UnitQuery near = enemiesInFront(man);
            near.noFlying = false;
            near.noSpirits = false;
            bigBumCommand(man.battle, near,
                          [this](GameUnit& unit) { man.setDamage(unit, {.damage = damage_}); });
        });
        return true;
    }

    const double damage_;
    bool hasDrunk_ = false;
};

// Throws a bottle at a random enemy on the ground within 200. It hurts all enemies on the ground
// within 100 of the place where it lands.
class BManMolotSpell final : public ActiveSkill {
public:
    BManMolotSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 300, .castAnim = std::string(ANIM_ATTACK2), .attackTime = 14}),
          damage_(entry.get("damage", 50.0)) {}

private:
    // The shuffled order makes the one unit that findUnit returns a random one. onStart and
    // doAttack use it without a check, so they need a call that returned true.
    bool hasTarget() override {
        UnitQuery query = groundEnemies(man, 200);
        query.order = UnitOrder::Shuffled;
        enemy_ = findUnit(man.battle, query);
        return enemy_ != nullptr;
    }
    void onStart() override { man.rotateTo(enemy_->position()); }
    bool doAttack() override {
        constexpr int FLIGHT = 30;
        GameEngine& battle = man.battle;
        const Ref<Sprite> bottle =
            battle.effects.createAnimation(*battle.mcEffectsContainer, "arrows/Molot",
                                           man.firePoint(), {.facing = man.leftOrRight()});
        // The height of the heart above the feet is added to the place where the enemy is expected
        // in 30 ticks, so the bottle leads a walking target.
        const Vec2 heart = enemy_->hartPoint() - enemy_->position();
        upDownMove(battle.scope, bottle, enemy_->getNextPosition(FLIGHT) + heart, FLIGHT)
            .then([this, bottle] {
                // The callback holds its own reference to the bottle, so its position can still be
                // read after it has left the scene.
                bottle->removeSelf();
                land(bottle->position());
            });
        return true;
    }
    void land(Vec2 place) {
        const UnitQuery near{.centre = place, .radius = 100, .team = man.team, .noFlying = true};
        bigBumCommand(man.battle, near,
                      [this](GameUnit& unit) { man.setDamage(unit, {.damage = damage_}); });
        man.battle.createEffect("effBMBang", place);
    }

    const double damage_;
    GameUnit* enemy_ = nullptr;
};

/// After a swing, the brewer deals a blow that stuns the enemies in front of him.
class BManStunSpell final : public ActiveSkill {
public:
    BManStunSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 300,
                       .castAnim = std::string(ANIM_CAST3),
                       .attackTime = 24,
                       .isAfterSwing = true}),
          damage_(damageOf(entry, man)),
          time_(entry.get("time", 150)) {}

private:
    // With nobody in front, the blow is still made but hits no one. The enemies are looked up now,
    // not when the cast began.
    bool doAttack() override {
        bigBumCommand(man.battle, enemiesInFront(man), [this](GameUnit& unit) {
            unit.addCast("Stun", {.time = time_});
            man.setDamage(unit, {.damage = damage_});
        });
        return true;
    }

    const double damage_;
    const int time_;
};

}  // namespace

// The strings are the keys under which the skills are found, and don't depend on the class names.
void skills::addDarkElves(BattleKinds& kinds) {
    kinds.spells.add("Dl_devilSpinSpell", makes<Dl_devilSpinSpell>);
    kinds.spells.add("Dl_knightSpell", makes<Dl_knightSpell>);
    kinds.spells.add("Dl_ninjaSpell", makes<Dl_ninjaSpell>);
    kinds.spells.add("Dl_witch_stun_spell", makes<Dl_witch_stun_spell>);
    kinds.spells.add("BManBotleSpell", makes<BManBotleSpell>);
    kinds.spells.add("BManHeelSpell", makes<BManHeelSpell>);
    kinds.spells.add("BManMolotSpell", makes<BManMolotSpell>);
    kinds.spells.add("BManStunSpell", makes<BManStunSpell>);
}

}  // namespace ravel
