// Checks that a player in a hurry can build, upgrade and sell towers on all fields of the map's
// main road.
#include "battle/towers/TowerMenu.h"
#include "levels/Pupil.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"

namespace ravel {
namespace {

/// The first tap opens the ring, the second explains a button of it, the third confirms.
constexpr int TAPS_NEEDED = 3;
/// Frames from one tap to the next, and frames for which the finger is down.
constexpr int TIME_OF_TAP = 8, TIME_OF_TOUCH = 3;
/// If a button appears closer than this to the finger that has opened the ring, the player has to
/// pause.
constexpr float TOO_NEAR = 30;

class HurriedPlayer {
public:
    HurriedPlayer(TestGame& game, const GameEngine& battle, Tower& tower)
        : game_(game), battle_(battle), tower_(tower) {}

    /// Returns how many taps the player needs until the tower has another level; 0 if he would have
    /// to pause.
    int countTapsOn(std::string_view control) {
        const int levelBefore = level();
        const Vec2 tower = battle_.subBackModel->localToContent(tower_.tapBox().centre());
        int taps = 0;
        while (level() == levelBefore && taps < 3 * TAPS_NEEDED) {
            const Ref<Group> ring = tower_.menu().isOpen() ? tower_.menu().ring() : nullptr;
            const Ref<Node> icon = ring ? ring->find(control) : nullptr;
            // Where the button will be when the ring has opened: so far it is on its way there.
            const Vec2 place = icon ? ring->position() + icon->position() * RING_SCALE : tower;
            if (icon && (place - tower).length() < TOO_NEAR) return 0;
            tap(place);
            ++taps;
        }
        return taps;
    }

private:
    static constexpr float RING_SCALE = 1.3F;

    int level() const { return tower_.isStartTower() ? 0 : tower_.card()->currentLevel; }

    void tap(Vec2 place) {
        game_.stage.touch(Touch::Phase::Began, 0, place);
        game_.run(TIME_OF_TOUCH);
        game_.stage.touch(Touch::Phase::Ended, 0, place);
        game_.run(TIME_OF_TAP - TIME_OF_TOUCH);
    }

    TestGame& game_;
    const GameEngine& battle_;
    Tower& tower_;
};

TEST(HurriedTaps, BuildRaiseAndSellATowerWithThreeTapsEach) {
    TestGame game;
    game.saves.init();
    game.levels.addLevel("level2")->progress = 1;  // this unlocks "sell"
    BattleHost host;
    int actions = 0;
    for (const Vec2 window : {Vec2{1024, 768}, Vec2{1600, 720}}) {
        game.resize(ScreenGeometry::of(window.x, window.y));
        for (const NodeData& node : game.levels.definitions.all()) {
            if (node.name == "purple1") break;  // the main road ends there
            GameEngine battle(game, game.stage, setupOfLevel(game, node.level), host);
            battle.setMoney(1'000'000);
            const std::string card = battle.setup.towerCards.front().name;
            for (const auto& tower : battle.towerArray()) {
                game.run(Taps::REST + 1);
                HurriedPlayer player(game, battle, *tower);
                for (const std::string& control : {card, card, card, std::string("sell"), card}) {
                    const int taps = player.countTapsOn(control);
                    if (taps == 0) break;
                    ++actions;
                    EXPECT_EQ(taps, TAPS_NEEDED) << control << " at " << tower->spot.x << ", "
                                                 << tower->spot.y << " of " << node.name;
                }
            }
        }
    }
    EXPECT_GT(actions, 3000);
}

}  // namespace
}  // namespace ravel
