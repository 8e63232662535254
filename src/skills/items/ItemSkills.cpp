// Skills from staffs, books and a shield: they heal, raise the dead, turn enemies into sheep or
// against each other, send them back, and strike from afar.
#include "battle/ai/UnitOrders.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/Celebrations.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/Rocket.h"
#include "battle/commands/UnitQueries.h"
#include "services/constants/Clips.h"
#include "skills/ActiveSkill.h"
#include "skills/Amount.h"
#include "skills/Families.h"

namespace ravel {
namespace {

/// A random start value for the skill's `counter`, up to half of `time`. This isn't the reload
/// time, but usually how long the effect lasts.
int randomCounter(GameUnit& man, int time) { return man.battle.random.integer(1, (time + 1) / 2); }

/// Heals the friends with the smallest share of health left.
class HealUnitsSpell final : public ActiveSkill {
public:
    HealUnitsSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.castAnim = entry.get<std::string>("anim"),
                       .attackTime = entry.get<int>("startTime"),
                       .firstCount = FirstCount::RandomRoundedUp}),
          hp_(entry.get<double>("hp")),
          hpLevel_(entry.get<double>("hpLevel")),
          count_(entry.get<int>("count")) {}

private:
    // For example, 30 of 120 health points give 0.25. It's static so that it can also serve as the
    // sort key in `doAttack`.
    static double shareOf(const GameUnit* unit) { return unit->hp / unit->maxHp; }

    // The search may return the unit itself, which mustn't be healed by its own skill, so it's
    // taken out afterwards. The limit of 10 applies before that, so sometimes only nine others are
    // left.
    std::vector<GameUnit*> friends() const {
        std::vector<GameUnit*> units = findUnits(man.battle, {.centre = man.position(),
                                                              .radius = man.range,
                                                              .team = man.team,
                                                              .isFriend = true,
                                                              .count = 10});
        std::erase(units, &man);
        return units;
    }
    // One friend below `hpLevel_` is enough to start the cast.
    bool hasTarget() override {
        return std::ranges::any_of(
            friends(), [this](const GameUnit* unit) { return shareOf(unit) < hpLevel_; });
    }
    bool doAttack() override {
        man.battle.playSound("sndHeelAll");
        // The friends are looked up again, because they may have moved or been hurt since
        // `hasTarget`. `hpLevel_` no longer matters now: with `count_` 2 and shares of 0.9, 0.3
        // and 1, the friends at 0.3 and 0.9 are both healed.
        std::vector<GameUnit*> units = friends();
        // The sort is stable, so friends with equal shares keep the order in which the search
        // found them.
        std::ranges::stable_sort(units, {}, shareOf);
        if (std::ssize(units) > count_) units.resize(count_);
        for (GameUnit* unit : units) {
            // After the sort, those in full health stand last, so skipping them never takes a
            // place from a wounded friend.
            if (unit->hp >= unit->maxHp) continue;
            // With `hp_` 0.25, a friend with a full health of 200 gets 50 points; with `hp_` 40,
            // each friend gets 40.
            unit->addHp(amountAboveAll(hp_, unit->maxHp));
            showHearts(*unit);
            unit->showEffect("effGLightUp", {});
        }
        return true;
    }

    const double hp_;  ///< above 1: health points; else a share of the full health
    const double hpLevel_;
    const int count_;
};

/// Raises dead fighters, who help the unit for a while.
class RiceUnitsSpell final : public ActiveSkill {
public:
    RiceUnitsSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {}),
          count_(entry.get<int>("count")),
          type_(entry.get<int>("unitType")),
          time_(entry.get("time", 2 * rules.reloading)) {
        // Replaces the start value that the base class has set. It has to happen in the body, once
        // `time_` is known.
        counter = randomCounter(man, time_);
    }

private:
    bool doAttack() override {
        // Each fighter gets its own random delay of up to 20 ticks, so they don't all rise at
        // once.
        for (int i = 0; i < count_; ++i)
            man.battle.scope.after(ticks(man.battle.random.integer(1, 20)), [this] { raise(); });
        return true;
    }
    // The place is chosen when the delay has passed, so the fighter appears near where the unit
    // stands by then. `createMan` may give null, and then there's nobody to remove later.
    // Otherwise the fighter dies after `time_` ticks.
    void raise() {
        const Vec2 aside = man.battle.random.scatter(30);
        GameUnit* dead = man.battle.createMan(
            {.type = type_, .team = man.team, .position = man.position() + aside});
        if (dead) man.battle.scope.after(ticks(time_), [dead] { dead->death(); });
    }

    const int count_, type_, time_;
};

class HexSpell final : public ActiveSkill {
public:
    HexSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {}),
          range_(entry.get<float>("range")),
          count_(entry.get<int>("count")),
          time_(entry.get<int>("time")) {}

