#include "skills/Families.h"

namespace ravel {

void skills::addLandBosses(BattleKinds& /*kinds*/) {}

}  // namespace ravel
