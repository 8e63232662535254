#include "skills/Families.h"

namespace ravel {

void skills::addMinotaur(BattleKinds& /*kinds*/) {}

}  // namespace ravel
