// Skills of the sea's enemies: ink on which others walk faster, shells, spinning turtles, and a
// frog that spits, shoots and throws bottles.
#include "battle/commands/Flights.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "services/constants/Clips.h"
#include "services/constants/DamageType.h"
#include "skills/ActiveSkill.h"
#include "skills/DeathSkill.h"
#include "skills/Families.h"
#include "skills/enemies/Whirl.h"

namespace ravel {
namespace {

// ---- ink

/// A pool of ink on the ground. It begins to fade about ten seconds after it was last filled up.
struct InkPool {
    // Decides who counts as standing on the ink. Whether a pool is refilled is decided by a
    // separate box in InkSpell::update(), so a change here doesn't alter that.
    static constexpr float RADIUS = 50;

    Ref<Image> ink;
    // Only compared by address, never followed. It stays the unit that laid the pool, even when
    // another one refills it.
    const GameUnit* owner;
    // The running growAndFade() of this pool, kept so that fill() can cancel it.
    Handle life{};
};

/// All pools of a battle, oldest first.
struct InkPools : std::vector<InkPool> {};

// The list belongs to the battle, not to a skill, so all octopuses and all walkers see the same
// pools. Faded ones are dropped at each call, which can move the others: don't keep a pointer or
// iterator to a pool across a call of this.
InkPools& poolsOf(const GameUnit& man) {
    auto& pools = man.battle.shared<InkPools>();
    std::erase_if(pools, [](const InkPool& pool) { return pool.ink->isRemoved(); });
    return pools;
}

// Compares squares, which spares the root: at a distance of 40, 1600 is less than 2500, so the
// unit is on the ink; at exactly 50 it isn't. A unit's own pools don't count for it.
bool isOnInk(const GameUnit& man) {
    return std::ranges::any_of(poolsOf(man), [&](const InkPool& pool) {
        return pool.owner != &man &&
               dist2(man.position(), pool.ink->position()) < InkPool::RADIUS * InkPool::RADIUS;
    });
}

// `ink` is taken by value on purpose: the coroutine lives on after its caller has returned, and
// its own copy keeps the image alive. `scope` is only a reference and has to outlast it.
Task growAndFade(Scope& scope, Ref<Image> ink) {
    co_await scope.tween(ink, ticks(30), {.scale = 0.7F, .alpha = 1});
    // The delay is the pool's real lifetime, between 30 ticks of growing and 30 of fading.
    // Removing the image at the end is what makes poolsOf() drop the pool.
    co_await scope.tween(ink, ticks(30), {.scale = 0.2F, .alpha = 0.1F}, {.delay = 300});
    ink->removeSelf();
}

/// The octopus refills the pool of ink in which it stands, or leaves a new one.
class InkSpell final : public Spell {
public:
    InkSpell(GameUnit& man, const Record& entry)
        : Spell(man), reloading_(entry.get("reloading", 30)) {
        entry.ignore("radius");  // all pools have the same size
    }

