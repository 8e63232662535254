// Shows every kind of attack side by side, films a throw and dying warriors, and shows units that
// cheer.
#include "backstage/tour/Extras.h"
#include "backstage/tour/Tour.h"
#include "battle/ai/AttackCommands.h"
#include "battle/ai/UnitOrders.h"
#include "services/constants/Clips.h"

namespace ravel::chapters {
namespace {

/// Creates a unit that does nothing by itself, and that survives many hits.
GameUnit& createIdleUnit(GameEngine& battle, int type, int team, Vec2 place) {
    GameUnit& man = *battle.createMan({.type = type, .team = team, .position = place});
    man.unitAiManager.setBase(std::make_shared<AIManager>(StateList{}));
    man.hp = man.maxHp = 5000;
    man.rotateUnit(team == TEAM_PLAYER ? 1 : -1);
    return man;
}

Take takeOf(const GameEngine& battle, Vec2 place, Vec2 size, int shots, int framesApart) {
    const Vec2 centre = battle.subBackModel->localToContent(place);
    return {.centre = [centre] { return centre; },
            .size = size,
            .shots = shots,
            .framesApart = framesApart};
}

/// Films a bomber who throws a bomb at an orc. The film must show that the bomb leaves the hand
/// without a gap, and that the explosion doesn't hide the orc.
void filmThrow(Tour& tour) {
    constexpr int BOMBER = 150;
    GameEngine& battle = tour.battle();
    const GameUnit& bomber =
        *battle.createMan({.type = BOMBER, .team = TEAM_PLAYER, .position = {300, 330}});
    const GameUnit& orc = createIdleUnit(battle, SMALL_ORC, TEAM_ENEMY, {380, 330});
    tour.waitFor("the bomber begins to throw", [&] { return bomber.currentAnim == ANIM_ATTACK2; });
    tour.wait(ticks(bomber.timeToAttack - 3));
    tour.film("throw", takeOf(battle, {360, 280}, {240, 170}, 24, 2));
    tour.expect(orc.hp < orc.maxHp, "the film shows the explosion");
}

void filmDeaths(Tour& tour) {
    GameEngine& battle = tour.battle();
    Vec2 place{100, 330};
    for (const int type : {KNIGHT, 110, 130, 140, 150, 160, 170, 180, 190}) {
        createIdleUnit(battle, type, TEAM_PLAYER, place).death();
        place.x += 70;
    }
    tour.film("deaths", takeOf(battle, {380, 290}, {660, 120}, 12, 5));
}

void weapons(Tour& tour) {
    tour.start("level1");
    tour.waitFor("wave 1");
    GameEngine& battle = tour.battle();

    // Finds an example for each kind of attack: the first unit type that has it.
    std::map<std::string, std::pair<int, Record>> kinds;
    for (const auto& [type, data] : battle.game.roster.all()) {
        const Record attack = data.distAttackCommand.value_or(data.attackCommand);
        kinds.try_emplace(attack.get<std::string>("command"), type, attack);
    }
    int number = 0;
    for (const auto& [name, example] : kinds) {
        const auto& [type, attack] = example;
        const Vec2 place{100 + 310 * static_cast<float>(number % 3),
                         230 + 150 * static_cast<float>(number / 3)};
        GameUnit& man = createIdleUnit(battle, type, TEAM_PLAYER, place);
        const float distance = man.data.distAttackCommand ? 160 : MELEE_DISTANCE;
        GameUnit& orc = createIdleUnit(battle, SMALL_ORC, TEAM_ENEMY, place + Vec2{distance, 0});
        AttackCommand(attack).execute(man, &orc);
        ++number;
    }
    tour.picture("bolts", ticks(3));
    tour.picture("in-flight", ticks(6));
    tour.picture("landing", ticks(21));

    tour.wait(ms(1000));
    clearField(battle);
    filmThrow(tour);
    clearField(battle);
    filmDeaths(tour);
    tour.wait(ms(2200));

    for (const float x : {200.F, 400.F, 500.F})
        createIdleUnit(battle, KNIGHT, TEAM_PLAYER, {x, 330});
    makeHappy(battle);
    tour.picture("cheering", ticks(28));
}

const TourChapter CHAPTER{"weapons", weapons, TourChapter::Shapes::One};

}  // namespace
}  // namespace ravel::chapters
