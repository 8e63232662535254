// A new player loses his first battle, then wins it, and still has his stars after a restart.
#include "backstage/tour/Tour.h"
#include "battle/Waves.h"
#include "battle/towers/Tower.h"
#include "battle/units/GameUnit.h"
#include "model/map/LevelsManager.h"
#include "services/constants/Clips.h"

namespace ravel::chapters {
namespace {

// Plays the first level three times in one chapter: lost, won, and left in the middle of a wave.
// Each round begins with the wait for its battle, and the helpers ask the tour for the current
// battle again, because a restart replaces it. The result may take up to 400 seconds, so both full
// battles are sped up first. Between the second and third round the program starts anew, which
// shows whether the win was kept.
void waitForResult(Tour& tour) {
    tour.waitFor(
        "the battle ends", [&] { return tour.battle().result().has_value(); }, ms(400'000));
}

void lose(Tour& tour) {
    for (const auto& tower : tour.battle().towerArray()) {
        // Towers marked as start towers are left alone, and the field still counts as one without
        // towers.
        if (!tower->isStartTower()) tower->sellTower();
    }
    tour.tap("timeContriller/SpeedUp");
    tour.tap("wave 1");
    tour.tap("wave 1");
    tour.picture("orcs-unopposed", ms(9000));
    waitForResult(tour);
    tour.expect(!tour.battle().result()->isWon, "a field without towers is lost");
    tour.waitFor("restartBig");
    tour.picture("defeat");
}

void win(Tour& tour) {
    tour.openTowerMenu(2);
    tour.tap("Ninja");
    tour.picture("ring-menu");
    // The first tap leaves the ring open for the picture, and this second one builds.
    tour.tap("Ninja");
    tour.picture("building", ms(300));
    tour.wait(ms(400));
    tour.chooseAtTower(4, "Elf");
    tour.tap("timeContriller/Play");
    // Index 2 is the spot where the Ninja was just chosen. The tower must already have a warrior
    // here, which the waits above allow for.
    const GameUnit& ninja = *tour.battle().towerArray()[2]->warriors()[0];
    tour.waitFor(
        "the ninja strikes", [&] { return ninja.currentAnim == ANIM_ATTACK1; }, ms(30'000));
    tour.picture("fight", ms(3700));

    tour.tap("timeContriller/Pause");
    // Read only after the pause has been tapped, so that equal counts before and after the picture
    // prove the standstill.
    const int tick = tour.battle().tickCount();
    tour.picture("pause");
    tour.expect(tour.battle().tickCount() == tick, "no ticks pass during the pause");
    tour.tap("b_continue");
    tour.wait(ms(600));
    // For more towers: the hero and the princess, who usually help here, come only during the
    // lesson.
    tour.battle().addMoney(1000);
    for (const std::size_t spot : {2, 2}) tour.chooseAtTower(spot, "Ninja");
    // Spot 4 has had one Elf choice already and gets two more, while spot 6 starts here.
    for (const std::size_t spot : {4, 4, 6, 6}) tour.chooseAtTower(spot, "Elf");
    tour.tap("timeContriller/SpeedUp");
    waitForResult(tour);
    tour.expect(tour.battle().result()->isWon, "four towers win the first battle");
    tour.waitFor("continueBig", ms(30'000));
    tour.picture("victory");
}

void quitInMidWave(Tour& tour) {
    tour.tap("timeContriller/Play");
    tour.wait(ms(5000));
    // Quits with a tower's menu still open and the wave under way.
    tour.openTowerMenu(0);
    tour.tap("timeContriller/Pause");
    tour.tap("b_quit");
    tour.tap("yes");
}

void firstBattle(Tour& tour) {
    tour.start();
    tour.skipComic();
    tour.waitFor("wave 1");
    tour.picture("field");
    lose(tour);
    tour.tap("restartBig");
    tour.tap("yes");
    tour.skipComic();
    tour.waitFor("wave 1");
    win(tour);
    // Read before the program restarts, so that the list is compared with the earlier value: 3
    // stars make it look for "star 3".
    const int stars = tour.game().levels.getProgress("level1");

    // Restarts the program before the map has shown the win.
    tour.start();
    tour.skipComic();
    tour.waitFor("star " + std::to_string(stars), ms(20'000));
    tour.picture("list-after-restart");
    tour.tap("level1");
    tour.tap("startE");
    tour.skipComic();
    quitInMidWave(tour);
    tour.waitFor("level1");
}

const TourChapter CHAPTER{"first-battle", firstBattle};

}  // namespace
}  // namespace ravel::chapters