    void update() override {
        // Counts up to the limit and acts on the update after it: with the default of 30, ink
        // flows at every 31st update.
        if (++counter_ <= reloading_) return;
        counter_ = 0;
        InkPools& pools = poolsOf(man);
        const auto near = std::ranges::find_if(pools, [this](const InkPool& pool) {
            const Vec2 distance = pool.ink->position() - man.position();
            // The box is wider than it is high. A pool 45 to the side and 20 below is refilled,
            // while one 10 to the side and 40 below is too far, and a new one is laid. The owner
            // isn't asked, so octopuses that walk together share their pools.
            return std::abs(distance.x) < 50 && std::abs(distance.y) < 35;
        });
        if (near != pools.end()) {
            fill(*near);
        } else {
            // The new pool is filled through the reference from emplace_back() at once. That
            // reference mustn't be stored, since a later pool can make the vector move its
            // elements.
            fill(pools.emplace_back(lay()));
        }
    }

private:
    // Returns a pool that is small and almost transparent and has no running task yet. It has to
    // go through fill(), or it would neither grow nor ever disappear.
    InkPool lay() const {
        GameEngine& battle = man.battle;
        Group& ground = *battle.mcBackContainer;
        const std::string look =
            "images/other/Pool_" + std::to_string(battle.visualRandom.integer(1, 4));
        const auto ink = battle.scope.own(
            ground.addAt<Image>(man.position(), battle.game.pictures.get(look + ".png"), 0.1F));
        ink->alpha = 0.1F;
        const Ref<Sprite> bubbles = battle.effects.createAnimation(
            ground, "anim/Bulb", man.position() + battle.visualRandom.scatter(10));
        // The bubbles are a sprite of their own, so without this they would stay on the ground
        // after the ink has gone.
        ink->onRemoved([bubbles] { bubbles->removeSelf(); });
        return {ink, &man};
    }
    void fill(InkPool& pool) const {
        // The old task has to be cancelled first; otherwise its waiting fade would shrink and
        // remove the pool that was just refilled. Then tweens that are under way are stopped, so
        // they don't pull against the new ones. The new task goes on from the present size,
        // without a jump.
        pool.life.cancel();
        pool.ink->stopTweens();
        pool.life = man.battle.scope.start(growAndFade(man.battle.scope, pool.ink));
    }

    const int reloading_;
    int counter_ = 0;
};

// Gives the speed to the unit that has this skill, not to those around it: the octopus only lays
// the ink, and each walker checks for itself.
class InkSpeedSpell final : public Spell {
public:
    InkSpeedSpell(GameUnit& man, const Record& entry)
        : Spell(man), speed_(entry.get("speed", 0.5)) {}

    void update() override {
        if (++counter_ % 6 != 0) return;
        if (isOnInk(man)) {
            // The time of 40 is much longer than the six updates between two checks, so the boost
            // doesn't lapse on the ink. Off the ink, it is taken away at the next check instead of
            // running out.
            man.addCast("SeaSpeedBoost", {.time = 40, .proc = speed_});
        } else {
            man.removeCast("SeaSpeedBoost");
        }
    }

private:
    const double speed_;
    int counter_ = 0;
};

// ---- fish, turtles and shells

/// The corpse bursts after a while.
class FisherDeathSpell final : public DeathSkill {
public:
    FisherDeathSpell(GameUnit& man, const Record& entry)
        : DeathSkill(man), damage_(entry.get("damage", 0.0)), range_(entry.get("range", 80.F)) {}

private:
    void onKilled(const Hit& /*hit*/) override {
        // The burst takes its place from the dead unit, so the corpse mustn't be deleted before
        // these 122 ticks are over.
        constexpr int DELAY = 122;
        man.battle.scope.after(ticks(DELAY), [this] { burst(); });
    }
    void burst() {
        showBurst();
        // Friends of the dead unit are hurt as well. Without "damage" in the entry the value is 0,
        // and the burst is little more than a show.
        bigBumCommand(man.battle,
                      {.centre = man.position(), .radius = range_, .team = UnitQuery::EVERYBODY},
                      [this](GameUnit& unit) { man.setDamage(unit, {.damage = damage_}); });
    }
    void showBurst() const {
        GameEngine& battle = man.battle;
        const Vec2 heart = man.position() + Vec2{0, man.data.hartPoint.y};
        int side = 1;
        for (const std::string_view effect :
             {"effBloodGray2", "effGBSmoke", "effBloodGray1", "effBloodGray1", "effGBSmoke"}) {
            const float scale = 1 + static_cast<float>(battle.visualRandom.real()) / 2;
            const float rotation =
                effect == "effBloodGray1" ? battle.visualRandom.offset(-30, 30) : 0;
            // Flipped before use, so the five effects face -1, 1, -1, 1, -1. The two equal ones in
            // the middle thus face opposite ways; a change of the order in the list can undo that.
            side = -side;
            battle.createEffect(effect, heart,
                                {.scale = scale, .rotation = rotation, .facing = side});
        }
        battle.playSound(popSound(battle));
    }

