#include "skills/Skills.h"

#include "battle/BattleKinds.h"
#include "skills/casts/AddProtection.h"
#include "skills/casts/Stun.h"
#include "skills/towers/Knight.h"

namespace ravel::skills {
namespace {

template <class Kind>
constexpr auto MAKE =
    [](GameUnit& man, const auto& given) { return std::make_unique<Kind>(man, given); };

}  // namespace

void registerAll(Game& game) {
    auto& kinds = game.shared<BattleKinds>();
    kinds.spells.add("KnightStunSpell", MAKE<KnightStunSpell>);
    kinds.spells.add("KnightArmorSpell", MAKE<KnightArmorSpell>);

    kinds.casts.add("AddProtection", MAKE<AddProtection>);
    kinds.casts.add("Stun", MAKE<Stun>);
}

}  // namespace ravel::skills
