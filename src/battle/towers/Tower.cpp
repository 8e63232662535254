/*
 * Runs one building spot: a card turns it into a tower with warriors, further levels replace them,
 * and a sale empties it again. `setLevel` fills the card, the rally point and the slots, and
 * `sellTower` clears them together. Each slot holds a warrior and his respawn timer. A death
 * starts the timer, `doSome` counts it down, and every new warrior comes through `replace`, which
 * also removes the previous one.
 */
#include "battle/towers/Tower.h"

#include <numeric>

#include "battle/ai/UnitOrders.h"
#include "battle/towers/TowerMenu.h"
#include "battle/towers/TowerRally.h"
#include "battle/units/GameUnit.h"
#include "model/levels/BattleSetup.h"
#include "model/minigames/Medals.h"
#include "services/constants/BattleRules.h"
#include "services/events/BattleEvents.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

// Counted in calls of `doSome`.
constexpr int RESPAWN_TIME = 360;
constexpr float FORMATION_STEP = 20;
/// Shooters stand this far beside the road.
constexpr float ROAD_HEIGHT = 30;
// If no checked point of a road is nearer than this, the warriors gather at the tower's own spot.
constexpr float FARTHEST_ROAD = 800;
constexpr const char* EMPTY_SPOT = "TowerDefault";

/// Up to level 11, levels that look like the level before are marked with stars. Returns the stars'
/// x positions.
std::vector<float> starPlaces(int level) {
    const bool isLaterOddLevel = level >= 5 && level <= 11 && level % 2 == 1;
    if (level == 3) return {-10, 10};
    if (level == 2 || isLaterOddLevel) return {0};
    return {};
}

/// Checks only every second point, and returns the point before the nearest one, which is never the
/// last. A more exact result would move the warriors away from the places for which the waves are
/// balanced.
std::optional<std::size_t> indexBeforeNearest(const std::vector<Vec2>& points, Vec2 spot) {
    // Of five points, 0, 2 and 4 are compared. If 4 is nearest, the result is 3, so the caller can
    // still read the point after it for the road's direction. Of equally near points, the first
    // one wins.
    std::optional<std::size_t> chosen;
    float leastDistance2 = FARTHEST_ROAD * FARTHEST_ROAD;
    for (std::size_t i = 0; i < points.size(); i += 2) {
        const float distance2 = fieldDist2(points[i], spot);
        if (distance2 >= leastDistance2) continue;
        leastDistance2 = distance2;
        chosen = i == 0 ? 0 : i - 1;
    }
    return chosen;
}

Vec2 besideRoad(Vec2 onRoad, Vec2 next, Vec2 spot) {
    // Goes at a right angle to the road, once to each side, and the side nearer to the tower is
    // chosen.
    const Vec2 aside = direction(angleOf(next - onRoad) + 90) * ROAD_HEIGHT;
    const Vec2 oneSide = onRoad + aside;
    const Vec2 otherSide = onRoad - aside;
    return fieldDist2(oneSide, spot) < fieldDist2(otherSide, spot) ? oneSide : otherSide;
}

}  // namespace

// Levels count from 1 and array indexes from 0. A card level beyond the array is treated as its
// last entry, so the array needs at least one. The initialisers build on each other: `level` needs
// `line`, and `maxLevel` needs both.
TowerCard::TowerCard(const CardDefinitions& definitions, const Card& card)
    : line(&definitions.defender(card.name)),
      level(std::clamp<int>(card.level, 1, line->maxLevelArray.size())),
      maxLevel(line->maxLevelArray[level - 1]) {}

// `currentLevel` is the next level to buy, and the sum includes both ends. With prices 50, 60 and
// 80, going from `currentLevel` 2 to level 3 costs 60 + 80 = 140. Levels already bought cost 0.
int TowerCard::getUnitCost(int towerLevel) const {
    if (towerLevel < currentLevel) return 0;
    const auto prices = line->costArray.begin();
    const auto first = prices + currentLevel - 1;
    const auto end = prices + std::min(towerLevel, levelCount());
    return std::accumulate(first, end, 0);
}

Tower::Tower(GameEngine& battle, Vec2 spot)
    : battle(battle),
      spot(spot),
      mcTower(battle.mcUnitsContainer->addAt<Group>(spot)),
      buildingGroup_(mcTower->add<Group>()),
      rally_(std::make_unique<TowerRally>(*this)),
      menu_(std::make_unique<TowerMenu>(*this)) {
    showEmptySpot();
}

// Defined here because destroying the rally and the menu needs their complete types.
Tower::~Tower() = default;

std::vector<GameUnit*> Tower::warriors() const {
    std::vector<GameUnit*> units;
    for (const Slot& slot : slots_) units.push_back(slot.warrior);
    return units;
}