private:
    // The most dangerous enemies come first. `hasTarget` relies on this for `first_`, and
    // `doAttack` for cutting the list to the most dangerous ones.
    std::vector<GameUnit*> enemies(int count) const {
        UnitQuery query = groundEnemies(man, range_, count);
        query.order = UnitOrder::Danger;
        return findUnits(man.battle, query);
    }
    /// The skill is only cast if enough enemies are near: more than half as many as it can change
    /// at once.
    bool hasTarget() override {
        const std::vector<GameUnit*> units = enemies(10);
        // With `count_` 5, three enemies are enough (6 > 5) but two aren't (4 < 5); with `count_`
        // 4, three are needed as well. As at most 10 are counted, `count_` has to be below 20 for
        // the skill to be cast.
        const bool areEnough = 2 * std::ssize(units) > count_;
        if (!areEnough) return false;
        // For a `count_` of 0 or more, passing the test above means that the list isn't empty, so
        // `front()` is valid.
        first_ = units.front();
        return true;
    }
    // Relies on a successful `hasTarget` before it, which sets `first_`.
    void onStart() override { man.rotateTo(first_->position()); }
    bool doAttack() override {
        // A fresh search, so the enemies who are changed may differ from those whom `hasTarget`
        // counted.
        std::vector<GameUnit*> units = enemies(100);
        if (std::ssize(units) > count_) units.resize(count_);
        for (GameUnit* unit : units) unit->addCast("Hex", {.time = time_});
        return true;
    }

    const float range_;
    const int count_, time_;
    const GameUnit* first_ = nullptr;
};

/// Makes enemies fight each other.
class StaffCrazySpell final : public ActiveSkill {
public:
    StaffCrazySpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {}),
          count_(entry.get<int>("count")),
          time_(entry.get<int>("time")) {
        counter = randomCounter(man, time_);
    }

private:
    static constexpr std::string_view FLASH = "effFlashStar";

    std::vector<GameUnit*> enemies(UnitOrder order, int count) const {
        return findUnits(man.battle, {.centre = man.position(),
                                      .radius = man.range,
                                      .team = man.team,
                                      .order = order,
                                      .count = count});
    }
    // Unlike `HexSpell`, this needs the full number: with `count_` 3, three enemies must be in
    // range. The search stops at 10, so a larger `count_` could never be reached. Only the number
    // matters here, so the order is a plain one.
    bool hasTarget() override { return std::ssize(enemies(UnitOrder::Creation, 10)) >= count_; }
    void onStart() override {
        man.battle.scope.after(
            ticks(5), [this] { man.battle.createEffect(FLASH, man.hartPoint(), {.scale = 1.5F}); });
    }
    bool doAttack() override {
        // The victims are drawn at random only now, from the enemies who are in range at this
        // moment.
        for (GameUnit* unit : enemies(UnitOrder::Shuffled, count_)) {
            unit->addCast("Crazy", {.time = time_});
            unit->showEffect(FLASH, {0, unit->data.hartPoint.y});
        }
        return true;
    }

    const int count_, time_;
};

/// Sends enemies back along their road, except bosses. The unit doesn't cast this while the most
/// dangerous enemy is a boss.
class StaffTameSpell final : public ActiveSkill {
public:
    StaffTameSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {}),
          range_(entry.get<float>("range")),
          count_(entry.get<int>("count")),
          steps_(entry.get<int>("time")) {
        counter = randomCounter(man, steps_);
    }

private:
    bool isBoss(const GameUnit& unit) const {
        return man.battle.game.roster.isBoss(unit.data.type);
    }
    bool hasTarget() override {
        // Only the single most dangerous enemy is checked. A lesser boss may still be in range, so
        // `doAttack` has to test each unit again.
        const GameUnit* worst = findUnit(man.battle, {.centre = man.position(),
                                                      .radius = range_,
                                                      .team = man.team,
                                                      .order = UnitOrder::Danger});
        return worst && !isBoss(*worst);
    }
    bool doAttack() override {
        const UnitQuery around{.centre = man.position(),
                               .radius = range_,
                               .team = man.team,
                               .isHarts = false,
                               .count = count_};
        bigBumCommand(man.battle, around, [this](GameUnit& unit) {
            // The limit applies before this test, so a boss among the chosen units uses up a
            // place: with `count_` 3 and one boss among them, two enemies are sent back.
            if (!isBoss(unit)) tpBack(unit, steps_);
        });
        man.battle.playSound("magic_teleport");
        return true;
    }

    const float range_;
    const int count_, steps_;
};

