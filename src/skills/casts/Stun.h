// The unit stands where it is and sees stars.
#pragma once

#include "skills/casts/ShownCast.h"

namespace ravel {

class Stun final : public ShownCast {
public:
    Stun(GameUnit& man, const CastData& data);

private:
    void undo() override;
};

}  // namespace ravel
