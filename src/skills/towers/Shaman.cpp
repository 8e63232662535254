#include "skills/Families.h"

namespace ravel {

void skills::addShaman(BattleKinds& /*kinds*/) {}

}  // namespace ravel
