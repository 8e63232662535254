// A battle with a fighter who has one skill, which only the test casts.
#pragma once

#include "services/constants/BattleRules.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {

struct Caster {
    Caster(int type, const std::string& entry)
        : test(straightRoad(), skills::registerAll),
          man(test.dummy({500, 400}, TEAM_PLAYER, type)) {
        man.addSpells(std::array{Record::parse(entry)});
    }

    Spell& spell() const { return *man.spells().back(); }
    bool becomesReady(int limit = 100) {
        return test.runUntil([&] { return spell().isSelect(); }, limit) >= 0;
    }
    /// Casts the skill as soon as it is ready; false if it isn't within that time.
    bool castWhenReady(int limit = 100) {
        const bool isReady = becomesReady(limit);
        if (isReady) spell().execute();
        return isReady;
    }

    /// Adds an enemy who belongs to the road, but stands still at that point of it.
    GameUnit& walker(int point) {
        GameUnit& unit = test.walker(ORC, point);
        unit.unitAiManager.setBase(std::make_shared<AIManager>(StateList{}));
        unit.armor.setBase(0);
        unit.hp = unit.maxHp = DUMMY_HP;
        unit.hpRegen = 0;
        return unit;
    }

    TestBattle test;
    GameUnit& man;
};

}  // namespace ravel
