#include "skills/Families.h"

namespace ravel {

void skills::addForest(BattleKinds& /*kinds*/) {}

}  // namespace ravel
