// Base class of skills with which an enemy spins through the player's units. It hurts all who are
// near it while it walks.
#pragma once

#include "battle/units/GameUnit.h"

namespace ravel {

class Whirl : public Spell {
public:
    void update() final;

protected:
    /// `perDamage` is the damage per second to everybody within `range`.
    Whirl(GameUnit& man, float range, int perDamage);

    /// Called several times a second, even while the enemy stands still.
    virtual bool decideToSpin(bool isAnybodyNear) = 0;

private:
    void setSpinning(bool isSpinning);

    const float range_;
    const int damage_;
    int counter_ = 0;
};

}  // namespace ravel
