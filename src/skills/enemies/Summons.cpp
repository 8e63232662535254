#include "skills/Families.h"

namespace ravel {

void skills::addSummons(BattleKinds& /*kinds*/) {}

}  // namespace ravel
