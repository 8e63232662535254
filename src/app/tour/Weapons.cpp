// Every kind of attack at work, side by side, and the cheering afterwards.
#include "app/tour/Chapters.h"
#include "battle/ai/AttackCommands.h"
#include "battle/commands/UnitOrders.h"
#include "battle/units/GameUnit.h"

namespace ravel::chapters {
namespace {

// A unit with no states of its own, so that it attacks only when told to. The player's units and
// the orcs are turned in opposite directions to face each other.
GameUnit& standIn(GameEngine& battle, int type, int team, Vec2 place) {
    GameUnit& man = *battle.createMan({.type = type, .team = team, .position = place});
    man.unitAiManager.setBase(std::make_shared<AIManager>(StateList{}));
    man.hp = man.maxHp = 5000;
    man.rotateUnit(team == TEAM_PLAYER ? 1 : -1);
    return man;
}

}  // namespace

void weapons(Tour& tour) {
    constexpr int ORC = 41, KNIGHT = 100;
    tour.start("level1");
    tour.waitFor("wave 1");
    GameEngine& battle = tour.battle();

    // The first unit of the roster that has it shows each kind.
    std::map<std::string, std::pair<int, Record>> kinds;
    for (const auto& [type, data] : battle.game.roster.all()) {
        // The distance attack comes first if a unit has one, so its other attack isn't considered
        // here.
        const Record attack = data.distAttackCommand.value_or(data.attackCommand);
        // An attack that is already in the map is left as it is, which keeps the first unit.
        kinds.try_emplace(attack.get<std::string>("command"), type, attack);
    }
    int number = 0;
    for (const auto& [name, kind] : kinds) {
        // Three pairs to a row. Number 4, for example, has column 1 and row 1, and stands at x =
        // 100 + 310 = 410, y = 230 + 150 = 380.
        const Vec2 place{100 + 310 * static_cast<float>(number % 3),
                         230 + 150 * static_cast<float>(number / 3)};
        GameUnit& man = standIn(battle, kind.first, TEAM_PLAYER, place);
        const float apart = man.data.distAttackCommand ? 160 : MELEE_DISTANCE;
        GameUnit& orc = standIn(battle, ORC, TEAM_ENEMY, place + Vec2{apart, 0});
        AttackCommand(kind.second).execute(man, &orc);
        ++number;
    }
    // The three waits follow one another, so the pictures show successive stages of the same
    // attacks.
    tour.picture("bolts", ticks(3));
    tour.picture("in-flight", ticks(6));
    tour.picture("landing", ticks(21));

    // The copy keeps the loop valid if deleteIt() changes the array. The fighters go first, so
    // that only the three new knights are there to cheer.
    for (GameUnit* man : std::vector(battle.manArray())) man->deleteIt();
    for (const float x : {200.F, 400.F, 500.F}) standIn(battle, KNIGHT, TEAM_PLAYER, {x, 330});
    makeHappy(battle);
    tour.picture("cheering", ticks(28));
}

}  // namespace ravel::chapters
