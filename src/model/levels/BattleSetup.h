// Everything that a battle starts from. The same setup and the same orders lead to the same battle
// on screens of the same size. The setup begins as a BattlePlan: the place and the player's choices
// for this battle. Start windows create the plan, and a restart uses it again. What the player owns
// is read each time the battle begins, so it includes what he has won meanwhile.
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
    std::string node;   ///< the place on the map
    std::string level;  ///< the name of the level in data/levels/rules.json
    Field field;
    LevelRules rules;
    LevelBalance balance;
    std::uint64_t seed = 1;
    int startWave = 1;
    /// Continues from the snapshot that was saved at the beginning of `startWave`.
    bool isResumed = false;
};

struct BattleChoice {
    /// If empty, `CardManager::towerTypes` is used.
    std::optional<std::vector<Card>> deck;
    std::vector<std::string> adsHeros;  ///< lent for ads; cleared when the first wave begins
    double startGoldBonus = 0;          ///< share that is added to the coins at the start
};

struct BattlePlan : BattlePlace, BattleChoice {};

struct Belongings {
    std::vector<Card> towerCards;
    std::vector<Card> magicCards;  ///< in the order of their slots
    /// What the player's training cards add to the units of each category, such as archers. The
    /// equipment of heroes is added later.
    std::map<UnitType, Gains> gradeGains;
    /// All heroes, even those who aren't owned, since a level's script may use any of them.
    std::vector<HeroSetup> heroes;
    /// The heroes who take part from the start, unless the rules forbid heroes.
    std::vector<std::string> selectedHeros;
    /// Selects a factor for coins from `GameData::gameModeMoneyArray`. It is stored in the save,
    /// and nothing in the game changes it.
    int gameMode = 1;
};

struct BattleSetup : BattlePlan, Belongings {
    BattleSetup() = default;
    /// The setup doesn't contain yet what the player owns: `setupFor` in Loadout.h adds that.
    BattleSetup(BattlePlan plan) : BattlePlan(std::move(plan)) {}

    /// Returns null if there is no such hero.
    const HeroSetup* findHero(std::string_view name) const;
    const HeroSetup* getHeroByUnit(int type) const;
};

}  // namespace ravel
