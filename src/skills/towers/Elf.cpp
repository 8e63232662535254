// Skills of the elves: arrows from the bow and from the tower, fear, and an eagle that brings
// coins.
#include "battle/ai/AttackCommands.h"
#include "battle/commands/Arrows.h"
#include "battle/commands/Celebrations.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/Eagle.h"
#include "battle/commands/Flights.h"
#include "battle/commands/UnitQueries.h"
#include "battle/towers/Tower.h"
#include "services/constants/Clips.h"
#include "skills/ActiveSkill.h"
#include "skills/Amount.h"
#include "skills/CritSkill.h"
#include "skills/Families.h"

namespace ravel {
namespace {

/// Some enemies whom the elf hurts run back the way they came. Only units that walk a road can
/// flee.
class ElfFearSpell final : public Spell {
public:
    ElfFearSpell(GameUnit& man, const Record& entry)
        : Spell(man), chance_(entry.get("chance", 0.2)), time_(entry.get("time", 150)) {}

    void setDamage(GameUnit& target, const Hit& hit) override {
        if (man.battle.random.chance(chance_) && target.isBot && !hit.isHarmless)
            target.addCast("FearRun", {.time = time_});
    }

private:
    const double chance_;
    const int time_;
};

/// The large arrows on the tower's roof rise, gather above the most dangerous enemy, and strike it.
class ElfTowerSpell final : public ActiveSkill {
public:
    ElfTowerSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 150,
                       .castAnim = "",
                       .restart = Restart::AtStart,
                       .cancel = Cancel::Nothing,
                       .isOfTower = true}),
          damage_(damageOf(entry, man)) {}

private:
    bool hasTarget() override {
        tower_ = man.parentTower;
        target_ = findUnit(man.battle, {.centre = tower_->spot,
                                        .radius = 200,
                                        .team = man.team,
                                        .order = UnitOrder::Danger,
                                        .count = 1,
                                        .noSpirits = true});
        return target_ != nullptr;
    }
    bool doAttack() override {
        GameEngine& battle = man.battle;
        BoneSprite& building = tower_->building();
        const auto gathered = std::make_shared<int>(0);
        int number = 0;
        for (const Ref<Image>& arrow : copyParts(building, ARROW, *battle.mcEffectsContainer)) {
            battle.scope.start(fly(man, *tower_, *target_, arrow, damage_, gathered));
            ++number;
            const int regrowth = 90 + battle.visualRandom.integer(1, 30);
            battle.scope.after(ticks(regrowth), [tower = tower_, number] {
                tower->building().setPartVisible(ARROW, true, number);
            });
        }
        building.setPartVisible(ARROW, false);
        return true;
    }

    /// `gathered` counts the arrows that are ready to strike. Each waits a little longer than the
    /// one before, so that they strike one after another.
    static Task fly(GameUnit& man, Tower& tower, GameUnit& target, Ref<Image> arrow, double damage,
                    std::shared_ptr<int> gathered) {
        Scope& scope = man.battle.scope;
        const Vec2 aside = arrow->position() - tower.spot;
        co_await scope.tween(arrow, ticks(30),
                             {.x = arrow->x + 2 * aside.x, .y = arrow->y + 2 * aside.y},
                             {.ease = Ease::outQuad});
        if (!tower.isStartTower()) {
            const Vec2 above = target.getNextPosition(23) - Vec2{0, 150};
            co_await scope.tween(arrow, ticks(10),
                                 {.x = above.x + arrow->x - tower.spot.x, .y = above.y},
                                 {.ease = Ease::inOutQuad, .delay = 5});
        }
        const int arrowsBefore = *gathered;
        ++*gathered;
        co_await ticks(2 + 3 * arrowsBefore);
        const Vec2 aim = target.getNextPosition(8) + (target.hartPoint() - target.position());
        arrow->rotation = headingOf(arrow->position() - aim);  // the picture points down
        man.battle.playSound("sndBow");
        co_await scope.tween(arrow, ticks(8), {.x = aim.x, .y = aim.y}, {.ease = Ease::inBack});
        landArrow(man, arrow, {.damage = damage});
    }

    static constexpr std::string_view ARROW = "Arrow";

    const double damage_;
    Tower* tower_ = nullptr;
    GameUnit* target_ = nullptr;
};

/// An eagle brings coins, and for a while the shooters around the elf have a longer range.
class GendalfSpell final : public ActiveSkill {
public:
    GendalfSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 300,
                       .castAnim = std::string(ANIM_CAST2),
                       .attackTime = 20,
                       .sound = "archer_eagle_call"}),
          count_(entry.get("count", 25)),
          time_(entry.get("time", 150)),
          range_(entry.get("range", 20.F)) {}

private:
    bool hasTarget() override {
        return !isEagleFlying(man.battle) &&
               findUnit(man.battle, {.centre = man.position(), .radius = 200, .team = man.team});
    }
    void onStart() override { place_ = man.position(); }
    bool doAttack() override {
        return callEagle(man.battle, place_, [this, place = place_](Vec2 load) {
            GameEngine& battle = man.battle;
            battle.playSound("archer_eagle_coins");
            battle.addMoney(count_);
            tossCoins(battle, load, place, {.count = count_, .spread = {200, 160}});
            battle.scope.after(ticks(30), [this, place] { sharpenEyes(place); });
        });
    }
    void sharpenEyes(Vec2 place) const {
        const UnitQuery friends{.centre = place, .radius = 200, .team = man.team, .isFriend = true};
        bigBumCommand(man.battle, friends, [this](GameUnit& unit) {
            if (unit.data.isHaveSecondAttack)
                unit.addCast("AddGoldBonus", {.time = time_, .distance = range_});
        });
    }

    const int count_, time_;
    const float range_;
    Vec2 place_;
};

/// Six quick shots at the most dangerous enemy. When this enemy dies, the remaining shots go to the
/// next one.
class ElfArrowsSpell final : public ActiveSkill {
public:
    ElfArrowsSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {.reloading = 150, .attackTime = 10, .isDroppedWithUnit = true}),
          damage_(damageOf(entry, man)),
          range_(man.range),
          shot_(distAttackOf(man)) {}

private:
    bool hasTarget() override { return chooseTarget(); }
    bool chooseTarget() {
        GameUnit* found = findUnit(man.battle, {.centre = man.position(),
                                                .radius = range_,
                                                .team = man.team,
                                                .order = UnitOrder::Danger});
        if (found) target_ = found;
        return found != nullptr;
    }
    void onStart() override { man.rotateTo(target_->position()); }
    bool doAttack() override {
        shoot();
        for (int i = 1; i < 6; ++i) pending.after(ticks(9 * i), [this] { shoot(); });
        return true;
    }
    /// If there is no enemy left, the elf shoots at the place where the last enemy fell.
    void shoot() {
        counter = 0;
        if (target_->isDead) chooseTarget();
        man.rotateTo(target_->position());
        shot_.execute(man, target_, damage_);
    }

    const double damage_;
    const float range_;
    const AttackCommand shot_;
    GameUnit* target_ = nullptr;
};

}  // namespace

void skills::addElf(BattleKinds& kinds) {
    kinds.spells.add("ElfFearSpell", makes<ElfFearSpell>);
    kinds.spells.add("ElfTowerSpell", makes<ElfTowerSpell>);
    kinds.spells.add("GendalfSpell", makes<GendalfSpell>);
    kinds.spells.add("ElfCritSpell", makes<CritSkill>);
    kinds.spells.add("ElfArrowsSpell", makes<ElfArrowsSpell>);
    kinds.preloads["GendalfSpell"] = {.figures = {"Orel"}};
}

}  // namespace ravel
