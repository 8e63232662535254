// A fixture for skills that an enemy uses on fighters who only stand there.
#pragma once

#include "services/constants/BattleRules.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {

struct EnemySkills : testing::Test {
    TestBattle test{straightRoad(), skills::registerAll};

    /// Adds an enemy with his normal AI who can't walk, and faces right.
    GameUnit& caster(int type) {
        GameUnit& man = test.put(type, TEAM_ENEMY, {500, 400});
        man.speed.setBase(0);
        man.rotateUnit(1);
        return man;
    }
    GameUnit& victim(float x, float y = 400) { return test.dummy({x, y}, TEAM_PLAYER, KNIGHT); }
    static double lostHp(const GameUnit& man) { return DUMMY_HP - man.hp; }
    /// The damage of one cut by a unit that spins. It cuts five times a second.
    static double damageOfCut(const GameUnit& man, std::string_view skill) {
        return std::round(numberOf(man.data, skill, "perDamage") / 5);
    }
    static void kill(GameUnit& man) { man.haveDemage({.damage = 2 * DUMMY_HP}); }
    /// Counts the living units of that type.
    auto count(int type) const {
        return std::ranges::count_if(test.battle.manArray(), [type](const GameUnit* man) {
            return man->type == type && !man->isDead;
        });
    }
};

}  // namespace ravel
