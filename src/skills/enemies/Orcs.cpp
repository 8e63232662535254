#include "skills/Families.h"

namespace ravel {

void skills::addOrcs(BattleKinds& /*kinds*/) {}

}  // namespace ravel
