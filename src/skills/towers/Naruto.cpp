#include "skills/Families.h"

namespace ravel {

void skills::addNaruto(BattleKinds& /*kinds*/) {}

}  // namespace ravel
