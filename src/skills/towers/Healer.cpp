// Skills of the healers: they slow down enemies, and heal and strengthen the friends around them.
#include "battle/commands/UnitQueries.h"
#include "services/constants/Clips.h"
#include "skills/ActiveSkill.h"
#include "skills/Amount.h"
#include "skills/Families.h"

namespace ravel {
namespace {

/// Enemies whom the healer hits walk more slowly for a while.
class SlowSpell final : public Spell {
public:
    SlowSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          time_(entry.get("time", 150)),
          count_(entry.get("count", 2.0)),
          chance_(entry.get("chance", 1.0)) {}

    void setDamage(GameUnit& target, const Hit& /*hit*/) override {
        if (man.battle.random.chance(chance_))
            target.addCast("Slow", {.time = time_, .count = count_});
    }

private:
    const int time_;
    const double count_, chance_;
};

/// Returns up to nine friends within the healer's range. The query also finds the healer himself,
/// who is then removed. If he isn't among the found units, the last one is removed instead.
std::vector<GameUnit*> findFriends(GameUnit& man, UnitOrder order = UnitOrder::Creation) {
    constexpr int MOST_FRIENDS = 9, HEALER_HIMSELF = 1;
    std::vector<GameUnit*> units = findUnits(man.battle, {.centre = man.position(),
                                                          .radius = man.range,
                                                          .team = man.team,
                                                          .isFriend = true,
                                                          .order = order,
                                                          .count = MOST_FRIENDS + HEALER_HIMSELF});
    const bool wasAmongThem = std::erase(units, &man) > 0;
    if (!wasAmongThem && !units.empty()) units.pop_back();
    return units;
}

/// Heals the friend who has lost the largest share of health.
class HealerHealSpell final : public ActiveSkill {
public:
    HealerHealSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 30,
                       .attackTime = 15,
                       .sound = "healer_heal",
                       .firstCount = FirstCount::RandomRoundedUp}),
          hp_(entry.get("hp", 0.1)) {}

private:
    bool hasTarget() override {
        std::vector<GameUnit*> units = findFriends(man);
        std::erase_if(
            units, [](const GameUnit* unit) { return unit->hp <= 0 || unit->hp >= unit->maxHp; });
        const auto worst = std::ranges::min_element(
            units, {}, [](const GameUnit* unit) { return unit->hp / unit->maxHp; });
        if (worst == units.end()) return false;
        target_ = *worst;
        return true;
    }
    bool doAttack() override {
        if (target_->isDead) return false;
        target_->addHp(amountAboveAll(hp_, target_->maxHp));
        const Ref<Sprite> light = target_->showEffect("anim/Heal", target_->data.hartPoint);
        man.battle.scope.tweenFrom(light, ms(300), {.alpha = 0.1F});
        return true;
    }

    const double hp_;  ///< above 1: health points; else a share of the full health
    GameUnit* target_ = nullptr;
};

/// The friends around the healer hit harder for a while.
class HealerDamageSpell final : public ActiveSkill {
public:
    HealerDamageSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 300,
                       .castAnim = std::string(ANIM_CAST2),
                       .attackTime = 5,
                       .sound = "healer_heal",
                       .firstCount = FirstCount::RandomRoundedUp}),
          time_(entry.get("time", 150)),
          damage_(entry.get("damage", 0.3)) {}

private:
    bool hasTarget() override { return !findFriends(man).empty(); }
    bool doAttack() override {
        for (GameUnit* unit : findFriends(man, UnitOrder::Shuffled))
            unit->addCast("AddDamage", {.time = time_, .damage = damage_});
        return true;
    }

    const int time_;
    const double damage_;
};

}  // namespace

void skills::addHealer(BattleKinds& kinds) {
    kinds.spells.add("SlowSpell", makes<SlowSpell>);
    kinds.spells.add("HealerHealSpell", makes<HealerHealSpell>);
    kinds.spells.add("HealerDamageSpell", makes<HealerDamageSpell>);
    kinds.spells.add("HealerZeroSpell", makesNothing);  // his normal attack also hits others nearby
}

}  // namespace ravel
