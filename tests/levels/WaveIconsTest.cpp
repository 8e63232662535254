// Checks where the icons of the next wave lie on the fields of the map's main road.
#include "battle/hud/EnemysShowIcon.h"
#include "levels/Pupil.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"

namespace ravel {
namespace {

/// The icon may lie beside an entrance that two roads share, but not closer to a third road.
void expectOnItsRoad(const GameEngine& battle, int line, Vec2 place) {
    const auto distance = [&](int other) {
        const Path road = battle.way.getWay(other);
        return (road.point(road.nearest(place)) - place).length();
    };
    EXPECT_LT(distance(line), 100) << battle.setup.level << ", road " << line;
    for (int other = 1; other <= battle.way.getLinesCount(); ++other)
        EXPECT_LT(distance(line), distance(other) + 50) << battle.setup.level << ", road " << line;
}

TEST(WaveIcons, LieAtTheirOwnRoadsAndApartFromEachOther) {
    NewGame game;
    BattleHost host;
    for (const Vec2 window : {Vec2{1366, 768}, Vec2{1600, 720}}) {
        game.resize(ScreenGeometry::of(window.x, window.y));
        for (const NodeData& node : game.levels.definitions.all()) {
            if (node.name == "purple1") break;  // the main road ends there
            const GameEngine battle(game, game.stage, setupOfLevel(game, node.level), host);
            for (const Wave& wave : battle.setup.balance.enemys) {
                battle.waves().icons().showIcon(wave);
                std::vector<Vec2> places;
                for (int line = 1; line <= battle.way.getLinesCount(); ++line) {
                    const Ref<Node> icon = game.stage.find("wave " + std::to_string(line));
                    if (!icon) continue;
                    const Vec2 place = icon->position();
                    expectOnItsRoad(battle, line, place);
                    for (const Vec2 spot : battle.setup.field.spots)
                        EXPECT_GT((spot - place).length(), 60) << battle.setup.level;
                    for (const Vec2 other : places)
                        EXPECT_GT((place - other).length(), 90) << battle.setup.level;
                    places.push_back(place);
                }
            }
        }
    }
}

/// In this level two roads begin far below the picture, so their icons lie where the roads enter
/// it.
TEST(WaveIcons, LieWhereTheirRoadBecomesVisible) {
    NewGame game;
    BattleHost host;
    BattleSetup setup = setupOfLevel(game, "levelQOM");
    setup.balance.enemys = {Wave(setup.field.roads.size(), {{ORC, 1}})};
    const GameEngine battle(game, game.stage, std::move(setup), host);
    for (int line = 1; line <= battle.way.getLinesCount(); ++line)
        expectOnItsRoad(battle, line, game.stage.find("wave " + std::to_string(line))->position());
}

}  // namespace
}  // namespace ravel
