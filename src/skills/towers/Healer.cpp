#include "skills/Families.h"

namespace ravel {

void skills::addHealer(BattleKinds& /*kinds*/) {}

}  // namespace ravel
