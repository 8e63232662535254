// Skills and status effects come in families. A family is one source file with nothing public in
// it but the function named here, which makes its kinds known to the game's battles.
#pragma once

#include "battle/BattleKinds.h"

namespace ravel::skills {

/// A maker for the registry: `kinds.spells.add("KnightArmorSpell", makes<KnightArmorSpell>)`.
template <class Kind>
constexpr auto makes =
    [](GameUnit& man, const auto& given) { return std::make_unique<Kind>(man, given); };

/// For a name that data only gives so that a card can show its stars; what it stands for lies
/// elsewhere.
constexpr auto makesNothing = [](auto& man, const Record& /*entry*/) {
    return std::make_unique<Spell>(man);
};

// Status effects.
void addStatCasts(BattleKinds& kinds);
void addHarmfulCasts(BattleKinds& kinds);
void addPaceCasts(BattleKinds& kinds);
void addStunCasts(BattleKinds& kinds);
void addWillCasts(BattleKinds& kinds);

// The towers' lines.
void addKnight(BattleKinds& kinds);
void addNinja(BattleKinds& kinds);
void addElf(BattleKinds& kinds);
void addNaruto(BattleKinds& kinds);
void addDarkElf(BattleKinds& kinds);
void addFatMan(BattleKinds& kinds);
void addGreenGuy(BattleKinds& kinds);
void addHealer(BattleKinds& kinds);
void addShaman(BattleKinds& kinds);

// Heroes and what they wear.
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

// Enemies, by their land.
void addOrcs(BattleKinds& kinds);
void addForest(BattleKinds& kinds);
void addSea(BattleKinds& kinds);
void addDarkElves(BattleKinds& kinds);
void addSpiders(BattleKinds& kinds);
void addBursting(BattleKinds& kinds);

// Bosses.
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