/// The strongest enemy changes sides for a while.
class StaffTameSpellOld final : public ActiveSkill {
public:
    StaffTameSpellOld(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {}), time_(entry.get<int>("time")) {
        counter = randomCounter(man, time_);
    }

private:
    bool hasTarget() override {
        std::vector<GameUnit*> units = findUnits(
            man.battle,
            {.centre = man.position(), .radius = man.range, .team = man.team, .count = 10});
        // Flyers and enemies who are already tamed drop out after the search, so if all of the 10
        // found are such, there's no target even if others are near.
        std::erase_if(
            units, [](const GameUnit* unit) { return unit->isFlying || unit->isHaveCast("Tame"); });
        // Strength means the health left at present, not the full health. On a tie the first one
        // found wins, and an empty list gives `end()`, which becomes null below.
        const auto strongest = std::ranges::max_element(units, {}, &GameUnit::hp);
        target_ = strongest == units.end() ? nullptr : *strongest;
        return target_ != nullptr;
    }
    bool doAttack() override {
        // The target was chosen in `hasTarget` and may have died since then. It isn't replaced by
        // another; the attack is reported as not done.
        if (target_->isDead) return false;
        target_->addCast("Tame", {.time = time_});
        target_->showEffect("effFlameSham", {});
        return true;
    }

    const int time_;
    GameUnit* target_ = nullptr;
};

/// Throws the unit's shield at the most dangerous enemy.
class SheildDropSpell final : public ActiveSkill {
public:
    SheildDropSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {}),
          damage_(man.getDemage() * entry.get<double>("crit")),
          stun_(entry.get<int>("stun")),
          range_(entry.get<float>("range")),
          radius_(entry.get<float>("radius")) {
        // "time" is used only for this random start; without it, twice the reload time takes its
        // place.
        counter = randomCounter(man, entry.get("time", 2 * rules.reloading));
    }

private:
    bool hasTarget() override {
        target_ = findUnit(man.battle, {.centre = man.position(),
                                        .radius = range_,
                                        .team = man.team,
                                        .order = UnitOrder::Danger});
        return target_ != nullptr;
    }
    bool doAttack() override {
        // The throw itself hurts nobody. Stun, blood and damage all come from `hit`, which the
        // rocket calls when it strikes.
        man.battle.createRocket({.from = man.position() + Vec2{10, -18},
                                 .startAngle = 90 * static_cast<float>(man.leftOrRight()),
                                 .target = target_,
                                 .team = man.team,
                                 .radius = radius_,
                                 .onHit = [this](GameUnit& unit, Vec2 burst) { hit(unit, burst); },
                                 .image = copyShield()});
        return true;
    }
    /// Returns a copy of the shield that the unit wears. The shield is taken from a new, standing
    /// figure, because the unit may hold its own behind its back at the moment.
    Ref<Node> copyShield() const {
        Group& layer = *man.battle.mcFireBallsLevel;
        const Ref<BoneSprite> twin = man.createFigure(layer, man.battle.visualRandom);
        twin->setSequence(ANIM_STAY);
        const std::vector<Ref<Image>> found = copyParts(*twin, "Sheild", layer);
        // The figure was only needed as a source for the copy. Without this it would stay visible
        // on the layer.
        twin->removeSelf();
        // If the figure has no such part, the result is null, and the rocket is still launched
        // with the same effects on a hit.
        return found.empty() ? nullptr : found.front();
    }
    // Works on the unit that the rocket reports, not on `target_`. A `stun_` of 0 gives no stun
    // but leaves the damage.
    void hit(GameUnit& unit, Vec2 burst) {
        if (stun_ > 0) unit.addCast("Stun", {.time = stun_});
        for (const int facing : {1, -1}) {
            man.battle.createEffect("effCrit", burst, {.facing = facing});
        }
        for (int i = 0; i < 3; ++i) addBlood(unit, man, 1);
        man.setDamage(unit, {.damage = damage_});
    }

    const double damage_;
    const int stun_;
    const float range_, radius_;
    GameUnit* target_ = nullptr;
};

}  // namespace

void skills::addItemSkills(BattleKinds& kinds) {
    kinds.spells.add("HealUnitsSpell", makes<HealUnitsSpell>);
    kinds.spells.add("RiceUnitsSpell", makes<RiceUnitsSpell>);
    kinds.spells.add("HexSpell", makes<HexSpell>);
    kinds.spells.add("StaffCrazySpell", makes<StaffCrazySpell>);
    kinds.spells.add("StaffTameSpell", makes<StaffTameSpell>);
    // This key contains a space and so differs from the class name. It has to stay exactly so for
    // entries that use it.
    kinds.spells.add("StaffTameSpell Old", makes<StaffTameSpellOld>);
    kinds.spells.add("SheildDropSpell", makes<SheildDropSpell>);
    // The unit type that is raised comes from "unitType" in the entry, but this list is fixed. An
    // entry with a type other than 4 isn't covered by it.
    kinds.preloads["RiceUnitsSpell"] = {.units = {4}};
}

}  // namespace ravel