    const double damage_;
    const float range_;
};

/// Flies surround the unit and hurt all enemies nearby.
class PudgePoisonSpell final : public Spell {
public:
    PudgePoisonSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          range_(entry.get("range", 75.F)),
          damage_(entry.get("damage", 10.0 + 5 * entry.get("level", 1))) {
        man.addEffect("effFlyAnim", {0, -55});
    }

    void update() override {
        // The flies bite at every 31st update. An enemy that passes through quickly can get away
        // unhurt, and nobody is hurt at the moment the unit appears.
        if (++counter_ % 31 != 0) return;
        const UnitQuery near{.centre = man.position(), .radius = range_, .team = man.team};
        bigBumCommand(man.battle, near, [this](GameUnit& unit) {
            unit.showEffect("effDEDPoison", unit.data.hartPoint);
            man.setDamage(unit, {.damage = damage_, .damageType = DamageType::MAGIC});
        });
    }

private:
    const float range_;
    const double damage_;
    int counter_ = 0;
};

/// The turtle spins whenever an enemy is near.
class TurtleSpinSpell final : public Whirl {
public:
    TurtleSpinSpell(GameUnit& man, const Record& entry)
        : Whirl(man, entry.get("range", 60.F), entry.get("perDamage", 30)) {}

private:
    // Whirl does the searching, spinning and hurting, and asks here whether to spin. The answer
    // depends on nothing but the present moment, so the turtle has no pause of its own between
    // spins.
    bool decideToSpin(bool isAnybodyNear) override { return isAnybodyNear; }
};

/// Once its health is low, the creature walks inside its shell: slowly, but with much more armour.
class ShellSlowSpell final : public Spell {
public:
    ShellSlowSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          armor_(entry.get("armor", 0.0)),
          magicArmor_(entry.get("magicArmor", 0.0)),
          pace_(entry.get("speed", 0.5)),
          hpLevel_(entry.get("hpLevel", 0.5)) {}

    /// Closes the shell, but always returns false: this skill is never cast. The code is here
    /// because a stunned unit can't close its shell, and this hook isn't called for stunned units.
    bool isSelect() override {
        // There is no way back: a creature that is healed above the limit stays scared. With 200
        // maximum health and the default level of 0.5, it is scared at 99 but not yet at 100.
        if (isScared_ || man.hp >= man.maxHp * hpLevel_) return false;
        isScared_ = true;
        // This only swaps the running clip. The armour and the slower pace follow in changeAnim(),
        // once the new clip really begins.
        man.anim_run.set(this, std::string(ANIM_RUN_FAST));
        return false;
    }
    void changeAnim(std::string_view clip) override {
        // A key other than `this` is needed because removeLayers() takes away everything stored
        // under a key. With `this`, it would also remove the running clip set in isSelect(), and
        // the shell would open for good.
        const void* shell = &isScared_;  // owns all layers of the closed shell
        // Comes before all else, so the layers don't pile up when the clip starts again, and the
        // speed read below is the one without the shell.
        man.removeLayers(shell);
        // The shell protects only while the creature runs in it. With any other clip, for instance
        // a blow, armour and speed are back to normal.
        if (clip != ANIM_RUN_FAST) return;
        man.armor.set(shell, armor_);
        man.magicArmor.set(shell, magicArmor_);
        // The layer is added to the speed, so it holds the difference: with a speed of 2 and a
        // pace of 0.5 it is 2 * (0.5 - 1) = -1, which leaves 1.
        man.speed.add(shell, man.speed * (pace_ - 1));
        man.anim_death.set(shell, std::string(ANIM_DEATH2));
    }

private:
    const double armor_, magicArmor_, pace_, hpLevel_;
    bool isScared_ = false;
};

// ---- the frog

class FrogBoogerSpell final : public ActiveSkill {
public:
    FrogBoogerSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 30,
                       .castAnim = std::string(ANIM_CAST2),
                       .attackTime = 10,
                       .sound = "triton_burp",
                       .restart = Restart::AtStart,
                       .cancel = Cancel::Nothing}),
          range_(entry.get("range", 50.F)),
          damage_(entry.get("damage", 20.0)),
          perDamage_(entry.get("perDamage", 10.0)),
          time_(entry.get("time", 120)) {}

private:
    // Moves the circle forward by half its radius. With a range of 50, the centre lies 25 ahead,
    // so the circle reaches 75 to the front but still 25 behind the frog.
    UnitQuery inFront() const {
        UnitQuery query = groundEnemies(man, range_, 100);
        query.centre.x += range_ / 2 * static_cast<float>(man.leftOrRight());
        return query;
    }
    // Looks for more than doAttack() can hit: flying units and spirits also provoke the frog to
    // spit, but only those that inFront() accepts are poisoned and hurt.
    bool hasTarget() override {
        UnitQuery anybody = inFront();
        anybody.noFlying = false;
        anybody.noSpirits = false;
        return findUnit(man.battle, anybody) != nullptr;
    }
    bool doAttack() override {
        // The area is searched again at the moment of the spit, so enemies that have left it are
        // spared and newcomers are hit. The result of the command is passed on, not a fixed true
        // as in the other skills here.
        return bigBumCommand(man.battle, inFront(), [this](GameUnit& unit) {
            unit.addCast("Poison", {.time = time_, .perDamage = perDamage_});
            man.setDamage(unit, {.damage = damage_});
        });
    }

