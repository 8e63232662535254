// Skills that no unit has yet. Unused skills of a tower or land are in the file of that tower or
// land instead.
#include "battle/commands/AddBlood.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/PointQueries.h"
#include "battle/commands/UnitQueries.h"
#include "battle/hud/SayText.h"
#include "services/Localization.h"
#include "services/constants/DamageType.h"
#include "skills/ActiveSkill.h"
#include "skills/Amount.h"
#include "skills/Families.h"

namespace ravel {
namespace {

/// When the unit is hit, thorns fly off it and hurt the enemies around.
class BristleSpell final : public Spell {
public:
    // If the entry has no `damage`, the unit's damage is rolled once here and kept for all later
    // hits.
    BristleSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          damage_(damageOf(entry, man)),
          chance_(entry.get("chance", 1.0)),
          range_(entry.get("range", 60.F)),
          count_(entry.get("count", 100)) {}

    // Returns the hit's damage unchanged, with or without thorns: they hurt the others but don't
    // protect the unit.
    double haveDamage(const Hit& hit) override {
        if (!man.battle.random.chance(chance_)) return hit.damage;
        const UnitQuery near{
            .centre = man.position(), .radius = range_, .team = man.team, .count = count_};
        bigBumCommand(man.battle, near, [this](GameUnit& unit) {
            addBlood(unit, man, 0.5F);
            // With `damage` 0.4 and a roll of 50, an enemy is dealt 20, while a `damage` of 30
            // stays 30. The roll is made inside the lambda, so each enemy gets his own.
            unit.haveDemage(
                {.damage = amountOf(damage_, man.getDemage()), .damageType = DamageType::PHYS});
        });
        man.battle.createEffect("effBristle", man.position() - Vec2{0, 20},
                                {.facing = man.battle.visualRandom.sign()});
        return hit.damage;
    }

private:
    const double damage_;  ///< below 1: a share of the unit's own damage
    const double chance_;
    const float range_;
    const int count_;
};

/// When the unit is hit, a pale copy of its figure jumps out of it and back.
class FireBallSpell final : public Spell {
public:
    FireBallSpell(GameUnit& man, const Record& /*entry*/) : Spell(man) {}

    // Every hit starts another ghost, so quick hits can show several at once.
    double haveDamage(const Hit& hit) override {
        man.battle.scope.start(startle(man));
        return hit.damage;
    }

private:
    static Task startle(const GameUnit& man) {
        Scope& scope = man.battle.scope;
        const auto ghost = scope.own(createManCopy(man, *man.mcGuyContainer));
        // The copy is a child of `mcGuyContainer`, so this position and the moves below are
        // relative to that container and not to the field.
        ghost->setPosition({});
        // The copy of a mirrored figure may have a negative scale: -1 becomes 1.
        ghost->xScale = std::abs(ghost->xScale);
        ghost->toBack();
        ghost->play();
        // Each tween is awaited, so the jump out and the jump back follow one another. The ghost
        // is removed only after both, about 800 ms after the hit.
        co_await scope.tween(ghost, ms(400), {.x = -10, .y = -10, .rotation = -20, .alpha = 0.5F});
        co_await scope.tween(ghost, ms(400), {.x = 0, .y = 0, .rotation = 0, .alpha = 1});
        ghost->removeSelf();
    }
};

/// The unit talks to itself. It says all its texts in random order before it repeats one.
class SayTextSpell final : public Spell {
public:
    // The counter starts at a random value, so that units created together don't all speak at
    // once. With a `time` of 600 it starts between 1 and 300, and the first text comes after 301
    // to 600 updates. Later ones follow every 601 updates.
    SayTextSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          time_(entry.get<int>("time")),
          texts_(entry.get<std::vector<std::string>>("texts")),
          counter_(man.battle.visualRandom.integer(1, time_ / 2)) {}

