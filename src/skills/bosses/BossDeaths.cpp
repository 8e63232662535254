#include "skills/Families.h"

namespace ravel {

void skills::addBossDeaths(BattleKinds& /*kinds*/) {}

}  // namespace ravel
