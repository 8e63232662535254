// Skills of Fenna: bombs from a plane, a swarm of bees, hits that stun, and a dog with a cannon.
#include "battle/commands/AddBlood.h"
#include "battle/commands/Flights.h"
#include "battle/commands/HeroStrikes.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "engine/ScreenGeometry.h"
#include "services/constants/Clips.h"
#include "services/constants/UnitType.h"
#include "skills/Families.h"
#include "skills/heroes/AimedSkill.h"

namespace ravel {
namespace {

/// Hurts the enemies on the ground around `place`. This counts as the heroine's own hit, so it may
/// also stun them.
void blast(GameUnit& man, Vec2 place, float radius, double damage) {
    // The query starts out around the heroine. Its centre must be moved before use, or the blast
    // would hit those who stand near her instead.
    UnitQuery around = groundEnemies(man, radius);
    around.centre = place;
    bigBumCommand(man.battle, around,
                  [&](GameUnit& unit) { man.setDamage(unit, {.damage = damage}); });
}

/// A plane drops a bomb where the target will be when the bomb lands.
class HeroG_PlaneSpell final : public AimedSkill {
public:
    // The level only chooses the bomb that is passed to the plane. A record without one counts as
    // level 1.
    HeroG_PlaneSpell(GameUnit& man, const Record& entry)
        : AimedSkill(man, entry),
          damage_(entry.get<double>("damage")),
          radius_(entry.get<float>("radius")),
          time_(entry.get<int>("time")),
          level_(entry.get("level", 1)) {}

private:
    bool doAttack() override {
        // `time_` is used twice, for the forecast of the target's position and for the flight. The
        // two must stay equal: with a time of 40, the bomb needs 40 ticks and falls where the
        // target is expected in 40 ticks.
        sendPlane(man.battle,
                  {.point = target->getNextPosition(time_),
                   .time = time_,
                   .bomb = level_,
                   .landed = [this](Vec2 place) { blast(man, place, radius_, damage_); }});
        return true;
    }

    const double damage_;
    const float radius_;
    const int time_, level_;
};

// Sends a swarm of `count_` bees to the aimed place. The harm is done only in the `landed`
// callback, at the place it reports, and not when the swarm sets off.
class HeroG_BeeSpell final : public AimedSkill {
public:
    HeroG_BeeSpell(GameUnit& man, const Record& entry)
        : AimedSkill(man, entry),
          damage_(entry.get<double>("damage")),
          radius_(entry.get<float>("radius")),
          count_(entry.get<int>("count")),
          time_(entry.get<int>("time")) {}

private:
    bool doAttack() override {
        // The swarm gets `aim` as a fixed point and not the target itself, so it doesn't depend on
        // what becomes of the target during the flight.
        sendBees(man.battle,
                 {.point = aim, .count = count_, .time = time_, .landed = [this](Vec2 place) {
                      blast(man, place, radius_, damage_);
                  }});
        return true;
    }

    const double damage_;
    const float radius_;
    const int count_, time_;
};

/// Some hits stun the target. Cards can give this skill to warriors, too.
class PasivStunSpell final : public Spell {
public:
    // "time" wins if the record has it, otherwise "stun" is used. The default is an argument, so
    // "stun" is read from the record in both cases.
    PasivStunSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          chance_(entry.get<double>("chance")),
          time_(entry.get("time", entry.get<int>("stun"))) {}

    void setDamage(GameUnit& target, const Hit& /*hit*/) override {
        // The chance is rolled first, so a hit on a flying enemy or a spirit uses up a random
        // number, too, though it never stuns.
        if (man.battle.random.chance(chance_) && !target.isFlying && !target.isSpirit)
            target.addCast("Stun", {.time = time_});
    }

private:
    const double chance_;
    const int time_;
};

/// A dog with a cannon runs towards the enemies, fires at the most dangerous ones, and then blows
/// itself up.
class HeroG_GunSpell final : public ActiveSkill {
public:
    HeroG_GunSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {}),
          damage_(entry.get<double>("damage")),
          radius_(entry.get<float>("radius")),
          count_(entry.get<int>("count")),
          dogFireTime_(entry.get<int>("dogFireTime")),
          dogReloading_(entry.get<int>("dogReloading")) {}

private:
    UnitQuery onField(int count) const {
        UnitQuery query = groundEnemies(man, 2 * GW, count);
        query.noInvisible = true;
        return query;
    }
    // The search is centred on the screen, so the dog's choice of targets doesn't depend on where
    // the heroine stands.
    UnitQuery worst(int count) const {
        UnitQuery query = onField(count);
        query.centre = SCREEN_CENTRE;
        query.order = UnitOrder::Danger;
        return query;
    }
    // `count_` is also the number of shots, so the dog is sent only if there are at least as many
    // enemies as shots.
    bool hasTarget() override { return countUnits(man.battle, onField(10)) >= count_; }
    bool doAttack() override {
        // This enemy only supplies the road for the dog and needn't be a target. Invisible ones
        // and spirits will do, therefore, as long as they are bots with a road.
        UnitQuery walkers = worst(10);
        walkers.noInvisible = false;
        walkers.noSpirits = false;
        const GameUnit* first = findUnit(
            man.battle, walkers, [](const GameUnit& unit) { return unit.isBot && unit.pointToGo; });
        // If no such enemy is found, no dog comes, but the skill still counts as used. The road is
        // copied into the task, so the dog doesn't need the enemy to stay alive.
        if (first) man.battle.scope.start(sendDog(*first->pointToGo));
        return true;
    }

