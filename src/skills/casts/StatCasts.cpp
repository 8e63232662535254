// Status effects that change a unit's numbers. Each effect calculates an amount when it begins, and
// adds this amount. So several effects sum up and may end in any order.
#include "model/heroes/ItemsManager.h"
#include "skills/Amount.h"
#include "skills/Families.h"
#include "skills/casts/ShownCast.h"

namespace ravel {
namespace {

/// Raises the unit's armour for a while. If the effect is added again meanwhile, only a higher
/// armour replaces the present one.
class AddArmor final : public ShownCast {
public:
    AddArmor(GameUnit& man, const CastData& data) : ShownCast(man, "AddArmor", data) {
        raise(need(data.armor));
    }
    void update(const CastData& data) override {
        ShownCast::update(data);
        raise(need(data.armor));
    }

private:
    void raise(double armor) {
        if (armor_ && *armor_ >= armor) return;
        armor_ = armor;
        man.armor.add(this, armor);
    }

    std::optional<double> armor_;
};

class AddMagicArmor final : public ShownCast {
public:
    AddMagicArmor(GameUnit& man, const CastData& data) : ShownCast(man, "AddMagicArmor", data) {
        man.magicArmor.add(this, data.magicArmor.value_or(definition.magicArmor));
    }
};

/// Raises the armour so far that blows hardly hurt.
class AddProtection final : public ShownCast {
public:
    AddProtection(GameUnit& man, const CastData& data) : ShownCast(man, "AddProtection", data) {
        man.armor.add(this, definition.armor - man.armor);
    }
};

/// Raises the unit's damage if `damage` is positive (a blessing), and lowers it if `damage` is
/// negative (a curse). A curse doesn't prolong a blessing, nor a blessing a curse.
class AddDamage final : public ShownCast {
public:
    AddDamage(GameUnit& man, const CastData& data)
        : ShownCast(man, "AddDamage", data), isCurse_(need(data.damage) < 0) {
        const double added = std::floor(amountOf(need(data.damage), man.getDemage()));
        man.damage.add(this, std::max(added, -man.damage.get()));
    }
    void update(const CastData& data) override {
        if ((need(data.damage) < 0) == isCurse_) ShownCast::update(data);
    }

private:
    const bool isCurse_;
};

class EasyTarget final : public ShownCast {
public:
    EasyTarget(GameUnit& man, const CastData& data) : ShownCast(man, "EasyTarget", data) {
        man.armor.add(this, -need(data.armor));
        man.magicArmor.add(this, -need(data.armor));
    }
};

class Voodoo final : public ShownCast {
public:
    Voodoo(GameUnit& man, const CastData& data) : ShownCast(man, "Voodoo", data) {
        const double share = data.count.value_or(definition.count);
        const double armor = std::floor(100 * share + 1e-9);
        man.armor.add(this, -armor);
        man.magicArmor.add(this, -armor);
        man.damage.add(this, -std::floor(man.damage * share));
    }
};

class MinotaurBuff final : public ShownCast {
public:
    MinotaurBuff(GameUnit& man, const CastData& data) : ShownCast(man, "MinotaurBuff", data) {
        man.damage.add(this, std::floor(man.damage * need(data.damage)));
        man.magicArmor.add(this, need(data.armor));
    }
};

/// The unit hits harder until the skill that has given it this effect removes it.
class OrcCourage final : public ShownCast {
public:
    OrcCourage(GameUnit& man, const CastData& data) : ShownCast(man, "OrcCourage", data) {
        man.damage.add(this, amountOf(need(data.damage), man.damage));
    }
    void eventFrame() override {}
};

/// Gives a shooter a longer range, and shows the old and the new one.
class AddGoldBonus final : public ShownCast {
public:
    AddGoldBonus(GameUnit& man, const CastData& data) : ShownCast(man, "AddGoldBonus", data) {
        man.showCircle();
        const float distance = data.distance.value_or(definition.distance);
        growth_ = man.battle.scope.after(ticks(5), [this, distance] { grow(distance); });
    }

private:
    void grow(float distance) {
        man.hideCircle();
        man.range.add(this, distance);
        man.showCircle();
        man.battle.scope.after(ticks(15), [&man = man] { man.hideCircle(); });
    }
    void undo() override {
        ShownCast::undo();
        if (!growth_.isActive()) return;
        growth_.cancel();
        man.hideCircle();
    }

    Handle growth_;
};

/// Replaces what the unit holds in its hand with a piece of equipment.
class AddItem final : public ShownCast {
public:
    AddItem(GameUnit& man, const CastData& data)
        : ShownCast(man, "AddItem", data),
          item_(man.battle.game.itemParts.getItemParts(need(data.item)).front()) {
        const double added = amountOf(data.damage.value_or(man.damage), man.damage);
        man.damage.add(this, std::floor(added));
        flashAtHand();
        takeItem();
        changed_ = man.figureChanged.connect([this] { takeItem(); });
    }

private:
    void takeItem() {
        own_ = man.mcGuy->changePart(item_.part,
                                     man.battle.game.pictures.sequence("items", item_.picture));
    }
    void flashAtHand() const {
        const std::optional<Affine> part = man.mcGuy->getPart(item_.part);
        if (!part || man.isDead) return;
        const Affine place = man.mcGuy->transform() * *part;
        man.battle.effects.createEffect(*man.mcGuyContainer, "effBangWood", {place.tx, place.ty},
                                        {.rotation = angleOf({place.a, place.b}) + 90});
    }
    void undo() override {
        changed_.cancel();
        ShownCast::undo();
        flashAtHand();
        man.mcGuy->changePart(item_.part, own_);
    }

    const WornPicture& item_;
    Sequence own_;
    Handle changed_;
};

}  // namespace

void skills::addStatCasts(BattleKinds& kinds) {
    kinds.casts.add("AddArmor", makes<AddArmor>);
    kinds.casts.add("AddMagicArmor", makes<AddMagicArmor>);
    kinds.casts.add("AddProtection", makes<AddProtection>);
    kinds.casts.add("AddDamage", makes<AddDamage>);
    kinds.casts.add("EasyTarget", makes<EasyTarget>);
    kinds.casts.add("Voodoo", makes<Voodoo>);
    kinds.casts.add("MinotaurBuff", makes<MinotaurBuff>);
    kinds.casts.add("OrcCourage", makes<OrcCourage>);
    kinds.casts.add("AddGoldBonus", makes<AddGoldBonus>);
    kinds.casts.add("AddItem", makes<AddItem>);
}

}  // namespace ravel
