// A new player loses his first battle, wins it, and finds his stars again after a restart.
#include "app/tour/Chapters.h"
#include "battle/Waves.h"
#include "battle/towers/Tower.h"
#include "battle/units/GameUnit.h"
#include "model/map/LevelsManager.h"

namespace ravel::chapters {
namespace {

// Taps a little away from the tower's origin and gives the menu 600 ms to open. `spot` is an index
// into towerArray() and isn't checked.
Tower& openMenu(Tour& tour, std::size_t spot) {
    Tower& tower = *tour.battle().towerArray()[spot];
    tour.tap(tower.mcTower->localToContent({0, -20}));
    tour.wait(ms(600));
    return tower;
}

// A control takes two taps: win() takes its picture of the ring menu between them, and the
// building begins after the second.
void choose(Tour& tour, std::size_t spot, const std::string& control) {
    openMenu(tour, spot);
    tour.tap(control);
    tour.tap(control);
    tour.wait(ms(400));
}

// The result is empty while the battle runs. The limit is three minutes, since a battle takes far
// longer than a change of screens.
void waitForResult(Tour& tour) {
    tour.waitFor(
        "the battle ends", [&] { return tour.battle().result().has_value(); }, ms(180'000));
}

void lose(Tour& tour) {
    tour.tap("timeContriller/SpeedUp");
    tour.tap("wave 1");
    tour.tap("wave 1");
    tour.picture("orcs-unopposed", ms(9000));
    waitForResult(tour);
    tour.expect(!tour.battle().result()->isWon, "a field without towers is lost");
    tour.picture("defeat");
}

// Builds at the spots 2 and 3, starts the waves and checks the pause on the way to the victory.
void win(Tour& tour) {
    openMenu(tour, 2);
    tour.tap("Knight");
    tour.picture("ring-menu");
    tour.tap("Knight");
    tour.picture("building", ms(300));
    tour.wait(ms(400));
    choose(tour, 3, "Knight");
    tour.tap("timeContriller/Play");
    // Tower 2 must be finished here, because its first warrior is taken without a check.
    const GameUnit& knight = *tour.battle().towerArray()[2]->warriors()[0];
    tour.waitFor(
        "the knight strikes", [&] { return knight.currentAnim == ANIM_ATTACK1; }, ms(30'000));
    tour.picture("fight", ms(3700));

    tour.tap("timeContriller/Pause");
    // The count is read after the tap on the pause. Taking the picture comes between the two
    // readings, so a battle that ran on would show a higher count.
    const int tick = tour.battle().tickCount();
    tour.picture("pause");
    tour.expect(tour.battle().tickCount() == tick, "the battle stands in the pause");
    tour.tap("b_continue");
    waitForResult(tour);
    tour.expect(tour.battle().result()->isWon, "two knights beat ten orcs");
    tour.picture("victory", ms(2000));
}

void upgradeSellAndQuit(Tour& tour) {
    tour.waitFor("wave 1");
    tour.battle().addMoney(200);
    choose(tour, 1, "Knight");
    choose(tour, 1, "Knight");
    // The same reference is read again after the sale, so this relies on the spot keeping its
    // Tower object.
    Tower& tower = openMenu(tour, 1);
    // The first choice at spot 1 builds the tower and the second raises it, after which its card
    // is at level 3.
    tour.expect(tower.card()->currentLevel == 3, "the tower is raised");
    tour.picture("upgrade-menu");
    tour.tap("sell");
    tour.tap("sell");
    tour.expect(tower.isStartTower(), "the tower is sold");
    tour.wait(ms(400));
    tour.tap("timeContriller/Play");
    tour.wait(ms(5000));
    // The battle is paused and left while the menu of another spot has just been opened.
    openMenu(tour, 0);
    tour.tap("timeContriller/Pause");
    tour.tap("b_quit");
}

}  // namespace

void firstBattle(Tour& tour) {
    tour.start();
    tour.picture("logo");
    tour.waitFor("level1");
    tour.picture("list");
    tour.tap("level1");
    tour.waitFor("wave 1");
    tour.picture("field");
    lose(tour);
    tour.tap("b_restart");
    tour.waitFor("wave 1");
    win(tour);
    // Kept as a number before the second start, so that the list shown afterwards can be compared
    // with what was won earlier.
    const int stars = tour.game().levels.getProgress("level1");

    tour.start();
    tour.waitFor("star " + std::to_string(stars));
    tour.picture("list-after-restart");
    tour.tap("level1");
    upgradeSellAndQuit(tour);
    tour.waitFor("level1");
}

}  // namespace ravel::chapters