    void update() override {
        if (++counter_ <= time_) return;
        counter_ = 0;
        // A new round starts only when the last one is used up. The rounds are shuffled
        // separately, so the last text of one can also be the first of the next.
        if (unsaid_.empty()) {
            unsaid_ = texts_;
            man.battle.visualRandom.shuffle(unsaid_);
        }
        // Still empty if the data gives an empty list of texts; `back` must not be called then.
        if (unsaid_.empty()) return;
        sayText(man.battle, man, man.battle.game.texts.getText(unsaid_.back()));
        unsaid_.pop_back();
    }

private:
    // Has to stay above `counter_`, whose first value is computed from it: members are initialized
    // in the order of their declaration.
    const int time_;
    const std::vector<std::string> texts_;
    std::vector<std::string> unsaid_;
    int counter_;
};

/// Now and then, a star twinkles on the unit.
class SomeSpell final : public Spell {
public:
    SomeSpell(GameUnit& man, const Record& /*entry*/) : Spell(man) {}

    void update() override { ++counter_; }
    // True from the 661st update on, and it stays true until `execute` resets the counter. A star
    // that can't be shown at once is therefore late, but not lost.
    bool isSelect() override { return counter_ > PAUSE; }
    bool execute() override {
        counter_ = 0;
        man.showEffect("effFlashStar", man.data.hartPoint);
        return true;
    }

private:
    static constexpr int PAUSE = 660;  ///< ticks

    int counter_ = 0;
};

/// Burns random enemies in range. If this kills an enemy, a trail of flames leads from him to the
/// road, and a minotaur appears there.
class SpiritSpell1 final : public ActiveSkill {
public:
    SpiritSpell1(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = entry.get<int>("reloading"),
                       .attackTime = 17,
                       .cancel = Cancel::Nothing}),
          count_(entry.get("count", 1)),
          damage_(entry.get("damage", 250.0)) {}

private:
    static constexpr int MINOTAUR = 49;

    // Shared by the check and the attack, so that both look at the same circle. The check needs
    // just one enemy and no shuffling; the attack shuffles, so that it doesn't favour the oldest
    // enemies.
    UnitQuery inRange(int count, UnitOrder order) const {
        return {.centre = man.position(),
                .radius = man.range,
                .team = man.team,
                .order = order,
                .count = count};
    }
    bool hasTarget() override {
        return findUnit(man.battle, inRange(1, UnitOrder::Creation)) != nullptr;
    }
    // The fires start 5, 10, 15 and more ticks after the attack. They run in the battle's scope
    // and not in `pending`, so they go on even if the cast is dropped.
    bool doAttack() override {
        int delay = 0;
        for (const GameUnit* unit : findUnits(man.battle, inRange(count_, UnitOrder::Shuffled))) {
            delay += 5;
            // Keeps the place and not the unit, which may be gone by then. The fire stays there,
            // so an enemy who walks on can escape it.
            man.battle.scope.after(ticks(delay), [this, place = unit->position()] {
                man.battle.scope.start(burn(*this, place));
            });
        }
        return true;
    }

