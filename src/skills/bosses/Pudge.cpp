#include "skills/Families.h"

namespace ravel {

void skills::addPudge(BattleKinds& /*kinds*/) {}

}  // namespace ravel
