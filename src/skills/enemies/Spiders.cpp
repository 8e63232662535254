#include "skills/Families.h"

namespace ravel {

void skills::addSpiders(BattleKinds& /*kinds*/) {}

}  // namespace ravel
