// Each function below registers the skills, status effects or magic cards of one source file.
// Nothing else in that file is public.
#pragma once

#include "battle/BattleKinds.h"

namespace ravel::skills {

/// Creates a `Kind`. For registries: `kinds.spells.add("KnightArmorSpell",
/// makes<KnightArmorSpell>)`.
template <class Kind>
constexpr auto makes =
    [](GameUnit& man, const auto& given) { return std::make_unique<Kind>(man, given); };

/// For skills that do nothing themselves, mostly because other code contains their effect. The data
/// only names them so that a card can show their stars.
constexpr auto makesNothing = [](auto& man, const Record& /*entry*/) {
    return std::make_unique<Spell>(man);
};

// Status effects.
void addStatCasts(BattleKinds& kinds);
void addHarmfulCasts(BattleKinds& kinds);
void addPaceCasts(BattleKinds& kinds);
void addStunCasts(BattleKinds& kinds);
void addWillCasts(BattleKinds& kinds);

// Skills of the fighters that towers send.
void addKnight(BattleKinds& kinds);
void addNinja(BattleKinds& kinds);
void addElf(BattleKinds& kinds);
void addNaruto(BattleKinds& kinds);
void addDarkElf(BattleKinds& kinds);
void addFatMan(BattleKinds& kinds);
void addGreenGuy(BattleKinds& kinds);
void addHealer(BattleKinds& kinds);
void addShaman(BattleKinds& kinds);

// Skills of heroes and of their equipment.
void addHero1(BattleKinds& kinds);
void addHero2(BattleKinds& kinds);
void addHero3(BattleKinds& kinds);
void addHero4(BattleKinds& kinds);
void addHero5(BattleKinds& kinds);
void addHero6(BattleKinds& kinds);
void addItemCasts(BattleKinds& kinds);
void addItemHits(BattleKinds& kinds);
void addItemSkills(BattleKinds& kinds);
void addItemBombs(BattleKinds& kinds);

// Skills of enemies.
void addOrcs(BattleKinds& kinds);
void addForest(BattleKinds& kinds);
void addSea(BattleKinds& kinds);
void addDarkElves(BattleKinds& kinds);
void addSpiders(BattleKinds& kinds);
void addBursting(BattleKinds& kinds);

// Skills of bosses.
void addBossDeaths(BattleKinds& kinds);
void addMinotaur(BattleKinds& kinds);
void addPudge(BattleKinds& kinds);
void addLandBosses(BattleKinds& kinds);

// Skills that no unit has yet.
void addSpare(BattleKinds& kinds);

// Magic cards.
void addStrikeCards(BattleKinds& kinds);
void addHelperCards(BattleKinds& kinds);
void addTrickCards(BattleKinds& kinds);
void addTapGame(BattleKinds& kinds);

}  // namespace ravel::skills
