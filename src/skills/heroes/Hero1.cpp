#include "skills/Families.h"

namespace ravel {

void skills::addHero1(BattleKinds& /*kinds*/) {}

}  // namespace ravel
