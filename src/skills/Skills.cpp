/*
 * Hands the game's shared `BattleKinds` to the function of each family, which adds its skills,
 * effects or cards under their names. A family doesn't register itself, so a new one needs a
 * declaration in `Families.h` and a call here.
 */
#include "skills/Skills.h"

#include "model/Game.h"
#include "skills/Families.h"

namespace ravel::skills {

void registerAll(Game& game) {
    // A reference, so that the families fill the game's own registry and not a copy.
    auto& kinds = game.shared<BattleKinds>();
    addStatCasts(kinds);
    addHarmfulCasts(kinds);
    addPaceCasts(kinds);
    addStunCasts(kinds);
    addWillCasts(kinds);

    addKnight(kinds);
    addNinja(kinds);
    addElf(kinds);
    addNaruto(kinds);
    addDarkElf(kinds);
    addFatMan(kinds);
    addGreenGuy(kinds);
    addHealer(kinds);
    addShaman(kinds);

    addHero1(kinds);
    addHero2(kinds);
    addHero3(kinds);
    addHero4(kinds);
    addHero5(kinds);
    addHero6(kinds);
    addItemCasts(kinds);
    addItemHits(kinds);
    addItemSkills(kinds);
    addItemBombs(kinds);

    addOrcs(kinds);
    addForest(kinds);
    addSea(kinds);
    addDarkElves(kinds);
    addSpiders(kinds);
    addBursting(kinds);
    addSpare(kinds);

    addBossDeaths(kinds);
    addMinotaur(kinds);
    addPudge(kinds);
    addLandBosses(kinds);

    addStrikeCards(kinds);
    addHelperCards(kinds);
    addTrickCards(kinds);
    addTapGame(kinds);
}

}  // namespace ravel::skills