    const float range_;
    const double damage_, perDamage_;
    const int time_;
};

/// Base class: throws something to where an enemy stands, and hurts the enemies around that place.
class FrogThrow : public ActiveSkill {
protected:
    // Derived classes choose the clip, its timing and the look of the object; `skin` is only the
    // fallback for entries that don't name one. Range, radius and damage always come from the
    // entry.
    FrogThrow(GameUnit& man, const Record& entry, std::string_view castAnim, int attackTime,
              const std::string& skin)
        : ActiveSkill(man, entry,
                      {.reloading = 30,
                       .castAnim = std::string(castAnim),
                       .attackTime = attackTime,
                       .cancel = Cancel::Nothing}),
          range_(entry.get("range", 100.F)),
          radius_(entry.get("radius", 50.F)),
          damage_(entry.get("damage", 20.0)),
          skin_(entry.get("skin", skin)) {}

    // Final, like onStart(), because toss() relies on the target that is chosen here. Derived
    // classes only decide how to throw and what happens on landing.
    bool hasTarget() final {
        target_ = randomEnemy(man, range_);
        return target_ != nullptr;
    }
    void onStart() final { man.rotateTo(target_->position()); }

    /// Throws the object, and returns it.
    Ref<Sprite> toss(Vec2 from, const Arc& arc) {
        GameEngine& battle = man.battle;
        const Ref<Sprite> thing = battle.effects.createAnimation(
            *battle.mcEffectsContainer, skin_, from, {.facing = man.leftOrRight()});
        // The place is fixed at the throw, so a target that walks on can escape. toss() returns
        // while the object is still in the air, which lets the caller add movements of its own.
        upDownMove(battle.scope, thing, target_->position(), 30, arc).then([this, thing] {
            thing->removeSelf();
            // Taken over for its filter on ground enemies; its centre is then moved from the frog
            // to the landing place. The sprite is already removed, but the captured reference
            // still gives its position.
            UnitQuery near = groundEnemies(man, radius_, 100);
            near.centre = thing->position();
            bigBumCommand(man.battle, near, [this](GameUnit& unit) {
                // Runs before the damage, so the extra effect of the object reaches even a unit
                // that this damage kills.
                hit(unit);
                man.setDamage(unit, {.damage = damage_});
            });
            // Called once for each throw, after all the hits, and also when nobody was hit.
            land(near.centre);
        });
        return thing;
    }

    virtual void hit(GameUnit& /*unit*/) {}
    virtual void land(Vec2 place) = 0;

private:
    const float range_, radius_;
    const double damage_;
    const std::string skin_;
    GameUnit* target_ = nullptr;
};

