#include "skills/Families.h"

namespace ravel {

void skills::addNinja(BattleKinds& /*kinds*/) {}

}  // namespace ravel
