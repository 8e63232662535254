#include "skills/Families.h"

namespace ravel {

void skills::addItemSkills(BattleKinds& /*kinds*/) {}

}  // namespace ravel
