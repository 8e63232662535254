// Skills of Dame Solveig: a war cry, healing light, and knights who come with lightning. Her skill
// with the shield is in towers/Knight.cpp, because knights have it, too.
#include "battle/ai/States.h"
#include "battle/commands/Beams.h"
#include "battle/commands/Celebrations.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/CreateFriend.h"
#include "skills/ActiveSkill.h"
#include "skills/Amount.h"
#include "skills/Families.h"

namespace ravel {
namespace {

/// The heroine only shouts when several enemies are near. Some of those who walk a road then flee.
class Hero5FearSpell final : public ActiveSkill {
public:
    Hero5FearSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {.isDroppedWithUnit = true}),
          time_(entry.get<int>("time")),
          count_(entry.get<int>("count")),
          range_(entry.get<float>("range")) {}

private:
    // Flying enemies count towards the crowd, although `doAttack` doesn't frighten them. The query
    // can stop at 10 because only three are needed.
    bool hasTarget() override {
        UnitQuery crowd = groundEnemies(man, range_, 10);
        crowd.noFlying = false;
        return countUnits(man.battle, crowd) >= CROWD;
    }
    bool doAttack() override {
        // Shuffling before the limit of `count_` makes the choice random instead of favouring the
        // same enemies.
        UnitQuery some = groundEnemies(man, range_, count_);
        some.isHarts = false;
        some.order = UnitOrder::Shuffled;
        bigBumCommand(man.battle, some, [this](GameUnit& unit) {
            // Enemies who aren't bots still use up a place among the chosen. If `count_` is 5 and
            // two of those picked are no bots, three flee.
            if (unit.isBot) unit.addCast("FearRun", {.time = time_});
        });
        return true;
    }

    static constexpr int CROWD = 3;

    const int time_, count_;
    const float range_;
};

/// Heals the friends around the heroine, one after another. The light also hurts the enemies near
/// each of them.
class Hero5HealSpell final : public ActiveSkill {
public:
    Hero5HealSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {.isDroppedWithUnit = true}),
          damage_(entry.get<double>("damage")),
          heal_(entry.get<double>("heal")),
          hpLevel_(entry.get<double>("hpLevel")),
          count_(entry.get<int>("count")),
          range_(entry.get<float>("range")),
          radius_(entry.get<float>("radius")) {}

private:
    // Also fills `friends_` for `doAttack`, so it has to run first. The list isn't limited to the
    // wounded: one friend at or below the level is enough, and then all those found are healed.
    // With `hpLevel_` 0.5, a friend with 100 of 200 health points starts the skill.
    bool hasTarget() override {
        friends_ = findUnits(man.battle, {.centre = man.position(),
                                          .radius = range_,
                                          .team = man.team,
                                          .isFriend = true,
                                          .count = count_});
        return std::ranges::any_of(
            friends_, [this](const GameUnit* unit) { return unit->hp <= unit->maxHp * hpLevel_; });
    }
    bool doAttack() override {
        int delay = 0;
        for (GameUnit* unit : friends_) {
            // The delay grows for dead friends, too, so their turn stays empty: the others keep
            // their times of 0, 20, 40 and so on. `heal` checks again, because a friend can die
            // while he waits for his turn.
            if (!unit->isDead) man.battle.scope.after(ticks(delay), [this, unit] { heal(*unit); });
            delay += 20;
        }
        return true;
    }
    void heal(GameUnit& unit) {
        if (unit.isDead) return;
        GameEngine& battle = man.battle;
        // The place is kept by value. The burn comes 10 ticks later and strikes where the friend
        // stood when he was healed, even if he has walked on.
        const Vec2 feet = unit.position();
        battle.effects.createEffect(*battle.mcBackContainer, "eff/11YCircle", feet, {.scale = 2})
            ->yScale = 1.4F;
        createSkyBeam(battle, feet, 1.4F);
        showHearts(unit);
        unit.addHp(amountAboveAll(heal_, unit.maxHp));
        for (const char* sound : {"sndPortal", "sndHeelAll"}) battle.playSound(sound);
        battle.scope.after(ticks(10), [this, feet] { burn(feet); });
    }
    // The query doesn't ask for friends, so `team` names the side that is spared. The damage goes
    // straight to the enemy and not through `man.setDamage`, so it isn't dealt as the heroine's
    // own hit.
    void burn(Vec2 place) const {
        const UnitQuery around{
            .centre = place, .radius = radius_, .team = man.team, .noFlying = true};
        bigBumCommand(man.battle, around,
                      [this](GameUnit& unit) { unit.haveDemage({.damage = damage_}); });
    }

