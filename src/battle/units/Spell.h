// A skill of one unit, for example of a tower's fighter, a boss or a card. The unit calls the
// functions below. The object exists until the end of the battle, so its timers can continue after
// the unit's death. In its constructor, only the unit's numbers, team and position can be used.
#pragma once

#include <cmath>
#include <string>

#include "services/constants/DamageType.h"

namespace ravel {

class GameUnit;

/// Rounds up damage that is calculated as a percentage. The subtraction prevents rounding errors:
/// 60 % of 35 must be 21, not 22.
inline double roundUp(double damage) { return std::ceil(damage - 1e-9); }

/// A single hit on a unit.
struct Hit {
    double damage = 0;
    DamageType damageType = DamageType::PURE;
    SubType subType = SubType::NONE;
    const GameUnit* dealer = nullptr;  ///< often null, for example for poison
    bool isHarmless = false;           ///< the hit has not changed the target's health
};

/// Base class of skills and status effects: functions that are called when their unit hits or is
/// hit.
class HitHooks {
public:
    virtual ~HitHooks() = default;

    /// Called after the unit has hit `target`, which may be dead now. `hit.damage` is the damage
    /// before the target's armour.
    virtual void setDamage(GameUnit& /*target*/, const Hit& /*hit*/) {}
    /// Called when the unit is hit, after its armour has reduced the damage. Returns the damage to
    /// subtract, which may be 0 or negative.
    virtual double haveDamage(const Hit& hit) { return hit.damage; }
};

class Spell : public HitHooks {
public:
    explicit Spell(GameUnit& man) : man(man) {}

    GameUnit& man;
    /// The name in the data; set by the unit after the constructor.
    std::string name;

    /// Called every tick, before the unit's status effects and AI are updated.
    virtual void update() {}
    /// Returns true if the skill should be cast now. Called whenever the AI looks for something to
    /// do.
    virtual bool isSelect() { return false; }
    /// Called once a tick during the cast, until it returns true.
    virtual bool execute() { return true; }
    /// Called when an order or a stun interrupts the cast.
    virtual void cancel() {}
    virtual void changeAnim(std::string_view /*clip*/) {}
    /// Called when the unit leaves the field. The unit is already dead then.
    virtual void remove() {}
};

}  // namespace ravel
