// Skills from cards and pets that give a status effect to the enemies whom the unit hits, or to the
// units around it.
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "engine/Record.h"
#include "services/constants/Clips.h"
#include "skills/Families.h"

namespace ravel {
namespace {

// Reads the nested "data" record once, when the skill is built, so that each later hit or wave
// passes on the same name and values. Optional keys that are absent stay unset in `data`.
struct GivenCast {
    explicit GivenCast(const Record& entry) {
        const Record record = entry["data"];
        name = record.get<std::string>("name");
        data.time = record.maybe<int>("time");
        data.damage = record.maybe<double>("damage");
        data.perDamage = record.maybe<double>("perDamage");
        data.armor = record.maybe<double>("armor");
        data.count = record.maybe<double>("count");
        data.isCanKill = record.get("isCanKill", false);
        // This has to come after the last read, so a new key must be read above it.
        record.expectNoMoreKeys();
    }

    std::string name;
    CastData data;
};

class AddCastAttackSpell final : public Spell {
public:
    AddCastAttackSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          given_(entry),
          chance_(entry.get<double>("chance")),
          isOnAnyDamage_(entry.get<bool>("isOnAnyDamage")) {}

    // The chance is rolled before the kind of hit is checked, so a hit that gives nothing still
    // uses up a random number. Swapping the two tests would change the later rolls of the battle.
    void setDamage(GameUnit& target, const Hit& /*hit*/) override {
        if (!man.battle.random.chance(chance_)) return;
        // This looks at the clip shown when the hit lands. A hit that arrives during another clip
        // gives nothing unless `isOnAnyDamage_` is set.
        const bool isMeleeBlow = man.currentAnim == ANIM_ATTACK1;
        if (isOnAnyDamage_ || isMeleeBlow) target.addCast(given_.name, given_.data);
    }

private:
    const GivenCast given_;
    const double chance_;
    const bool isOnAnyDamage_;
};

class AddCastAuraSpell final : public Spell {
public:
    AddCastAuraSpell(GameUnit& man, const Record& entry)
        : Spell(man),
          given_(entry),
          chance_(entry.get<double>("chance")),
          time_(entry.get<int>("time")),
          count_(entry.get<int>("count")),
          range_(entry.get<float>("range")),
          isFriends_(entry.get<bool>("isFriends")) {}

    void update() override {
        // With `time_` 30, the first 29 calls return here and the 30th gives the effect and starts
        // the count again.
        if (++counter_ < time_) return;
        counter_ = 0;
        const UnitQuery around{.centre = man.position(),
                               .radius = range_,
                               .team = man.team,
                               .isFriend = isFriends_,
                               .isHarts = false,
                               .order = UnitOrder::Shuffled,
                               .count = count_};
        bigBumCommand(man.battle, around, [this](GameUnit& unit) {
            if (man.battle.random.chance(chance_)) unit.addCast(given_.name, given_.data);
        });
    }

private:
    const GivenCast given_;
    const double chance_;
    // `time_` counts the updates between two waves. The time inside `given_.data` is a separate
    // value that goes along with the effect.
    const int time_, count_;
    const float range_;
    const bool isFriends_;
    int counter_ = 0;
};

}  // namespace

void skills::addItemCasts(BattleKinds& kinds) {
    kinds.spells.add("AddCastAttackSpell", makes<AddCastAttackSpell>);
    kinds.spells.add("AddCastAuraSpell", makes<AddCastAuraSpell>);
}

}  // namespace ravel
