// Skills of the minotaur, who charges, jumps, stomps and tosses, and also hits his own side.
// `MinotaurBashSpell` belongs to other heavy units.
#include "battle/ai/States.h"
#include "battle/commands/GoreThrows.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "engine/ScreenGeometry.h"
#include "engine/Shape.h"
#include "services/constants/Clips.h"
#include "skills/Amount.h"
#include "skills/CourseSkill.h"
#include "skills/Families.h"

namespace ravel {
namespace {

/// Where the charge off the field begins, and where the charge back ends.
constexpr Vec2 POST{GW / 2, 440};

// With the screen's left edge at 0, this is x = -100, which `isAway` counts as off the field.
Vec2 lair(const GameUnit& man) { return {man.battle.game.screen.left() - 100, 380}; }

/// True if the minotaur has left the field. Compares with a fixed position instead of the edge of
/// the screen, because the window's width may have changed meanwhile.
bool isAway(const GameUnit& man) { return man.position().x < -50; }

/// Calls `strike` for the units of both sides around `place`, but not for the minotaur himself.
void trample(GameUnit& man, Vec2 place, float radius, int count,
             const std::function<void(GameUnit&)>& strike) {
    const UnitQuery there{.centre = place,
                          .radius = radius,
                          .team = UnitQuery::EVERYBODY,
                          .isHarts = false,
                          .count = count};
    bigBumCommand(man.battle, there, [&](GameUnit& unit) {
        // The query covers both sides and so can find the minotaur himself, who stands at or near
        // its centre. Without this check his own blow would hurt him.
        if (&unit != &man) strike(unit);
    });
}

// One spell serves both directions. A charge that starts at `POST` ends in the lair, and the next
// one starts from there and ends at `POST`, so `isAway` alone tells which way he goes.
class MinotaurRunSpell final : public CourseSkill {
public:
    MinotaurRunSpell(GameUnit& man, const Record& entry)
        : CourseSkill(man, entry,
                      {.reloading = 300,
                       .castAnim = std::string(ANIM_RUN_FAST),
                       .sound = "minotaur_run",
                       .firstCount = FirstCount::Reloaded,
                       .restart = Restart::AtStart,
                       .cancel = Cancel::Nothing,
                       .isStubborn = true}) {}

private:
    /// Nobody could fight the minotaur outside the field, so he charges back at once, without
    /// reloading.
    bool isReloaded() const override { return isAway(man) || ActiveSkill::isReloaded(); }
    // On the field he must first come within 20 of `POST`. An offset of 10 and 10 is about 14 away
    // and will do, but 15 and 15 is about 21 and won't.
    bool hasTarget() override { return isAway(man) || (man.position() - POST).length() < 20; }

    Task course() override {
        constexpr int TIME = 60;
        // Both ends are fixed before the first step. `isAway` changes its answer on the way, when
        // he crosses x = -50, so asking again inside the loop would turn him round.
        const Vec2 from = man.position();
        const Vec2 to = isAway(man) ? POST : lair(man);
        man.freeFromTarget();
        // Counting from 1 to `TIME` makes the last fraction 60 / 60, so he stops exactly on `to`,
        // where the next charge can begin.
        for (int step = 1; step <= TIME; ++step) {
            co_await ticks(0);
            // He can be killed during any wait, and a dead minotaur must not be moved or trample
            // anybody.
            if (man.isDead) co_return;
            // Something else may have changed his clip since the last step, so the running clip is
            // put back.
            if (man.currentAnim != ANIM_RUN_FAST) man.loadSkin(ANIM_RUN_FAST);
            man.loopClip();
            man.rotateTo(to);
            man.setPosition(lerp(from, to, static_cast<float>(step) / TIME));
            // Tramples at every step, so a unit that stays within 40 of him is hit again each
            // time.
            trample(man, man.position(), 40, 100,
                    [this](GameUnit& unit) { man.setDamage(unit, {.damage = 9000}); });
        }
        man.loadSkin(man.anim_stay.get());
    }
};

/// The minotaur jumps off the field and comes down on an enemy, or in his lair. Nobody can reach
/// him in the air, where only his shadow is seen.
class MinotaurJumpSpell final : public CourseSkill {
public:
    MinotaurJumpSpell(GameUnit& man, const Record& entry)
        : CourseSkill(man, entry,
                      {.reloading = 300,
                       .castAnim = "jumpUp",
                       .firstCount = FirstCount::Zero,
                       .restart = Restart::AtStart,
                       .cancel = Cancel::Nothing,
                       .isStubborn = true}) {}

