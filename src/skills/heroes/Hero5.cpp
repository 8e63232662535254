#include "skills/Families.h"

namespace ravel {

void skills::addHero5(BattleKinds& /*kinds*/) {}

}  // namespace ravel