    Task sendDog(Path way) {
        constexpr int RUN_TIME = 60;
        constexpr int RUN_LENGTH = 12;  // points of the road
        GameEngine& battle = man.battle;
        const Vec2 start = way.point(way.size());
        // On a road of 80 points the dog appears at point 80 and stops at point 68. The road must
        // have more than 12 points for this index to be valid.
        const Vec2 post = way.point(way.size() - RUN_LENGTH);
        const Ref<BoneSprite> dog = battle.scope.own(
            battle.effects.createAnim(*battle.mcUnitsContainer, "G_dog", start, ANIM_RUN));
        const int facing = start.x < SCREEN_CENTRE.x ? 1 : -1;
        dog->xScale *= static_cast<float>(facing);
        // The dog runs in a straight line between the two points and doesn't follow bends of the
        // road.
        co_await battle.scope.tween(dog, ticks(RUN_TIME), {.x = post.x, .y = post.y});

        // A target is chosen anew for each shot, so enemies who have died meanwhile don't cost a
        // shot. If nobody is left, the dog goes straight on to blowing itself up.
        for (int left = count_; left > 0; --left) {
            GameUnit* target = findUnit(battle, worst(20));
            if (!target) break;
            dog->setSequence(ANIM_ATTACK2);
            // The number of frames belongs to the sequence that was just set, so it must be read
            // after `setSequence`.
            const int frames = dog->numFrames();
            // The shot has its own timer beside the clip. With 40 frames and a `dogFireTime_` of
            // 15, the shell leaves at tick 15 and the task goes on at tick 38. The target's
            // position is read at the shot, not when the target was chosen.
            battle.scope.after(ticks(dogFireTime_), [this, dog, target, facing] {
                fire(dog->position() + Vec2{6 * static_cast<float>(facing), -78}, facing,
                     target->position());
            });
            co_await ticks(frames - 2);
            // After the last shot there is nothing to reload for.
            if (left == 1) break;
            dog->setSequence(ANIM_STAY);
            co_await ticks(dogReloading_);
        }

        dog->setSequence(ANIM_DEATH);
        const int frames = dog->numFrames();
        co_await ticks(frames - 4);
        // The explosion covers the dog's disappearance: with a clip of 30 frames it comes at tick
        // 26, and the dog is removed at tick 28.
        burst(dog->position());
        co_await ticks(2);
        dog->removeSelf();
    }
    // The shell flies to a fixed point for 30 ticks, and harm is done only in `land`. An enemy who
    // leaves the radius in that time isn't hit.
    void fire(Vec2 muzzle, int facing, Vec2 aim) {
        GameEngine& battle = man.battle;
        const Ref<Sprite> shell = battle.effects.createAnimation(
            *battle.mcEffectsContainer, "arrows/G_bomb", muzzle, {.scale = 0.5F, .facing = facing});
        upDownMove(battle.scope, shell, aim, 30,
                   {.isRotate = true, .isScale = true, .maxScale = 0.8F, .coef = 0.005F})
            .then([this, shell] { land(shell); });
        battle.playSound("sndBarrel");
    }
    void land(const Ref<Sprite>& shell) {
        GameEngine& battle = man.battle;
        // The place must be read before the shell is removed, because everything below happens
        // around it.
        const Vec2 place = shell->position();
        shell->removeSelf();
        for (const char* effect : {"effBMBang", "effFMBang"})
            battle.createEffect(effect, place,
                                {.scale = 1.5F, .facing = battle.visualRandom.sign()});
        createFlash(battle, place, {.scale = 2});
        shaker(battle, {.dy = 10});
        for (int i = 0; i < 3; ++i)
            createGroundDust(battle, place + battle.visualRandom.scatter(20), 1.4F);
        battle.playSound("sndBarrelExplosion");
        shatter(place, radius_);
    }
    void burst(Vec2 place) {
        GameEngine& battle = man.battle;
        battle.createEffect("effBMBang", place, {.facing = battle.visualRandom.sign()});
        bombBlast(battle, place);
        AddBlood(battle, UnitType::ORK).squash(place);
        // The dog's own explosion has a fixed radius of 100, but the same damage as a shell.
        shatter(place, 100);
    }
    /// Hurts the enemies on the ground around `place`. Those who die leave no corpse.
    void shatter(Vec2 place, float radius) {
        UnitQuery around = groundEnemies(man, radius, 100);
        around.centre = place;
        bigBumCommand(man.battle, around, [this](GameUnit& unit) {
            // An enemy who was dead before must be skipped here. Otherwise the second check would
            // take him for a victim of this blast and delete him again.
            if (unit.isDead) return;
            man.setDamage(unit, {.damage = damage_});
            if (!unit.isDead) return;
            man.battle.playSound("sndBrutalDeath");
            // The blood needs the unit and its position, so it comes before the deletion.
            AddBlood(unit).add(unit.position());
            unit.deleteIt();
        });
    }

    const double damage_;
    const float radius_;
    const int count_, dogFireTime_, dogReloading_;
};

}  // namespace

void skills::addHero6(BattleKinds& kinds) {
    kinds.spells.add("HeroG_PlaneSpell", makes<HeroG_PlaneSpell>);
    kinds.spells.add("HeroG_BeeSpell", makes<HeroG_BeeSpell>);
    kinds.spells.add("PasivStunSpell", makes<PasivStunSpell>);
    kinds.spells.add("HeroG_GunSpell", makes<HeroG_GunSpell>);
    // The keys must be the same as the names under which the skills were added above.
    kinds.preloads["HeroG_PlaneSpell"] = {.figures = {"G_plane"}};
    kinds.preloads["HeroG_GunSpell"] = {.figures = {"G_dog"}};
}

}  // namespace ravel
