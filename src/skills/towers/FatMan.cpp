#include "skills/Families.h"

namespace ravel {

void skills::addFatMan(BattleKinds& /*kinds*/) {}

}  // namespace ravel
