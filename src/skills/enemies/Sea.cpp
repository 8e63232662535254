#include "skills/Families.h"

namespace ravel {

void skills::addSea(BattleKinds& /*kinds*/) {}

}  // namespace ravel
