// Skills of Captain Fanfare: a shotgun, a kick, telekinesis and a phone that calls a drone.
#include "battle/commands/AddBlood.h"
#include "battle/commands/Drones.h"
#include "battle/commands/GoreDeaths.h"
#include "battle/commands/GoreThrows.h"
#include "battle/commands/UnitQueries.h"
#include "battle/heroes/Encore.h"
#include "engine/Shape.h"
#include "services/constants/DamageType.h"
#include "services/events/BattleEvents.h"
#include "skills/ActiveSkill.h"
#include "skills/Families.h"

namespace ravel {
namespace {

/// Enemies whose feet are near the point at which the hero strikes.
UnitQuery inFrontOf(const GameUnit& man, float radius) {
    return {.centre = meleePoint(man), .radius = radius, .team = man.team, .isHarts = false};
}

class Hero1ShotgunSpell final : public ActiveSkill {
public:
    Hero1ShotgunSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {}),
          damage_(entry.get<double>("damage")),
          range_(entry.get<float>("range")),
          radius_(entry.get<float>("radius")) {}

private:
    // Stricter than the shot itself: flying, invisible and spirit enemies don't set it off. The
    // blast in `doAttack` uses `radius_` without these filters.
    bool hasTarget() override {
        UnitQuery query = inFrontOf(man, range_);
        query.count = 1;
        query.noFlying = true;
        query.noInvisible = true;
        query.noSpirits = true;
        return findUnit(man.battle, query) != nullptr;
    }
    bool doAttack() override {
        int killed = 0;
        bigBumCommand(man.battle, inFrontOf(man, radius_), [&](GameUnit& unit) {
            man.setDamage(unit, {.damage = damage_, .damageType = DamageType::PHYS});
            // Must follow the damage, since it sorts survivors, who only bleed, from the finished
            // ones, who lose their heads and are counted. The `return` leaves just this unit's
            // callback.
            if (!isFinished(unit)) return spray(unit);
            bangManHead(unit, {.isBang = true, .direction = man.leftOrRight()});
            man.battle.game.observer.dispatchEvent(KILL_GUN, {unit.unitType, unit.type});
            ++killed;
        });
        // Played after the whole blast because the choice of sound depends on the number of kills.
        man.battle.playSound(killed > 0 ? "handsome_shotgun2" : "handsome_shotgun");
        // Takes at least four kills with one shot; three only change the sound.
        if (killed > 3) {
            man.battle.game.observer.dispatchEvent(KILL_GUN_4);
            callForEncore(man);
        }
        return true;
    }
    void spray(const GameUnit& unit) const {
        Random& random = man.battle.visualRandom;
        for (int i = 0; i < 3; ++i) {
            const Vec2 aside = random.scatter(10);
            // The height is the negated hart point because y grows downwards: a hart point at -20
            // gives a height of 20.
            AddBlood(unit).newR(unit.hartPoint() + aside, man.leftOrRight(), random.offset(-15, 15),
                                {.withStain = true, .height = -unit.data.hartPoint.y});
        }
    }

