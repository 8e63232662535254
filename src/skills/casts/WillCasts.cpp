// Status effects that give a unit another shape, or make it change sides.
#include "battle/ai/States.h"
#include "battle/ai/TameEnemy.h"
#include "model/effects/EffectDefinitions.h"
#include "services/constants/Clips.h"
#include "skills/Families.h"
#include "skills/casts/ShownCast.h"

namespace ravel {
namespace {

/// Turns the unit into a harmless sheep, which walks on along the road. Heroes keep their shape,
/// and only ignore orders.
class Hex final : public ShownCast {
public:
    Hex(GameUnit& man, const CastData& data) : ShownCast(man, "Hex", data) {
        if (!man.isHero) transform();
    }

private:
    void transform() {
        Game& game = man.battle.game;
        const std::vector<std::string> states = game.roster.statesOf(definition.statesArray);
        const std::string& skin = game.roster.getData(definition.type).skin;
        man.type.set(this, definition.type);
        man.damage.set(this, definition.damage);
        man.armor.set(this, definition.armor);
        man.magicArmor.set(this, definition.magicArmor);
        man.speed.set(this, definition.speed);
        // The figure of a sheep has only the normal clips.
        man.anim_stay.set(this, std::string(ANIM_STAY));
        man.anim_run.set(this, std::string(ANIM_RUN));
        man.anim_death.set(this, std::string(ANIM_DEATH));
        man.anim_melee.set(this, std::string(ANIM_ATTACK1));
        man.unitAiManager.set(this, std::make_shared<AIManager>(makeStates(man, states)));
        man.look.set(this, {definition.type,
                            game.animations.getSkinRandomArray(skin, man.battle.visualRandom)});
        man.addUrgentState(StunState(man, 2));
    }
};

/// The unit fights hand to hand for another side.
class Charm : public Cast {
public:
    void update(const CastData& data) override {
        timer = 0;
        time = data.time.value_or(definition_.time);
    }

protected:
    Charm(GameUnit& man, std::string_view name, const CastData& data)
        : Cast(man, 0),
          definition_(man.battle.game.effectDefinitions.cast(name)),
          taming_(man, {.team = data.team.value_or([&] {
                            return man.battle.random.integer(definition_.team,
                                                             definition_.lastTeam);
                        }),
                        .isCanMove = true,
                        .effect = definition_.loop->effect}) {
        Charm::update(data);
    }

private:
    void undo() override { taming_.remove(); }

    const CastDefinition& definition_;
    TameEnemy taming_;
};

/// The unit fights for a side of its own, against everybody.
class Crazy final : public Charm {
public:
    Crazy(GameUnit& man, const CastData& data) : Charm(man, "Crazy", data) {}
};

class Tame final : public Charm {
public:
    Tame(GameUnit& man, const CastData& data) : Charm(man, "Tame", data) {}
};

}  // namespace

void skills::addWillCasts(BattleKinds& kinds) {
    kinds.casts.add("Hex", makes<Hex>);
    kinds.casts.add("Crazy", makes<Crazy>);
    kinds.casts.add("Tame", makes<Tame>);
}

}  // namespace ravel
