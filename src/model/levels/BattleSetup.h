// All that a battle starts from, as one value; the same setup with the same orders gives the same
// battle on the same screen. It has three parts: where it is fought, what was chosen or lent for
// it, and what the player owns. The first two are its plan, which start windows make and a restart
// keeps. The third is read when the battle begins, every time, so whatever was won meanwhile comes
// along.
#pragma once

#include <cstdint>

#include "model/cards/Card.h"
#include "model/heroes/HeroSetup.h"
#include "model/levels/Field.h"
#include "model/levels/LevelRules.h"
#include "model/levels/WaveTable.h"
#include "services/constants/UnitType.h"

namespace ravel {

struct LevelBalance {
    int startMoney = 0;
    int monstersTotal = 0;  ///< lives
    WaveTable enemys;
};

struct BattlePlace {
    std::string node;   ///< of the map
    std::string level;  ///< of data/levels/rules.json
    Field field;
    LevelRules rules;
    LevelBalance balance;
    std::uint64_t seed = 1;
    int startWave = 1;
    /// It goes on from the snapshot that was taken at `startWave`.
    bool isResumed = false;
};

struct BattleChoice {
    /// None: that of the last battle.
    std::optional<std::vector<Card>> deck;
    std::vector<std::string> adsHeros;  ///< whom films bring, until the first wave
    double startGoldBonus = 0;          ///< as a share of the coins at the start
};

struct BattlePlan : BattlePlace, BattleChoice {};

struct Belongings {
    std::vector<Card> towerCards;
    std::vector<Card> magicCards;  ///< in the order of their slots
    /// For every unit of that category, before the gains of a hero's equipment.
    std::map<UnitType, Gains> gradeGains;
    /// Every hero there is, owned or not, since a level's script may field any of them.
    std::vector<HeroSetup> heroes;
    /// Those who are there from the start, unless the rules forbid heroes.
    std::vector<std::string> selectedHeros;
    /// Out of the save, 1 to 3: a factor on coins. Nothing in the game sets it.
    int gameMode = 1;
};

struct BattleSetup : BattlePlan, Belongings {
    BattleSetup() = default;
    /// With nothing of the player's yet: `setupFor` in Loadout.h brings it.
    BattleSetup(BattlePlan plan) : BattlePlan(std::move(plan)) {}

    /// Null if there is no such hero.
    const HeroSetup* findHero(std::string_view name) const;
    const HeroSetup* getHeroByUnit(int type) const;
};

}  // namespace ravel
