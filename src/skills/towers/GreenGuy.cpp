#include "skills/Families.h"

namespace ravel {

void skills::addGreenGuy(BattleKinds& /*kinds*/) {}

}  // namespace ravel
