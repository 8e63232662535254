// Skills of orcs, minotaurs and the birds that carry them: courage in numbers, healing, drums, and
// riders who go on when their mount is killed.
#include "battle/commands/AddBlood.h"
#include "battle/commands/Celebrations.h"
#include "battle/commands/Summons.h"
#include "battle/commands/UnitQueries.h"
#include "skills/DeathSkill.h"
#include "skills/Families.h"
#include "skills/enemies/AllySkill.h"

namespace ravel {
namespace {

/// Returns the units near `man` that are of the same kind as `man`, including `man` itself.
std::vector<GameUnit*> findKin(const GameUnit& man, float radius, int count,
                               UnitOrder order = UnitOrder::Creation) {
    // `count` limits the friends that are looked at, before the other kinds are sorted out below.
    // If 10 are asked for and 6 of those found are of another kind, 4 are returned, even when more
    // kin stand nearby.
    std::vector<GameUnit*> units = findUnits(man.battle, {.centre = man.position(),
                                                          .radius = radius,
                                                          .team = man.team,
                                                          .isFriend = true,
                                                          .order = order,
                                                          .count = count});
    // The result still contains `man`, as its type equals itself. Callers that want only the
    // others have to skip it.
    std::erase_if(units, [&](const GameUnit* unit) { return unit->unitType != man.unitType; });
    return units;
}

/// The unit hits harder while at least three of its kind are together.
class OrcCourageSpell final : public Spell {
public:
    OrcCourageSpell(GameUnit& man, const Record& entry)
        : Spell(man), damage_(entry.get("damage", 0.5)) {}

    void update() override {
        // Searching for units at every update would be wasteful, so it is done at every sixth. The
        // courage can therefore come or go up to five updates late.
        if (++counter_ % 6 != 0) return;
        // The unit counts itself, so two others of its kind within 150 are enough.
        if (findKin(man, 150, 100).size() >= 3) {
            // The cast has no time limit here, so it is the branch below that ends it. Both
            // branches run again at each check, whether or not anything has changed since the last
            // one.
            man.addCast("OrcCourage", {.damage = damage_});
        } else {
            man.removeCast("OrcCourage");
        }
    }

private:
    const double damage_;
    int counter_ = 0;
};

/// Heals other units of the same kind, one after another.
class OrcHeelSpell final : public ActiveSkill {
public:
    OrcHeelSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = entry.get<int>("reloading"),
                       .attackTime = 10,
                       .cancel = Cancel::Nothing}),
          share_(entry.get("hpProc", 0.2)) {}

private:
    // One wounded unit of the same kind is enough to start. The healer's own wounds don't count,
    // although findKin() returns him too.
    bool hasTarget() override {
        return std::ranges::any_of(findKin(man, man.range, 100), [this](const GameUnit* unit) {
            return unit != &man && unit->hp < unit->maxHp;
        });
    }
    bool doAttack() override {
        man.battle.playSound("healer_heal");
        int delay = 0;
        // Up to 10 friends are drawn in random order, so that it isn't always the oldest units
        // that are healed when there are many. Wounds aren't checked again: healthy kin in the
        // draw get their hearts as well.
        for (GameUnit* unit : findKin(man, man.range, 10, UnitOrder::Shuffled)) {
            // Skipped before `delay` grows, so the healer leaves no gap in the row: the others are
            // healed after 5, 10, 15 ticks and so on.
            if (unit == &man) continue;
            // The amount depends on full health, not on what is missing, and is fixed at the cast.
            // With the default share of 0.2, a unit with a maximum of 123 gets 24.6, rounded to
            // 25.
            const int amount = roundHalfUp(unit->maxHp * share_);
            delay += 5;
            man.battle.scope.after(ticks(delay), [unit, amount] { heal(*unit, amount); });
        }
        return true;
    }
    static void heal(GameUnit& unit, double amount) {
        // The unit may have been killed while it waited for its turn, and healing mustn't touch a
        // corpse.
        if (unit.isDead) return;
        showHearts(unit);
        unit.battle.effects.createEffect(*unit.battle.mcUnitsContainer, "effOSFire",
                                         unit.position() + Vec2{0, 3});
        unit.addHp(amount);
    }

    const double share_;
};

