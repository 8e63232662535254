#include "skills/Families.h"

namespace ravel {

void skills::addHero4(BattleKinds& /*kinds*/) {}

}  // namespace ravel