    /// If poison kills the minotaur in the air, he comes down first, so that his death can be seen.
    double haveDamage(const Hit& hit) override {
        // A `shadow_` means that he is in the air. The comparison comes before the damage is taken
        // off, so a hit of exactly his remaining `hp` counts as deadly. The damage itself is
        // passed on unchanged.
        if (shadow_ && man.hp <= hit.damage) land();
        return hit.damage;
    }
    void remove() override {
        // If the spell is removed in mid-jump, `land` won't be called any more, and the shadow
        // would stay on the field.
        CourseSkill::remove();
        if (shadow_) shadow_->removeSelf();
    }

private:
    bool hasTarget() override {
        const GameUnit* enemy =
            findUnit(man.battle,
                     {.centre = man.position(), .radius = GW, .team = man.team, .isHarts = false});
        // Keeps the place and not the unit, so he comes down there even if the enemy walks away or
        // dies meanwhile.
        if (enemy) goal_ = enemy->position();
        return enemy != nullptr;
    }

    Task course() override {
        constexpr Vec2 SKY{GW / 2, -200};
        GameEngine& battle = man.battle;
        // Half of the jumps end in the lair instead of on the enemy. `MinotaurRunSpell` then
        // brings him back, because `isAway` is true there.
        if (battle.random.chance(0.5)) goal_ = lair(man);
        constexpr int LONGEST_JUMP = 600;
        // Holds him for the whole jump. The length is only an upper limit, since the last line of
        // the course replaces this state with a short one.
        man.addUrgentState(StayState(LONGEST_JUMP));
        man.freeFromTarget();
        co_await ticks(man.mcGuy->numFrames() - 3);
        if (man.isDead) co_return;

        // The shadow takes over his place on the ground, so it must be added before he is moved to
        // `SKY`.
        shadow_ = addShadow(battle, man.position(), 22, {1, 0.48F});
        man.freeFromTarget();
        man.setPosition(SKY);
        // Only the shadow travels to `goal_`, while he waits above the field. `land` later takes
        // his position from it.
        co_await battle.scope.tween(shadow_, ticks(90), {.x = goal_.x, .y = goal_.y},
                                    {.ease = Ease::inOutQuad});
        // A deadly hit in the air has already made `haveDamage` call `land`, so `shadow_` is null
        // here and must not be used again.
        if (man.isDead) co_return;

        land();
        man.loadSkin("jumpDown");
        // The blow falls 21 ticks into the landing clip. The timer belongs to the battle and not
        // to this course, which is why `strike` checks again whether he is dead.
        battle.scope.after(ticks(21), [this] { strike(); });
        co_await ticks(man.mcGuy->numFrames() - 3);
        man.addUrgentState(StayState(1));  // ends the long `StayState` of the jump
    }

    // Needs a `shadow_`. Its position is read before it is removed, and the null afterwards tells
    // `haveDamage` and `remove` that he is on the ground.
    void land() {
        man.setPosition(shadow_->position());
        shadow_->removeSelf();
        shadow_ = nullptr;
    }
    void strike() {
        if (man.isDead) return;
        man.battle.playSound("minotaur_land");
        createGroundDust(man.battle, man.position());
        trample(man, man.position(), 50, 100,
                [this](GameUnit& unit) { man.setDamage(unit, {.damage = 5000}); });
    }

    // Where he will come down. `hasTarget` sets it to an enemy's position, and `course` may
    // replace it with the lair.
    Vec2 goal_;
    Ref<Shape> shadow_;
};

// A stomp on the spot that stuns and hurts all whom `trample` finds around him, his own side
// included.
class MinotaurJumpHitSpell final : public ActiveSkill {
public:
    MinotaurJumpHitSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 300,
                       .castAnim = "jump",
                       .attackTime = 25,
                       .firstCount = FirstCount::Reloaded,
                       .cancel = Cancel::Restarts,
                       .isStubborn = true}),
          damage_(entry.get("damage", 200.0)),
          time_(entry.get("time", 120)) {}

private:
    static constexpr float REACH = 60;

