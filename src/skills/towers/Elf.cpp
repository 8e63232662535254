#include "skills/Families.h"

namespace ravel {

void skills::addElf(BattleKinds& /*kinds*/) {}

}  // namespace ravel
