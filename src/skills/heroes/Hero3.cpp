#include "skills/Families.h"

namespace ravel {

void skills::addHero3(BattleKinds& /*kinds*/) {}

}  // namespace ravel