/// Once in a battle, the unit eats a ham when it has less than half of its health.
class OrcMeatSpell final : public ActiveSkill {
public:
    OrcMeatSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.attackTime = 20, .sound = "ogre_ham", .firstCount = FirstCount::Zero}),
          share_(entry.get("hpProc", 0.02)),
          count_(entry.get("count", 10)) {}

private:
    // Exactly half of the health isn't low enough yet. A unit in a melee has to finish it first,
    // however weak it is.
    bool hasTarget() override { return !isEaten_ && man.hp < man.maxHp / 2 && !man.isInMeleBattle; }
    bool doAttack() override {
        // Set before the first bite, so the skill can't be chosen again while the healing is still
        // going on.
        isEaten_ = true;
        man.battle.playSound("ogre_ham_heal");
        for (int i = 1; i <= count_; ++i) {
            // The bites come every 30 ticks, so by default the last one follows 300 ticks after
            // the cast. They run beside whatever the unit does next, and don't hold it up.
            man.battle.scope.after(ticks(30 * i), [this] {
                // Checked at each bite, so the healing ends with the unit's death instead of
                // giving health to a corpse.
                if (man.isDead) return;
                man.addHp(man.maxHp * share_, false);
                showHearts(man, 1);
            });
        }
        return true;
    }

    const double share_;
    const int count_;
    bool isEaten_ = false;
};

// Everything but the settings is in AllySkill. Unlike AntimageSpell, it leaves `isForOwnKindOnly`
// and `minAllies` at their defaults. The loop and the flash are names of effects that travel with
// the cast.
class OrcSpeedSpell final : public AllySkill {
public:
    OrcSpeedSpell(GameUnit& man, const Record& entry)
        : AllySkill(man, entry,
                    {.cast = "OrcSpeedBoost",
                     .data = {.time = entry.get("time", 150),
                              .armor = entry.get("armor", 50.0),
                              .proc = entry.get("proc", 0.5),
                              .loop = "anim/Drum",
                              .flash = "effDrumSpark"}},
                    "orc_drum") {}
};

// Works like OrcSpeedSpell, but the cast raises damage together with armour, and neither a sound
// nor an effect is named.
class MinotaurBuffSpell final : public AllySkill {
public:
    MinotaurBuffSpell(GameUnit& man, const Record& entry)
        : AllySkill(man, entry,
                    {.cast = "MinotaurBuff",
                     .data = {.time = entry.get("time", 150),
                              .damage = entry.get("damage", 0.5),
                              .armor = entry.get("armor", 50.0)}}) {}
};

/// Creates a unit of `type` where `man` was killed; it goes on along his road. Returns null if the
/// battle is decided already.
GameUnit* leaveBehind(const GameUnit& man, int type, SkinVariants variants) {
    // Nobody new may enter a battle that is already won or lost, so callers have to be ready for
    // null.
    if (man.battle.isGameOwer()) return nullptr;
    return summonWalker(
        man, {.type = type, .isOnSameRoad = true, .skinRandomArray = std::move(variants)});
}

// The rider has no looks to inherit, so an empty list of variants is passed.
class OrcRiderSpell final : public DeathSkill {
public:
    OrcRiderSpell(GameUnit& man, const Record& entry)
        : DeathSkill(man), type_(entry.get("type", 43)), time_(entry.get("time", 36)) {}

private:
    void onKilled(const Hit& /*hit*/) override {
        // Whether the battle is decided is checked by leaveBehind() when the 36 ticks are over,
        // not at the moment of death. The result isn't needed, so null does no harm here.
        man.battle.scope.after(ticks(time_), [this] { leaveBehind(man, type_, {}); });
    }

    const int type_, time_;
};

