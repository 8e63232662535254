// Raises the armour to where blows do no more than scratch.
#pragma once

#include "skills/casts/ShownCast.h"

namespace ravel {

class AddProtection final : public ShownCast {
public:
    AddProtection(GameUnit& man, const CastData& data);

private:
    void undo() override;
};

}  // namespace ravel
