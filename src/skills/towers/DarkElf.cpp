#include "skills/Families.h"

namespace ravel {

void skills::addDarkElf(BattleKinds& /*kinds*/) {}

}  // namespace ravel
