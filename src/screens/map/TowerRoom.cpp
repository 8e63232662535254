/*
 * Draws the inside of a tower as a scrolling shaft and lets the player pick a place in it.
 * `showPlaces` rebuilds everything in the shaft from the current records, first the dotted ways
 * and then the ledges, and runs again at each UPDATE_TOWER_MENU. It ends by choosing the current
 * floor and scrolling to it. `choose` replaces the panel below, which offers either the battle of
 * a floor or the opening of a ladder. Positions of places are measured from the foot of the tower,
 * so higher places have a smaller, negative y.
 */
#include "screens/map/TowerRoom.h"

#include "model/map/LevelsManager.h"
#include "model/map/TowerFloors.h"
#include "screens/results/BattleStart.h"
#include "screens/sidebattles/PrizeStrip.h"
#include "services/Localization.h"
#include "services/Utils.h"
#include "services/events/MapEvents.h"
#include "ui/Btn.h"
#include "ui/Countdown.h"

namespace ravel {
namespace {

constexpr Vec2 WALL{1064, 1360};
constexpr float PANEL_HIGH = 226;
// The shaft is 20 units higher than the space above the panel, so its lower end lies behind the
// panel's edge and leaves no gap.
constexpr Vec2 SHAFT{WALL.x, GH - PANEL_HIGH + 20};
constexpr Vec2 PANEL{0, (GH - PANEL_HIGH) / 2};
/// Scale of the prizes in the panel, so that they fit into its frame.
constexpr float NOTE_SCALE = 0.82F;
constexpr float FLAG_Y = -58;
constexpr float CRYSTALS_Y = -140;
constexpr float DOT_STEP = 34;
/// When the next floor is shown, this much below it is visible, too: the ledge on which the floor
/// stands, but not the flag beneath the ledge, which the panel would cut in half.
constexpr float BELOW = 62;
/// Dots that are closer than this to a ledge are left out.
constexpr float LEDGE_REACH = 70;

/// A floor's flag shows how many harder modes were won there. Floors have no harder modes yet, so
/// only the first flag is used.
constexpr std::array FLAGS{"BtnFlagStart", "BtnFlagNormal", "BtnFlagHard", "BtnFlagEasy"};

}  // namespace

TowerRoom::TowerRoom(Game& game, const NodeData& tower)
    : Room(game, "", game.texts.getName(tower.name, "Levels"), SILENT), tower_(tower) {
    // This centre puts the upper edge of the shaft at -GH / 2, the top of the design area,
    // whatever its height is.
    shaft_ = body->addAt<Scroller>({0, (SHAFT.y - GH) / 2}, game, SHAFT, Axis::Y);
    shaft_->isElastic = false;
    shaft_->toBack();
    // Sent to the back after the shaft, so the wall ends up behind it. The reverse order would
    // cover the shaft.
    addWall(game, *body, "armoury")->toBack();
    shaft_->setLength(WALL.y);
    shaft_->content->addAt<Image>(WALL / 2, game.pictures.file("scenes/tower.jpg"));
    visitTower(game, tower);
    showPlaces();
    game.observer.addEventListener(whileOpen, UPDATE_TOWER_MENU, [this] { showPlaces(); });
}

// ---- the places

void TowerRoom::showPlaces() {
    if (places_) places_->removeSelf();
    // Places are positioned relative to the foot of the tower.
    places_ = shaft_->content->addAt<Group>({WALL.x / 2, WALL.y});
    const auto records = game.levels.getLevelsByType(tower_.name);
    // All ways are drawn before the first ledge, so that the dots lie behind the ledges and flags.
    for (const NodeRecord* record : records) showWays(game.levels.getLevelDataFile(record->name));
    for (const NodeRecord* record : records) {
        const NodeData& place = game.levels.getLevelDataFile(record->name);
        const bool isLadder = place.type == NodeKind::towerBridge;
        // A ladder whose time is 0 has nothing left to wait for or to open. It gets no ledge, but
        // its ways are still drawn by the loop above.
        const bool isOpenLadder = isLadder && record->time == 0;
        if (isOpenLadder) continue;
        const auto ledge = places_->addAt<Group>(place.position);
        ledge->name = place.name;
        ledge->addAt<Image>({0, 24}, game.pictures.get("ledge"));
        if (isLadder) {
            addLadder(ledge, place, record->time);
        } else {
            addFlag(ledge, *record);
        }
        // The handler keeps the pointer to the record, so the record has to stay in place as long
        // as the ledge does.
        ledge->onTap([this, record] { choose(*record); });
    }
    const NodeRecord* next = currentFloor(game, tower_);
    // Without a current floor, the panel and the scroll position stay as they are.
    if (!next) return;
    choose(*next);
    const float floorY = game.levels.getLevelDataFile(next->name).position.y;
    // Close to the foot, the view ends at the ground instead of below the floor. In a shaft 600
    // high, a floor at -200 gives a lowest point of 0 and a centre of 1360 - 300 = 1060. A floor
    // at -500 gives -438 and a centre of 622.
    const bool isNearGround = -floorY < SHAFT.y / 2;
    const float lowestSeenY = isNearGround ? 0 : floorY + BELOW;
    shaft_->jumpTo(WALL.y + lowestSeenY - SHAFT.y / 2);
}

void TowerRoom::showWays(const NodeData& from) {
    for (const std::string& name : from.levels) {
        // A place without a record is left out, so no way leads to it yet.
        if (!game.levels.getLevelData(name)) continue;
        const Vec2 to = game.levels.getLevelDataFile(name).position;
        for (const Vec2 point : getPointsArray(from.position, to, DOT_STEP)) {
            const float toFirstLedge = (point - from.position).length();
            const float toSecondLedge = (point - to).length();
            // The distance to the nearer ledge decides. On a straight way of 140 units or less, no
            // point is farther than 70 from both ends, so no dot is left.
            const bool isOnLedge = std::min(toFirstLedge, toSecondLedge) <= LEDGE_REACH;
            if (!isOnLedge) places_->addAt<Image>(point, game.pictures.get("map/dot"));
        }
    }
}

void TowerRoom::addFlag(const Ref<Group>& ledge, const NodeRecord& record) {
    // The clamp keeps the index within the four flags, since `at` throws beyond them.
    const auto wonModes = static_cast<std::size_t>(std::clamp(record.mod, 0, 3));
    const std::string flag = std::string("buttons/mapMenu/") + FLAGS.at(wonModes);
    ledge->addAt<Image>({34, FLAG_Y}, game.pictures.get(flag));
    // A floor that hasn't been won shows its flag alone, without the row of crystals.
    if (record.progress == 0) return;
    for (int crystal = 1; crystal <= 3; ++crystal) {
        const auto mark = game.effects.createAnimation(
            *ledge, "Menu/crystalEffect", {30.F * static_cast<float>(crystal - 2), CRYSTALS_Y});
        mark->pause();
        // The animation is held on its last frame and serves as a still picture.
        mark->setFrame(mark->numFrames());
        const bool isWon = crystal <= record.progress;
        if (isWon) continue;
        // Crystals that are still missing appear as faint shadows. With progress 1, the first one
        // is bright and the other two are dark.
        mark->tint = BLACK;
        mark->alpha = 0.3F;
    }
}

void TowerRoom::addLadder(const Ref<Group>& ledge, const NodeData& ladder, Seconds end) {
    ledge->addAt<Image>({0, FLAG_Y}, game.pictures.get(ladder.image));
    // When the countdown ends, the ladder opens as it would from the button in the panel. The
    // lambda holds a reference, so `ladder` must outlive it.
    ledge->addAt<Countdown>({0, CRYSTALS_Y}, game, end, whileOpen.whileActive([this, &ladder] {
        openTowerLadder(game, ladder);
    }));
}

// ---- the panel

void TowerRoom::choose(const NodeRecord& record) {
    if (panel_) panel_->removeSelf();
    panel_ = body->addAt<Group>(PANEL);
    panel_->add<Panel>(game.pictures.get("window"), Vec2{WALL.x, PANEL_HIGH});
    const NodeData& place = game.levels.getLevelDataFile(record.name);
    const bool isLadder = place.type == NodeKind::towerBridge;
    // A ladder has no prizes beside its text, so there is more room for the text.
    const float width = isLadder ? 660 : 270;
    // Keeps the left edge at -485 for both widths. A text 660 wide is centred at -155, and one 270
    // wide at -350.
    const float x = width / 2 - 485;
    panel_->addAt<Text>({x, -44}, game.texts.getName(place.name, "Levels"),
                        game.texts.brown(29, Face::Title).fitted(width));
    panel_->addAt<Text>({x, 22}, game.texts.getDescription(place.name, "Levels"),
                        game.texts.brown(21).wrapped(width).evened().fitted(width, 100));
    if (isLadder) {
        showLadder(place);
    } else {
        showFloor(place, record.progress);
    }
}

void TowerRoom::showFloor(const NodeData& floor, int wonCrystals) {
    // Starts at the first crystal that isn't won, so notes for won ones are left out. The position
    // follows the crystal's own number: with one crystal won, the notes at 0 and 140 remain and
    // the place at -140 is empty.
    for (int crystal = wonCrystals; crystal < std::ssize(floor.price); ++crystal) {
        const float x = 140 * static_cast<float>(crystal - 1);
        const auto prizes = samplePrizes(game, floor.price[crystal]);
        const auto note =
            panel_->addAt<PrizeNote>({x, 0}, game, PrizeNote::Kind::Crystal, "", prizes);
        note->setScale(NOTE_SCALE);
        for (int gem = 0; gem <= crystal; ++gem) {
            // Centres one gem more than the crystal's index above the note. For index 1 they stand
            // 13 units left and right of its centre, for index 2 at -26, 0 and 26.
            const float side = static_cast<float>(gem) - static_cast<float>(crystal) / 2;
            panel_->addAt<Image>({x + 26 * side, -62}, game.pictures.get("gem"), 0.44F);
        }
    }
    panel_->addAt<Btn>(
        {366, 0}, game, "startLong", game.texts.getText("b_start"),
        [this, &floor] { start(floor); }, 240);
}

void TowerRoom::showLadder(const NodeData& ladder) {
    const Caption caption{
        .back = ladder.skin, .icon = "next", .text = game.texts.getText(ladder.text), .width = 240};
    const auto button = panel_->addAt<BtnNew>({366, 0}, game, caption,
                                              [this, &ladder] { openTowerLadder(game, ladder); });
    button->name = "open";
}

void TowerRoom::start(const NodeData& floor) {
    // A floor names no price, but it takes the same path as a paid battle, so the preparation and
    // the change of screen work alike.
    payForBattle(game, whileOpen, Price{}, MENU_CARDS,
                 [this, &floor] { prepareFloor(game, tower_, floor); });
}

}  // namespace ravel
