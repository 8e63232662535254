// An experienced player looks at the next wave, then builds, raises, moves, revives and sells.
#include "backstage/tour/Tour.h"
#include "battle/Waves.h"
#include "battle/hud/CutScene.h"
#include "battle/towers/Tower.h"
#include "battle/units/GameUnit.h"
#include "model/map/LevelsManager.h"
#include "ui/SmallHelpManager.h"

namespace ravel::chapters {
namespace {

// Plays one battle around a single tower, whose index SPOT is shared by the steps. The battle
// starts from a prepared plan with little money; the tower is built, raised and moved before the
// first wave, and sold after it. The order matters, because moving the rally point and selling
// both need the tower that buildAndRaise() leaves behind.
constexpr std::size_t SPOT = 3;

void startWithFiveCards(Tour& tour) {
    tour.startAtMap();
    Game& game = tour.game();
    for (const char* node : {"level2", "level5"}) game.levels.addLevel(node)->progress = 3;
    BattlePlan plan = tour.planWithoutScript("level1");
    // Only entry 0 is replaced; the other entries keep what the plan for level1 gives them.
    plan.balance.enemys[0] = {{{41, 3}, {0, 1}, {54, 1}, {42, 1}}};
    plan.balance.startMoney = 95;
    plan.deck = {{{.name = "Knight", .level = 2}, {"Elf"}, {"Healer"}, {"Shaman"}, {"Ninja"}}};
    tour.enterBattle(std::move(plan));
}

void buildAndRaise(Tour& tour) {
    tour.openTowerMenu(SPOT);
    tour.picture("build-ring");
    tour.tap("Knight");
    tour.picture("first-level");
    tour.tap("Knight");
    // The first taps have just the 95 from the plan to spend. The large sum comes afterwards, so
    // that the shortcut can later buy several levels.
    tour.battle().addMoney(3000);
    tour.picture("upgrade-marker", ms(3000));

    Tower& tower = tour.openTowerMenu(SPOT);
    tour.waitFor("tap to go on");
    tour.picture("shortcut-explained", ms(1200));
    // The lesson still covers the ring, so this one tap has to end the pause and also reach the
    // control, whose help then shows.
    tour.tap("shortcut");
    tour.expect(tour.battle().smallHelps().isHelpShowed() && !tour.battle().isPause(),
                "the tap that closes the lesson also presses the control");
    tour.wait(ms(600));
    // A warrior must be dead before there is anyone to revive, so the first one is killed here.
    tower.warriors()[0]->death();
    tour.tap("rise");
    tour.picture("rise");
    tour.tap("shortcut");
    tour.picture("several-levels");
    tour.tap("shortcut");
    tour.expect(tower.card()->currentLevel > 3, "the shortcut buys several levels");
    tour.wait(ms(400));
    tour.openTowerMenu(SPOT);
    tour.tap("Knight");
    tour.picture("locked");
    tour.tap(SCREEN_CENTRE + Vec2{-300, -200});
    tour.wait(ms(400));
}

void moveRallyPoint(Tour& tour) {
    const Tower& tower = *tour.battle().towerArray()[SPOT];
    // The point is copied before the drag, since the tower's own value changes with it.
    const Vec2 before = *tower.moveToPoint;
    const Vec2 goal = tower.mcTower->localToContent({-120, 60});
    Stage& stage = tour.game().stage;
    stage.touch(Touch::Phase::Began, 0, tower.mcTower->localToContent({0, -40}));
    // The drag stays unfinished during the picture, so that it shows the point on its way. The
    // three touches share the id 0, which makes them one gesture.
    stage.touch(Touch::Phase::Moved, 0, goal);
    tour.picture("rally");
    stage.touch(Touch::Phase::Ended, 0, goal);
    tour.expect(tower.moveToPoint != before, "the rally point has moved");
}

void towers(Tour& tour) {
    startWithFiveCards(tour);
    tour.tap("wave 1");
    tour.picture("scouting", ms(1500));
    buildAndRaise(tour);
    moveRallyPoint(tour);

    tour.tap("timeContriller/Play");
    tour.waitFor("wave 1", ms(60'000));
    tour.picture("rest", ms(15'000));
    tour.tap("timeContriller/Play");
    tour.picture("called-early");
    tour.chooseAtTower(SPOT, "sell");
    // The tower is read from the array again, because after the sale the same index holds an empty
    // start tower.
    tour.expect(tour.battle().towerArray()[SPOT]->isStartTower(), "the tower is sold");
    tour.battle().cutScene().addRect();
    tour.picture("cut-scene", ms(1100));
}

const TourChapter CHAPTER{"towers", towers};

}  // namespace
}  // namespace ravel::chapters
