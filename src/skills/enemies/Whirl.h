// Creatures that spin through the defenders on their way. They cut whoever is beside them as long
// as they walk, and race while they spin.
#pragma once

#include "battle/units/GameUnit.h"

namespace ravel {

class Whirl : public Spell {
public:
    void update() final;

protected:
    /// `perDamage` is what one who stands beside it takes in a second.
    Whirl(GameUnit& man, float range, int perDamage);

    /// Asked at each of its steps, also while it stands.
    virtual bool wantsToSpin(bool isAnybodyNear) = 0;

private:
    void setSpinning(bool isSpinning);

    const float range_;
    const int damage_;
    int counter_ = 0;
};

}  // namespace ravel
