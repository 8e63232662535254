// An ability of one unit: a fighter's skill, a boss's move, what a card grants. The unit drives it
// through the hooks below. It stays in memory as long as the battle, so its timers may go on after
// its unit's death. It is made while the unit is half built, and may then read only its numbers,
// team and place.
#pragma once

#include <cmath>
#include <string>

#include "services/constants/DamageType.h"

namespace ravel {

class GameUnit;

/// Damage that is reckoned as a share of something goes up to the next whole number: 0.6 of 35 is
/// 21, though a machine may make it a trace more.
inline double roundUp(double damage) { return std::ceil(damage - 1e-9); }

/// A blow on its way to a unit.
struct Hit {
    double damage = 0;
    DamageType damageType = DamageType::PURE;
    SubType subType = SubType::NONE;
    const GameUnit* dealer = nullptr;  ///< none for poison, fire and the like
    bool isHarmless = false;           ///< it was dealt, and has cost no health
};

/// What spells and status effects have in common: they hear of the hits of their unit.
class HitHooks {
public:
    virtual ~HitHooks() = default;

    /// The unit has dealt a hit, perhaps a deadly one; its damage is that before the target's
    /// armour.
    virtual void setDamage(GameUnit& /*target*/, const Hit& /*hit*/) {}
    /// The unit is hit, after its armour. Answers the damage to take, which may be 0 or less.
    virtual double haveDamage(const Hit& hit) { return hit.damage; }
};

class Spell : public HitHooks {
public:
    explicit Spell(GameUnit& man) : man(man) {}

    GameUnit& man;
    /// That of its entry; set by the unit once it is made.
    std::string name;

    /// Every tick, before the unit's status effects and its AI.
    virtual void update() {}
    /// Whether it wants to be cast now. Asked whenever the AI looks for something to do.
    virtual bool isSelect() { return false; }
    /// Once a tick while it is cast, until it answers true.
    virtual bool execute() { return true; }
    /// An order has cut the cast short.
    virtual void cancel() {}
    virtual void changeAnim(std::string_view /*clip*/) {}
    /// The unit, dead by now, leaves the field.
    virtual void remove() {}
};

}  // namespace ravel
