#include "skills/Families.h"

namespace ravel {

void skills::addHero6(BattleKinds& /*kinds*/) {}

}  // namespace ravel
