// A small battle: one straight road at y 400, one spot beside it, and one wave that the test has to
// call.
#pragma once

#include "battle/ai/AIManager.h"
#include "battle/ai/States.h"
#include "battle/units/GameUnit.h"
#include "engine/Text.h"
#include "model/levels/BattleSetup.h"
#include "services/constants/BattleRules.h"
#include "support/TestGame.h"

namespace ravel {

inline constexpr int ORC = 41;
inline constexpr int KNIGHT = 100;
inline constexpr int ELF = 140;
inline constexpr double DUMMY_HP = 1e6;
inline constexpr int START_MONEY = 200;

inline BattleSetup straightRoad(std::vector<Wave> waves = {{{{ORC, 1}}}}) {
    BattleSetup setup;
    setup.level = setup.node = "test";
    Road& road = setup.field.roads.emplace_back();
    for (int x = 0; x <= 1000; x += 10) road.push_back({static_cast<float>(x), 400});
    setup.field.spots = {{500, 330}};
    setup.balance = {.startMoney = START_MONEY, .monstersTotal = 5, .enemys = std::move(waves)};
    setup.towerCards = {{"Knight"}};
    return setup;
}

/// Returns all texts within `group` that can be read, without those that are still fading in.
inline std::vector<std::string> wordsIn(const Group& group) {
    std::vector<std::string> words;
    for (const Ref<Node>& node : group.children()) {
        if (node->alpha < 1) continue;
        if (const auto* text = dynamic_cast<const Text*>(node.get())) words.push_back(text->text());
        if (const auto* inner = dynamic_cast<const Group*>(node.get()))
            std::ranges::move(wordsIn(*inner), std::back_inserter(words));
    }
    return words;
}

/// Returns a number of a unit's skill from the data.
inline double numberOf(const UnitDefinition& unit, std::string_view skill, std::string_view key) {
    for (const Record& entry : unit.spells) {
        if (entry.get<std::string>("name") == skill) return entry.get<double>(key);
    }
    throw std::out_of_range(unit.skin + " has no " + std::string(skill));
}

/// From now on the unit does nothing but use its skills.
inline void castOnly(GameUnit& man) {
    man.unitAiManager.setBase(
        std::make_shared<AIManager>(makeStates(man, std::array{std::string("CastSpellsState")})));
}

struct TestBattle {
    /// `prepare` may register skills and scripts before the battle starts.
    explicit TestBattle(
        BattleSetup setup = straightRoad(), void (*prepare)(Game&) = [](Game&) {})
        : battle(prepared(game, prepare), game.stage, std::move(setup), host) {}

    GameUnit& put(int type, int team, Vec2 place) {
        return *battle.createMan({.type = type, .team = team, .position = place});
    }
    /// Adds an enemy who walks the road from that point on.
    GameUnit& walker(int type, int point = 1) {
        const Path way = battle.way.getWay(1);
        return *battle.createMan(
            {.type = type, .position = way.point(point), .way = way, .currentPoint = point});
    }

    /// Adds a unit without AI and armour, and with a lot of health.
    GameUnit& dummy(Vec2 place, int team = TEAM_ENEMY, int type = ORC) {
        GameUnit& man = put(type, team, place);
        man.unitAiManager.setBase(std::make_shared<AIManager>(StateList{}));
        man.armor.setBase(0);
        man.magicArmor.setBase(0);
        man.hp = man.maxHp = DUMMY_HP;
        man.hpRegen = 0;
        return man;
    }
    /// Empties the field for the next case of a table, which is much quicker than a new game.
    void clearField() {
        for (GameUnit* man : std::vector(battle.manArray())) man->deleteIt();
    }

    /// Taps the middle of the object with that name; false if there is none.
    bool tapOn(std::string_view name) {
        const Ref<Node> node = game.stage.find(name);
        if (node) game.tap(node->localToContent({}));
        return node != nullptr;
    }

    int runUntil(const std::function<bool()>& condition, int limit = 5000) {
        return ravel::runUntil(game, condition, limit);
    }

    TestGame game;
    BattleHost host;
    GameEngine battle;

private:
    static Game& prepared(Game& game, void (*prepare)(Game&)) {
        prepare(game);
        return game;
    }
};

}  // namespace ravel