    const double damage_, heal_, hpLevel_;
    const int count_;
    const float range_, radius_;
    // Holds the result of the latest `hasTarget`. The pointers are borrowed from the battle.
    std::vector<GameUnit*> friends_;
};

/// Calls knights, who fight beside the heroine for a while. Lightning strikes around them when they
/// come and when they leave.
class Hero5KnightSpell final : public ActiveSkill {
public:
    Hero5KnightSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {}),
          damage_(entry.get<double>("damage")),
          unit_(entry.get<int>("unit")),
          count_(entry.get<int>("count")),
          stun_(entry.get<int>("stun")),
          time_(entry.get<int>("time")),
          range_(entry.get<float>("range")),
          radius_(entry.get<float>("radius")) {}

private:
    // A single enemy on the ground within the range is enough.
    bool hasTarget() override { return findUnit(man.battle, groundEnemies(man, range_, 10)); }
    bool doAttack() override {
        for (int i = 0; i < count_; ++i) {
            const Vec2 aside = man.battle.random.scatter(50);
            // The place is worked out now, not when the timer fires, so all knights come near the
            // spot where the heroine called them. Three knights arrive after 0, 20 and 40 ticks,
            // each with his own scatter.
            man.battle.scope.after(ticks(20 * i), [this, place = man.position() + aside] {
                man.battle.scope.start(visit(place));
            });
        }
        return true;
    }

    // The whole stay of one knight, from the first lightning to his removal. It runs as a task of
    // the battle, one for each knight. He can be killed during each wait, so `isDead` is checked
    // again before he is moved, faded or deleted.
    Task visit(Vec2 place) {
        GameEngine& battle = man.battle;
        callLightning(battle, place);
        flashScreen(battle, {.alpha = 0.3F});
        battle.scope.after(ticks(10), [this, place] { strike(place, radius_); });
        // The knight comes even if the heroine has died since she called him.
        GameUnit* knight =
            man.isDead ? battle.createMan({.type = unit_, .team = man.team, .position = place})
                       : createFriend(man, {.type = unit_, .position = place});
        raiseSword(*knight);
        // On arrival the clip is moved on to frame 15, so he appears with the gesture already
        // under way. When he leaves, it isn't moved on.
        knight->mcGuy->setFrame(15);
        battle.scope.tweenFrom(knight->model, ms(200), {.alpha = 0});

        // The stay is counted from his arrival. If he falls before it ends, there is no farewell
        // lightning.
        co_await ticks(time_);
        if (knight->isDead) co_return;
        raiseSword(*knight);
        co_await ticks(10);
        if (knight->isDead) co_return;
        const Vec2 end = knight->position();
        createLineEffect(battle, "light/BlueLight", end - Vec2{0, 400}, end - Vec2{0, 45});
        battle.effects.createEffect(*battle.mcBackContainer, "effDust", end);
        createFlash(battle, end);
        flashScreen(battle, {.alpha = 0.3F});
        co_await ticks(5);
        // From here on the task no longer stops at his death: the lightning has already been
        // shown, so its strike must follow. Only the fading and the deletion are left out for a
        // dead knight.
        if (!knight->isDead) battle.scope.tween(knight->model, ms(200), {.alpha = 0});
        // The farewell strike has a fixed radius of 60, while the one on arrival uses the radius
        // from the record.
        strike(knight->position(), 60);
        co_await ticks(6);
        if (!knight->isDead) knight->deleteIt();
    }
    static void raiseSword(GameUnit& knight) {
        knight.addUrgentState(StayState(30));
        knight.loadSkin("swordUp");
    }
    // Serves both the arrival and the farewell. The centre is the given place, so it doesn't
    // matter where the heroine is.
    void strike(Vec2 place, float radius) const {
        const UnitQuery around{
            .centre = place, .radius = radius, .team = man.team, .noFlying = true};
        bigBumCommand(man.battle, around, [this](GameUnit& unit) {
            unit.addCast("StunElectric", {.time = stun_});
            unit.haveDemage({.damage = damage_});
        });
    }

    const double damage_;
    const int unit_, count_, stun_, time_;
    const float range_, radius_;
};

}  // namespace

void skills::addHero5(BattleKinds& kinds) {
    kinds.spells.add("Hero5FearSpell", makes<Hero5FearSpell>);
    kinds.spells.add("Hero5HealSpell", makes<Hero5HealSpell>);
    kinds.spells.add("Hero5KnightSpell", makes<Hero5KnightSpell>);
    // This list is fixed for the skill's name and doesn't follow the "unit" of the record by
    // itself, so the two must be kept in step.
    kinds.preloads["Hero5KnightSpell"] = {.units = {100}};
}

}  // namespace ravel
