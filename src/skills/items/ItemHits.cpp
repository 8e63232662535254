#include "skills/Families.h"

namespace ravel {

void skills::addItemHits(BattleKinds& /*kinds*/) {}

}  // namespace ravel