    const double damage_;
    const float range_, radius_;
};

/// A kick that stuns. If it kills the enemy, the body flies through the air.
class Hero1LegHitSpell final : public ActiveSkill {
public:
    // The damage is fixed when the skill is created: 40 with a `crit` of 1.5 gives 60, and later
    // changes to the hero's damage don't count.
    Hero1LegHitSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {.isStubborn = true}),
          damage_(man.getDemage() * entry.get<double>("crit")),
          time_(entry.get<int>("time")),
          range_(entry.get<float>("range")) {}

private:
    bool hasTarget() override { return findUnit(man.battle, inFrontOf(man, range_)) != nullptr; }
    bool doAttack() override {
        const std::vector<GameUnit*> found = findUnits(man.battle, inFrontOf(man, range_));
        // The search is repeated here, as the enemy seen by `hasTarget` may be gone by now.
        // Returning false reports that no kick took place.
        if (found.empty()) return false;
        GameUnit& target = *found.front();
        man.setDamage(target, {.damage = damage_});
        // Checked after the damage, so only a survivor is stunned and only a corpse flies.
        if (target.isDead) {
            man.battle.scope.start(kickAway(target, static_cast<float>(man.leftOrRight())));
        } else {
            target.addCast("Stun", {.time = time_});
        }
        return true;
    }
    // Moves the corpse in an arc of 600 ms, with a shadow below it. After the first pause it works
    // with the values and references taken at the start and no longer touches `body`.
    static Task kickAway(GameUnit& body, float side) {
        constexpr Duration HALF = ms(300), WHOLE = ms(600);
        GameEngine& battle = body.battle;
        const Vec2 feet = body.position();
        // `side` is the hero's facing: from x 200 with a side of -1, the body lands at 140.
        const float landing = feet.x + 60 * side;
        const Ref<Node> model = body.model;
        const auto shadow = battle.scope.own(
            battle.mcBackContainer->addAt<Shape>(feet, 16.F, BLACK.withAlpha(0.4F)));
        shadow->yScale = 0.7F;
        // The sideways move isn't awaited, so it spans both halves of the jump. It changes only x,
        // which leaves y to the tweens below; the shadow's y stays on the ground.
        for (const Ref<Node>& node : {model, Ref<Node>(shadow)})
            battle.scope.tween(node, WHOLE, {.x = landing});
        battle.scope.tween(shadow, HALF, {.xScale = 0.3F, .yScale = 0.2F});
        // Slowing down on the way up and speeding up on the way down makes the path look like a
        // throw. The shadow's shrinking is started before this wait so that both run together.
        co_await battle.scope.tween(model, HALF, {.y = feet.y - 50}, {.ease = Ease::outQuad});
        battle.scope.tween(shadow, HALF, {.xScale = 1, .yScale = 0.7F});
        co_await battle.scope.tween(model, HALF, {.y = feet.y}, {.ease = Ease::inQuad});
        battle.effects.createEffect(*battle.mcBackContainer, "effDust", {landing, feet.y + 2});
        // The shadow was made for this flight only and has to go once the body is down.
        shadow->removeSelf();
    }

    const double damage_;
    const int time_;
    const float range_;
};

// Strikes one enemy with magic damage; a survivor is stunned and drops trinkets, while a killed
// one bursts into parts.
class Hero1ForceSpell final : public ActiveSkill {
public:
    Hero1ForceSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {}),
          damage_(entry.get<double>("damage")),
          stun_(entry.get<int>("stun")),
          range_(entry.get<float>("range")) {}

private:
    // Rules out flying units and those the roster calls special, both when a target is sought and
    // when the skill strikes.
    bool isLiftable(const GameUnit& unit) const {
        return !unit.isFlying && !man.battle.game.roster.isSpecial(unit.data.type);
    }
    bool hasTarget() override {
        return std::ranges::any_of(findUnits(man.battle, groundEnemies(man, range_, 10)),
                                   [this](const GameUnit* unit) { return isLiftable(*unit); });
    }
    bool doAttack() override {
        const UnitQuery first{
            .centre = man.position(), .radius = range_, .team = man.team, .count = 1};
        bigBumCommand(man.battle, first, [this](GameUnit& unit) {
            if (!isLiftable(unit)) return;
            man.setDamage(unit, {.damage = damage_, .damageType = DamageType::MAGIC});
            // Leaves the callback early, so a dead unit gets no stun and yields no trinkets.
            if (unit.isDead) return bangManParts2(unit);
            unit.addCast("Stun", {.time = stun_});
            showTrinkets(man.battle, unit.position(), 10);
        });
        return true;
    }

    const double damage_;
    const int stun_;
    const float range_;
};

// Sends out a drone with the skill's count and damage; the hero's own part ends with that call.
class Hero1DroneSpell final : public ActiveSkill {
public:
    Hero1DroneSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {}),
          damage_(entry.get<double>("damage")),
          count_(entry.get<int>("count")) {}

private:
    // The query names neither centre nor radius, so the hero's own position plays no part. Only
    // whether the list is empty matters, not which enemies are in it.
    bool hasTarget() override {
        return !findUnits(man.battle, {.team = man.team,
                                       .count = 10,
                                       .noFlying = true,
                                       .noInvisible = true,
                                       .noSpirits = true})
                    .empty();
    }
    bool doAttack() override {
        // The drone gets the hero's position at this moment as its start, not a link to the hero.
        createDrone(man.battle, {.from = man.position(), .count = count_, .damage = damage_});
        return true;
    }

    const double damage_;
    const int count_;
};

}  // namespace

void skills::addHero1(BattleKinds& kinds) {
    // A new skill needs its own entry here to be found by name.
    kinds.spells.add("Hero1ShotgunSpell", makes<Hero1ShotgunSpell>);
    kinds.spells.add("Hero1LegHitSpell", makes<Hero1LegHitSpell>);
    kinds.spells.add("Hero1ForceSpell", makes<Hero1ForceSpell>);
    kinds.spells.add("Hero1DroneSpell", makes<Hero1DroneSpell>);
}

}  // namespace ravel