/// When the bird is killed, it drops the orc whom it carries. The orc looks the same as in the air.
class BirdOrcSpell final : public DeathSkill {
public:
    // "type" has no fallback, so the entry must say who is carried. The orc follows after only 3
    // ticks by default, while the dust at the bird's heart appears at once.
    BirdOrcSpell(GameUnit& man, const Record& entry)
        : DeathSkill(man), type_(entry.get<int>("type")), time_(entry.get("time", 3)) {}

private:
    void onKilled(const Hit& /*hit*/) override {
        GameEngine& battle = man.battle;
        battle.createEffect("effFMDust", man.hartPoint());
        battle.scope.after(ticks(time_), [this] { drop(); });
    }
    void drop() const {
        // The first variants are those of the bird's own parts.
        constexpr int BIRD_VARIANTS = 2;
        // A copy, so cutting off the front below doesn't change the look of the bird itself.
        SkinVariants variants = man.look.base().skinRandomArray;
        // Guards the erase against short lists. Of five variants the last three go to the orc; a
        // list with only one loses that one, and the orc gets an empty list.
        const int ofTheBird = std::min<int>(BIRD_VARIANTS, std::ssize(variants));
        variants.erase(variants.begin(), variants.begin() + ofTheBird);
        const GameUnit* rider = leaveBehind(man, type_, std::move(variants));
        // Null means that the battle is decided. There is no orc then, and so no place for the
        // dust.
        if (!rider) return;
        man.battle.effects.createEffect(*man.battle.mcBackContainer, "effDust", rider->position());
    }

    const int type_, time_;
};

/// The killed bird loses feathers and blood.
class BirdDeathSpell final : public DeathSkill {
public:
    BirdDeathSpell(GameUnit& man, const Record& /*entry*/) : DeathSkill(man) {}

private:
    void onKilled(const Hit& /*hit*/) override {
        // Waits one tick and draws the amounts anew for each side. Every loop draws its number
        // once, before the first pass, and then counts down, so the draw isn't repeated at each
        // turn.
        man.battle.scope.after(ticks(1), [this] {
            for (const int side : {-1, 1}) {
                for (int left = visualRandom().integer(1, 3); left > 0; --left) spill(side);
            }
            for (int left = visualRandom().integer(2, 5); left > 0; --left) loseFeather();
        });
    }

    // Makes one splash and one flying part for the given side. The part starts near the heart and
    // lands around a point 80 to that side of the feet, so the two sides spread apart.
    void spill(int side) {
        const AddBlood blood(man);
        const float angle = visualRandom().offset(-45, 45);
        blood.newR(man.hartPoint(), side, angle,
                   {.scale = 0.5F + static_cast<float>(visualRandom().real())});
        const Vec2 from = man.hartPoint() + visualRandom().scatter(10);
        const Vec2 to =
            man.position() + Vec2{80 * static_cast<float>(side), 0} + visualRandom().scatter(40);
        // Dividing by 10 gives a size between 0.3 and 0.6.
        const float scale = visualRandom().offset(3, 6) / 10;
        blood.newPart(from, to, scale, visualRandom().integer(12, 30));
        // Done for the right side only, so the ground gets one stain for each spill there and none
        // for those on the left.
        if (side > 0) blood.newBot(man.position() + visualRandom().scatter(40));
    }
    void loseFeather() {
        // The number is part of the effect's name, so effects with the endings 1, 2 and 3 have to
        // exist. A new feather needs the upper limit raised too.
        const std::string feather = "effPen" + std::to_string(visualRandom().integer(1, 3));
        const Vec2 place = man.hartPoint() + visualRandom().scatter(10);
        man.battle.createEffect(feather, place, {.rotation = visualRandom().offset(-30, 30)});
    }

    // All the gore draws from the generator for looks, so its varying number of draws doesn't
    // shift the results of `battle.random`, which decides the fight.
    Random& visualRandom() const { return man.battle.visualRandom; }
};

}  // namespace

void skills::addOrcs(BattleKinds& kinds) {
    kinds.spells.add("OrcCourageSpell", makes<OrcCourageSpell>);
    kinds.spells.add("OrcHeelSpell", makes<OrcHeelSpell>);
    kinds.spells.add("OrcMeatSpell", makes<OrcMeatSpell>);
    kinds.spells.add("OrcSpeedSpell", makes<OrcSpeedSpell>);
    kinds.spells.add("MinotaurBuffSpell", makes<MinotaurBuffSpell>);
    kinds.spells.add("OrcRiderSpell", makes<OrcRiderSpell>);
    kinds.spells.add("BirdOrcSpell", makes<BirdOrcSpell>);
    kinds.spells.add("BirdDeathSpell", makes<BirdDeathSpell>);
    // The number has to match the default type in OrcRiderSpell. An entry that names another type
    // isn't covered by it, and BirdOrcSpell, whose type always comes from its entry, has no such
    // line.
    kinds.preloads["OrcRiderSpell"] = {.units = {43}};
}

}  // namespace ravel
