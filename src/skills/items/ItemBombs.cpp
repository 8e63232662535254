#include "skills/Families.h"

namespace ravel {

void skills::addItemBombs(BattleKinds& /*kinds*/) {}

}  // namespace ravel