    // Burns for 15 times 4, that is 60 ticks, before the blast. The first enemy's place thus
    // explodes 65 ticks after the attack, the second's 70. The task holds a reference to the
    // spell, which must live until the task ends.
    static Task burn(SpiritSpell1& spell, Vec2 place) {
        GameEngine& battle = spell.man.battle;
        battle.effects.createEffect(*battle.mcBackContainer, "effGRound", place);
        for (int i = 0; i < 15; ++i) {
            co_await ticks(4);
            spell.showFlame(place, 0.6F);
        }
        spell.blast(place);
    }
    void blast(Vec2 place) {
        bigBumCommand(battle(), {.centre = place, .radius = 20, .team = man.team, .isHarts = false},
                      [this](GameUnit& unit) {
                          man.setDamage(unit, {.damage = damage_, .damageType = DamageType::MAGIC});
                          // Each enemy who dies in the blast starts a trail of his own, so one
                          // cast can bring several minotaurs.
                          if (unit.isDead) battle().scope.start(rise(*this, unit.position()));
                      });
        battle().effects.createEffect(*battle().mcBackContainer, "effGGround", place);
        blaze(place, 8);
    }
    /// The centres of the cells that lead from `start` to `end`. Empty if there is no way.
    static std::vector<Vec2> trailBetween(PathFinder& finder, Vec2 start, Vec2 end) {
        // The path finder works with cells, so both places are converted first, and the way found
        // is converted back below. If either end has no usable cell nearby, the trail stays empty
        // and `rise` gives up.
        const std::optional<Cell> from = finder.findPoint(getMapPoint(start), PathFinder::NEARBY);
        const std::optional<Cell> to = finder.findPoint(getMapPoint(end), PathFinder::NEARBY);
        std::vector<Vec2> points;
        if (!from || !to) return points;
        for (const Cell cell : finder.findWay(*from, *to)) points.push_back(getLevelPoint(cell));
        return points;
    }
    static Task rise(SpiritSpell1& spell, Vec2 place) {
        GameUnit& man = spell.man;
        // Without a road there is nowhere to lead the trail, and `pointToGo` is dereferenced next.
        if (!man.pointToGo) co_return;
        const std::optional<WayPoint> goal = getClosedWayPoint(*man.pointToGo, place);
        if (!goal) co_return;
        const std::vector<Vec2> trail = trailBetween(man.battle.pathFinder, place, goal->point);
        if (trail.empty()) co_return;
        // The trail grows by one cell every 2 ticks. With 10 cells, the minotaur appears after 20
        // + 6 = 26 ticks.
        for (const Vec2 point : trail) {
            co_await ticks(2);
            spell.showFlame(point, 0.6F);
        }
        // These six flames come at 2 to 12 ticks, and the minotaur after 6, so he appears in the
        // middle of the fire.
        spell.blaze(trail.back(), 6);
        co_await ticks(6);
        // He takes over the caster's road and joins it at the way point nearest to the dead enemy,
        // hence `currentPoint`. He stands where the trail ends, in the centre of a cell, which may
        // lie slightly beside that point.
        man.battle.createMan({.type = MINOTAUR,
                              .team = man.team,
                              .position = trail.back(),
                              .way = man.pointToGo,
                              .currentPoint = goal->i});
    }

    // Spreads the flames over time, one every 2 ticks: with a `count` of 8, the last one comes
    // after 16. The call itself returns at once.
    void blaze(Vec2 place, int count) {
        for (int i = 1; i <= count; ++i) {
            battle().scope.after(ticks(2 * i), [this, place] {
                showFlame(place, 1 + battle().visualRandom.offset(1, 10) / 10);
            });
        }
    }
    void showFlame(Vec2 place, float scale) {
        Random& visualRandom = battle().visualRandom;
        const Vec2 aside = visualRandom.scatter(10);
        battle().effects.createEffect(*battle().mcUnitsContainer, "effOSGFire", place + aside,
                                      {.scale = scale, .facing = visualRandom.sign()});
    }
    GameEngine& battle() const { return man.battle; }

    const int count_;
    const double damage_;
};

}  // namespace

void skills::addSpare(BattleKinds& kinds) {
    kinds.spells.add("BristleSpell", makes<BristleSpell>);
    kinds.spells.add("FireBallSpell", makes<FireBallSpell>);
    kinds.spells.add("SayTextSpell", makes<SayTextSpell>);
    kinds.spells.add("SomeSpell", makes<SomeSpell>);
    kinds.spells.add("SpiritSpell1", makes<SpiritSpell1>);
    kinds.spells.add("UfoRevengeSpell", makesNothing);  // has only a name so far
    // Must be the same type as `MINOTAUR`, which is private to the class. `rise` creates this unit
    // in the middle of a battle.
    kinds.preloads["SpiritSpell1"] = {.units = {49}};
}

}  // namespace ravel
