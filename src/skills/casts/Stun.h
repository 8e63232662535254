// The unit stands where it is and sees stars.
#pragma once

#include "battle/units/Cast.h"

namespace ravel {

class Stun final : public Cast {
public:
    Stun(GameUnit& man, const CastData& data);

private:
    void undo() override;
};

}  // namespace ravel