class FrogDistSpell final : public FrogThrow {
public:
    FrogDistSpell(GameUnit& man, const Record& entry)
        : FrogThrow(man, entry, ANIM_CAST, 16, "arrows/FrogBullet") {}

private:
    bool doAttack() override {
        man.battle.playSound("triton_rocket_start");
        // The offset is mirrored with the frog: 10 to the right when it faces right, 10 to the
        // left otherwise, and 26 up in both cases. onStart() has already turned it to the target.
        const Vec2 mouth{10 * static_cast<float>(man.leftOrRight()), -26};
        toss(man.position() + mouth, {.isRotate = true, .isScale = true, .scale = 1});
        return true;
    }
    // Only for show: the damage has been done by toss() before. The dust goes into the back layer,
    // so it doesn't cover the units.
    void land(Vec2 place) override {
        GameEngine& battle = man.battle;
        battle.createEffect("effBBangOB", place,
                            {.scale = 0.5F, .facing = battle.visualRandom.sign()});
        battle.effects.createEffect(*battle.mcBackContainer, "effDustBig", place,
                                    {.facing = battle.visualRandom.sign()});
        createFlash(battle, place);
        shaker(battle);
        createGroundDust(battle, place);
        battle.playSound("triton_rocket_boom");
    }
};

/// Enemies whom the bottle hits do only half their normal damage for a while.
class FrogBottleSpell final : public FrogThrow {
public:
    FrogBottleSpell(GameUnit& man, const Record& entry)
        : FrogThrow(man, entry, ANIM_ATTACK2, 22, "arrows/FrogBottle"),
          time_(entry.get("time", 120)) {}

private:
    bool doAttack() override {
        const Ref<Sprite> bottle = toss(man.firePoint(), {.isScale = true, .scale = 1});
        const float turn = 180 + man.battle.visualRandom.offset(1, 540);
        // The bottle spins for 28 ticks, a little less than its flight of 30, so the tween is over
        // before the sprite is removed. The turn is always more than 180.
        man.battle.scope.tween(bottle, ticks(28), {.rotation = turn});
        return true;
    }
    void hit(GameUnit& unit) override {
        // The damage is a share that is added to the normal one, so -0.5 turns a blow of 40 into
        // 20. The loop is shown on the unit while the cast lasts.
        unit.addCast("AddDamage",
                     {.time = time_, .damage = -0.5, .loop = "effBangMage", .height = 20});
    }
    // Two flames, mirrored and of different random sizes, lie under the bang because they are
    // created first in the same layer.
    void land(Vec2 place) override {
        GameEngine& battle = man.battle;
        Group& layer = *battle.mcEffectsContainer;
        for (const int side : {-1, 1}) {
            const float scale = 0.5F + static_cast<float>(battle.visualRandom.real()) / 2;
            battle.effects.createEffect(layer, "effBluyFlame", place,
                                        {.scale = scale, .facing = side});
        }
        battle.effects.createEffect(layer, "effBangMage", place,
                                    {.scale = 1.5F, .facing = battle.visualRandom.sign()});
        battle.playSound(popSound(battle));
    }

    const int time_;
};

}  // namespace

// Base classes such as FrogThrow aren't registered, as no unit can have them directly. No units
// are preloaded either, since none of these skills summons one.
void skills::addSea(BattleKinds& kinds) {
    kinds.spells.add("InkSpell", makes<InkSpell>);
    kinds.spells.add("InkSpeedSpell", makes<InkSpeedSpell>);
    kinds.spells.add("FisherDeathSpell", makes<FisherDeathSpell>);
    kinds.spells.add("PudgePoisonSpell", makes<PudgePoisonSpell>);
    kinds.spells.add("TurtleSpinSpell", makes<TurtleSpinSpell>);
    kinds.spells.add("FrogBoogerSpell", makes<FrogBoogerSpell>);
    kinds.spells.add("FrogDistSpell", makes<FrogDistSpell>);
    kinds.spells.add("FrogBottleSpell", makes<FrogBottleSpell>);
    kinds.spells.add("ShellSlowSpell", makes<ShellSlowSpell>);
}

}  // namespace ravel