    bool hasTarget() override {
        const UnitQuery near{
            .centre = man.position(), .radius = REACH, .team = man.team, .isHarts = false};
        // A single enemy isn't worth a stomp. The circle is the one that `doAttack` uses, but only
        // enemies count here.
        return findUnits(man.battle, near).size() >= 2;
    }
    void onStart() override { man.freeFromTarget(); }
    bool doAttack() override {
        man.battle.playSound("minotaur_land");
        createGroundDust(man.battle, man.position());
        trample(man, man.position(), REACH, 100, [this](GameUnit& unit) {
            unit.addCast("Stun", {.time = time_});
            man.setDamage(unit, {.damage = damage_});
        });
        return true;
    }

    const double damage_;
    const int time_;
};

// Tosses the units in front of him. `hasTarget` and `doAttack` both use the circle around `horns`,
// so the enemy who sets off the attack is looked for where the blow will fall.
class MinotaurHornSpell final : public ActiveSkill {
public:
    MinotaurHornSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 60,
                       .castAnim = "horn",
                       .attackTime = 12,
                       .firstCount = FirstCount::Reloaded,
                       .cancel = Cancel::Restarts,
                       .isStubborn = true}) {}

private:
    static constexpr float REACH = 20;

    // The point lies 65 in front of him. At x = 300 that is 365 when he faces right, and 235 when
    // he faces left.
    Vec2 horns() const {
        return man.position() + Vec2{65 * static_cast<float>(man.leftOrRight()), 0};
    }
    bool hasTarget() override {
        const UnitQuery inFront{
            .centre = horns(), .radius = REACH, .team = man.team, .isHarts = false};
        return findUnit(man.battle, inFront) != nullptr;
    }
    void onStart() override { man.battle.playSound("orc_boss_spit"); }
    bool doAttack() override {
        // An enemy must be there to start the attack, but the toss also takes units of his own
        // side.
        trample(man, horns(), REACH, 10,
                [this](GameUnit& unit) { bangManUpDown(unit, {.direction = man.leftOrRight()}); });
        return true;
    }
};

// Unlike the minotaur's own spells, this one doesn't go through `trample`: it strikes around the
// fire point and spares the unit's own side.
class MinotaurBashSpell final : public ActiveSkill {
public:
    MinotaurBashSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.attackTime = entry.get("hitTime", 28),
                       .firstCount = FirstCount::Reloaded,
                       .isAfterSwing = true}),
          chance_(entry.get<int>("chance")),
          damage_(damageOf(entry, man)),
          stun_(entry.get("stun", 0)),
          range_(entry.get("range", 80.F)) {}

private:
    // Rolls the dice instead of looking for an enemy, so each call can give another answer.
    bool hasTarget() override { return chance_ > man.battle.random.integer(1, 100); }
    bool doAttack() override {
        man.battle.playSound("minotaur_hit");
        const UnitQuery around{.centre = man.firePoint(), .radius = range_, .team = man.team};
        bigBumCommand(man.battle, around, [this](GameUnit& unit) {
            // `stun_` is 0 unless the entry sets it, and then the blow only does damage.
            if (stun_ > 0) unit.addCast("Stun", {.time = stun_});
            man.setDamage(unit, {.damage = damage_});
        });
        createGroundDust(man.battle, man.firePoint());
        shaker(man.battle);
        return true;
    }

    const int chance_;
    const double damage_;
    const int stun_;
    const float range_;
};

}  // namespace

void skills::addMinotaur(BattleKinds& kinds) {
    kinds.spells.add("MinotaurRunSpell", makes<MinotaurRunSpell>);
    kinds.spells.add("MinotaurJumpSpell", makes<MinotaurJumpSpell>);
    kinds.spells.add("MinotaurJumpHitSpell", makes<MinotaurJumpHitSpell>);
    kinds.spells.add("MinotaurHornSpell", makes<MinotaurHornSpell>);
    kinds.spells.add("MinotaurBashSpell", makes<MinotaurBashSpell>);
}

}  // namespace ravel
