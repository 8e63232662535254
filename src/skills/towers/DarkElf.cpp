// Skills of the dark elves: poisoned arrows, a mark that weakens an enemy, and an arrow that kills.
#include "battle/commands/Arrows.h"
#include "battle/commands/UnitQueries.h"
#include "services/constants/Clips.h"
#include "skills/ActiveSkill.h"
#include "skills/Families.h"
#include "skills/VolleySkill.h"

namespace ravel {
namespace {

/// Base class of skills that are aimed at one of the enemies around the dark elf.
class DarkElfSkill : public ActiveSkill {
protected:
    using ActiveSkill::ActiveSkill;

    UnitQuery around(float radius) const {
        return {.centre = man.position(),
                .radius = radius,
                .team = man.team,
                .order = UnitOrder::Shuffled,
                .count = 100};
    }
    void onStart() override { man.rotateTo(target->position()); }
    void shoot(std::string_view arrow, ArrowHit hit) {
        shootArrow(man, *target, arrow, std::move(hit));
        man.battle.playSound("sndArcherHeroShot");
    }

    GameUnit* target = nullptr;
};

/// Shoots a poisoned arrow at the enemy with the most health that isn't poisoned yet.
class DElfPoisonSpell final : public DarkElfSkill {
public:
    DElfPoisonSpell(GameUnit& man, const Record& entry)
        : DarkElfSkill(man, entry,
                       {.reloading = 300, .castAnim = std::string(ANIM_CAST2), .attackTime = 23}),
          perDamage_(entry.get("perDamage", 5.0)),
          time_(entry.get("time", 150)) {}

private:
    bool hasTarget() override {
        UnitQuery query = around(200);
        query.noInvisible = true;
        query.noSpirits = true;
        std::vector<GameUnit*> units = findUnits(man.battle, query);
        std::erase_if(units, [](const GameUnit* unit) { return unit->isHaveCast("Poison"); });
        if (units.empty()) return false;
        target = *std::ranges::max_element(units, {}, &GameUnit::hp);
        return true;
    }
    bool doAttack() override {
        shoot("arrows/ArrowGreen", {.effect = [this](GameUnit& unit) {
                  unit.addCast("Poison", {.time = time_, .perDamage = perDamage_});
              }});
        return true;
    }

    const double perDamage_;
    const int time_;
};

/// The dark elf looks at an enemy through his binoculars, and for a while it has less armour.
/// Bosses are left out.
class DElfMarkSpell final : public DarkElfSkill {
public:
    DElfMarkSpell(GameUnit& man, const Record& entry)
        : DarkElfSkill(man, entry,
                       {.reloading = 300,
                        .castAnim = std::string(ANIM_CAST3),
                        .attackTime = 10,
                        .sound = "darkelf_binoculars"}),
          armor_(entry.get("armor", 50.0)),
          time_(entry.get("time", 150)) {}

private:
    bool hasTarget() override {
        target = findUnit(man.battle, around(300), [this](const GameUnit& unit) {
            return !man.battle.game.roster.isBoss(unit.type);
        });
        return target != nullptr;
    }
    bool doAttack() override {
        target->addCast("EasyTarget", {.time = time_, .armor = armor_});
        return true;
    }

    const double armor_;
    const int time_;
};

/// Shoots a red arrow that hardly any enemy survives. A mark above the target warns of it.
class DElfKillSpell final : public DarkElfSkill {
public:
    DElfKillSpell(GameUnit& man, const Record& entry)
        : DarkElfSkill(man, entry, {.reloading = 300, .attackTime = 23}),
          damage_(entry.get("damage", 1000.0)) {}

    void cancel() override {
        DarkElfSkill::cancel();
        if (target) target->removeEffect(MARK);
    }

private:
    bool hasTarget() override {
        target = findUnit(man.battle, around(200));
        return target != nullptr;
    }
    void onStart() override {
        DarkElfSkill::onStart();
        const UnitDefinition& data = target->data;
        target->addEffect(MARK, data.hartPoint - Vec2{0, data.unitHeight + 10});
    }
    bool doAttack() override {
        shoot("arrows/ArrowRed", {.damage = damage_, .effect = [marked = target](GameUnit&) {
                                      marked->removeEffect(MARK);
                                  }});
        return true;
    }

    static constexpr std::string_view MARK = "anim/Target";

    const double damage_;
};

}  // namespace

void skills::addDarkElf(BattleKinds& kinds) {
    kinds.spells.add("DElfPoisonSpell", makes<DElfPoisonSpell>);
    kinds.spells.add("DElfMarkSpell", makes<DElfMarkSpell>);
    kinds.spells.add("DElfKillSpell", makes<DElfKillSpell>);
    kinds.spells.add("NearTargetsAttackSpell", makes<VolleySkill>);
}

}  // namespace ravel