bool Tower::hasFallen() const {
    return std::ranges::any_of(slots_, [](const Slot& slot) { return slot.respawnTimer > 0; });
}

bool Tower::isCanPay(const TowerCard& card, int level) const {
    return level <= card.levelCount() && battle.money() >= card.getUnitCost(level);
}

std::optional<int> Tower::getMaxLevel(const TowerCard& card) const {
    // Tries the highest level first. With those prices and 100 coins, level 3 is too expensive at
    // 140, so the result is level 2 for 60. Nothing is returned if even the next level can't be
    // paid.
    for (int level = card.maxLevel; level >= card.currentLevel; --level) {
        if (isCanPay(card, level)) return level;
    }
    return std::nullopt;
}

void Tower::grade(const TowerCard& card, int level) {
    // Calculated before `setLevel`, which raises the stored card's `currentLevel`. If `card`
    // refers to that stored card, the cost would be 0 afterwards.
    const int cost = card.getUnitCost(level);
    setLevel(card, level);
    battle.addMoney(-cost);
    battle.game.observer.dispatchEvent(TOWER_GRADE_UNIT, {*this, *card_, card_->unitAt(level)});
}

void Tower::setLevel(TowerCard card, int level) {
    const bool isNew = isStartTower();
    // Must come before `currentLevel` is raised, or the level would count as bought and add
    // nothing to the value of a sale.
    spentMoney_ += card.getUnitCost(level);
    card.currentLevel = level + 1;
    card_ = card;

    const int type = card.unitAt(level);
    // A place chosen earlier is kept when the level rises. `createNewMan` needs this point, and
    // the final number of slots for the formation.
    if (!moveToPoint) moveToPoint = findClosedPoint(type);
    slots_.resize(card.line->manCount);
    for (std::size_t slot = 0; slot < slots_.size(); ++slot) createNewMan(type, slot, true);

    const std::string& skin = battle.game.roster.getData(type).towerSkin;
    showBuilding(skin);
    // The warriors of some cards have no building: a smaller stone shows that the spot is taken.
    if (skin == EMPTY_SPOT) building_->setScale(building_->yScale / 2);
    building_->playOnce(isNew ? "build" : "raise");
    // Added after `showBuilding`, which removes everything in the group, including the stars of
    // the previous level.
    for (const float x : starPlaces(level)) {
        buildingGroup_->addAt<Image>({x, -5}, battle.game.pictures.get("Star"), 0.4F);
    }
}

void Tower::showBuilding(const std::string& skin) {
    buildingGroup_->removeChildren();
    building_ = battle.effects.createAnim(*buildingGroup_, skin, {});
}

/// Shows the last frame of the spot's animation, in which nothing moves any more.
void Tower::showEmptySpot() {
    showBuilding(EMPTY_SPOT);
    building_->setFrame(building_->numFrames());
}

// Flattens the building while the dust of the sale rises.
void Tower::collapse() {
    const Ref<BoneSprite> ruin = building_;
    // Moved out of the building's group, because `showEmptySpot` clears that group straight after
    // this during a sale.
    mcTower->insert(ruin);
    battle.scope.tween(ruin, ticks(7), {.yScale = ruin->yScale / 5}).then([ruin] {
        ruin->removeSelf();
    });
}

void Tower::createNewMan(int type, std::size_t slot, bool playVoice) {
    const GameUnit* previous = slots_[slot].warrior;
    // A living warrior is replaced where he stands. A fallen or new one appears at the tower and
    // walks to his post.
    const bool isReplacingLiving = previous && !previous->isDead;
    const Vec2 place = isReplacingLiving ? previous->position() : spot + Vec2{0, 2};
    GameUnit& man = replace(slots_[slot], type, place);
    moveCommand(man, *moveToPoint + formationOffset(slot), {.isStayPoint = true});
    battle.createEffect("towers/TowerCreateEffect", place);
    if (playVoice) battle.game.sounds.playVoice(type);
}

GameUnit& Tower::replace(Slot& slot, int type, Vec2 place) {
    GameUnit& man = *battle.createMan(
        {.type = type, .team = TEAM_PLAYER, .position = place, .isTurnedByLot = true});
    if (slot.warrior) {
        // The old warrior must still be there for this, so he is dismissed afterwards. `dismiss`
        // resets the whole slot, so the new warrior is stored only after it.
        man.copyMansPosition(*slot.warrior);
    } else {
        battle.game.medals.isBuildUnits = true;
    }
    dismiss(slot);
    slot.warrior = &man;
    man.parentTower = this;
    return man;
}

void Tower::dismiss(Slot& slot) {
    if (slot.respawnBar) slot.respawnBar->removeSelf();
    if (slot.warrior) {
        slot.warrior->remove();
        slot.warrior->removeModel();
    }
    slot = {};
}

