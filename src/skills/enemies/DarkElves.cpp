#include "skills/Families.h"

namespace ravel {

void skills::addDarkElves(BattleKinds& /*kinds*/) {}

}  // namespace ravel
