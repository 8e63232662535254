#include "skills/Families.h"

namespace ravel {

void skills::addHero2(BattleKinds& /*kinds*/) {}

}  // namespace ravel