Vec2 Tower::formationOffset(std::size_t slot) const {
    if (slots_.size() == 1) return {};
    const auto count = static_cast<float>(slots_.size());
    // Spreads the warriors evenly on a circle: three stand at -65, 55 and 175 degrees with radius
    // 20. A single warrior stands exactly on the point.
    const float angle = 360 / count * static_cast<float>(slot) - 65;
    const float radius = FORMATION_STEP * count / 3;
    return direction(angle) * radius;
}

Vec2 Tower::findClosedPoint(int type) const {
    const std::vector<Vec2> points = battle.way.getAllLevelWayPoints();
    const std::optional<std::size_t> chosen = indexBeforeNearest(points, spot);
    if (!chosen) return spot;
    const Vec2 onRoad = points[*chosen];
    const bool isShooter = battle.game.roster.getData(type).isHaveSecondAttack;
    return isShooter ? besideRoad(onRoad, points[*chosen + 1], spot) : onRoad;
}

void Tower::rallyAt(Vec2 place) {
    // Stored so that warriors who return or are replaced later go to the new place as well.
    moveToPoint = place;
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        const Vec2 post = place + formationOffset(i);
        // A stunned warrior ignores the order below, but goes to this place later.
        slots_[i].warrior->pointToStay = post;
        moveCommand(*slots_[i].warrior, post, {.isStayPoint = true});
    }
}

void Tower::sellTower() {
    rally_->removeBackImage();
    battle.playSound("ui_unit_sell");
    // `addMoney` multiplies by this factor, which must not change the price of a sale.
    const double factor = GameData::gameModeMoneyArray.at(battle.setup.gameMode - 1);
    // Gives back three quarters of what was spent, rounded down. With 200 spent and a factor of
    // 1.5, the credit is 100, which `addMoney` turns into 150.
    const auto credit = static_cast<int>(spentMoney_ * 0.75 / factor);
    card_.reset();  // first, so that no skill revives a warrior who is removed below
    for (Slot& slot : slots_) {
        battle.createEffect("towers/StatueGradeEffect", slot.warrior->position());
        dismiss(slot);
    }
    slots_.clear();
    moveToPoint.reset();
    spentMoney_ = 0;
    // Takes the current building, so it must run before `showEmptySpot` replaces that.
    collapse();
    showEmptySpot();
    battle.createEffect("towers/TowerSellEffect", spot);
    menu_->hideTweenMenu();
    battle.addMoney(credit);
    battle.game.observer.dispatchEvent(TOWER_SELL, *this);
}

void Tower::youWariorDied(const GameUnit& unit) {
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        // A second report of the same death neither restarts the timer nor adds another bar and
        // icon.
        const bool isWaitingAlready = slots_[i].respawnTimer > 0;
        if (slots_[i].warrior != &unit || isWaitingAlready) continue;
        const Vec2 barPlace{0, 10 * static_cast<float>(i + 1)};
        slots_[i].respawnTimer = RESPAWN_TIME;
        slots_[i].respawnBar = battle.effects.createSprite(*mcTower, "newMenu/waveProgress",
                                                           barPlace, {.scale = 0.4F});
        menu_->showRiseIcon();
    }
}

void Tower::eventReloadingComplette(std::size_t slot) {
    // The fallen warrior stays in his slot until now, because his type is needed for the new one.
    createNewMan(slots_[slot].warrior->data.type, slot, false);
    menu_->removeRiseIcon();
}

void Tower::riseAll() {
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        if (slots_[i].respawnTimer > 0) eventReloadingComplette(i);
    }
    battle.addMoney(-risePrice());
}

void Tower::riseMan(const GameUnit& unit) {
    const auto slot = std::ranges::find(slots_, &unit, &Slot::warrior);
    if (slot == slots_.end()) return;
    // Unlike a respawn at the tower, he returns where he fell. Replacing him also clears his timer
    // and bar, so he isn't created a second time.
    replace(*slot, unit.data.type, unit.position());
    menu_->removeRiseIcon();
}

void Tower::doSome() {
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        Slot& slot = slots_[i];
        // Zero means that nobody is awaited in this slot. Otherwise the bar fills as the timer
        // falls: with 90 left of 360 it shows 0.75.
        if (slot.respawnTimer == 0) continue;
        --slot.respawnTimer;
        slot.respawnBar->setProgress(1 - static_cast<double>(slot.respawnTimer) / RESPAWN_TIME);
        if (slot.respawnTimer == 0) eventReloadingComplette(i);
    }
    if (coolDown > 0) --coolDown;
}

// Removes only the warriors. The building stays, because the field is visible behind the result.
void Tower::remove() {
    for (Slot& slot : slots_) dismiss(slot);
    // With no slots left, later calls of `doSome` and `rallyAt` find no warriors to handle.
    slots_.clear();
}

}  // namespace ravel
