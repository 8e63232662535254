#include "skills/Skills.h"

#include "battle/BattleKinds.h"
#include "model/Game.h"
#include "skills/casts/Stun.h"

namespace ravel::skills {

void registerAll(Game& game) {
    auto& kinds = game.shared<BattleKinds>();
    kinds.casts.add("Stun", [](GameUnit& man, const CastData& data) {
        return std::make_unique<Stun>(man, data);
    });
}

}  // namespace ravel::skills
