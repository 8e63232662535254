/*
 * Runs the places that stay closed until a condition holds. Outside a preview, start() picks the
 * open, ready or closed look from the saved flag and isConditionMet(), and later events may still
 * call becomeReady(). A met condition alone doesn't open a lock: showMenu() does that at a tap, or
 * explains what is missing. The subclasses supply the condition, the alert and the look of each
 * state.
 */
#include "screens/map/nodes/Locks.h"

#include "engine/Shape.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "screens/map/LockMenus.h"
#include "services/Localization.h"
#include "services/events/CardEvents.h"
#include "services/events/MapEvents.h"

namespace ravel {
namespace {

constexpr Vec2 WRECK_POSITION{590, 1294};
constexpr Vec2 DOCK_POSITION{546, 1263};
/// The ship's place beside the first battle of the islands, where it hides nothing.
constexpr Vec2 ISLAND_POSITION{1963, 1660};

}  // namespace

// ---- all locks

void LockNode::start() {
    if (isPreview) return;
    listenToTaps();
    // The saved flag comes before the condition, so a lock once opened stays open whatever the
    // player has now.
    if (saveData().isOpen) {
        showOpen(true);
        showWays();
    } else if (isConditionMet()) {
        becomeReady();
    } else {
        showClosed();
    }
}

void LockNode::becomeReady() {
    const auto [name, textKey] = alert();
    // The name is passed twice, as the alert's own name, by which showMenu() removes it, and as
    // its picture.
    addAlert(name, textKey, {}, name);
    showReady();
}

void LockNode::showMenu() {
    if (saveData().isOpen) return;
    if (!isConditionMet()) return explain();
    removeAlert(alert().name);
    // Saved before any animation starts, so an animation that is cut short can't leave the lock
    // closed.
    saveData().isOpen = true;
    openSuccessors();
    showOpen(false);
}

// ---- stars

StarLock::StarLock(MapMenu& map, const NodeData& data, Standing standing)
    : LockNode(map, data, standing), stars_(map.shownStars()) {
    // Only the first state: start() replaces this ship if the lock is ready or open. A preview
    // keeps the damaged ship and has no gate, which works because start() returns there before
    // anything uses `gate_`.
    placeShip("map/ship-damaged", WRECK_POSITION);
    if (!isPreview) gate_ = add<Image>(game.pictures.get("map/star-lock"));
    start();
}

bool StarLock::isConditionMet() const { return stars_ >= levelData.as<node::Lock>().count; }

LockNode::Alert StarLock::alert() const {
    return {.name = "STAR_BRIRGE_MENU", .textKey = "alertStarBridge"};
}

void StarLock::placeShip(const std::string& picture, Vec2 position) {
    // The ship is a child of the map's layer and not of this node, so the old one must be removed
    // by hand. The layer is sorted again because the new ship stands at another height.
    if (ship_) ship_->removeSelf();
    ship_ = scope.own(map.things().addAt<Image>(position, game.pictures.get(picture)));
    map.things().sortByY();
}

void StarLock::showClosed() {
    const int count = levelData.as<node::Lock>().count;
    const auto counter = addAt<Group>({0, 34});
    counter->add<Shape>(Vec2{104, 32}, BLACK.withAlpha(0.7F), 10.F);
    counter->addAt<Image>({-34, -1}, game.pictures.get("map/star"));
    const auto starsOfCount = [this, count] {
        return std::to_string(stars_) + "/" + std::to_string(count);
    };
    const auto text =
        counter->addAt<Text>({12, 0}, starsOfCount(), game.texts.light(20, Face::Counter));
    // New stars appear one by one after this lock has been drawn, so the counter follows them. If
    // 10 are needed and 9 are shown, the next event removes the counter and makes the lock ready
    // without a new visit.
    game.observer.addEventListener(scope, ADD_STAR, [this, counter, text, starsOfCount] {
        // The listener lives as long as the scope, longer than the counter. Without this check,
        // each further star would call becomeReady() again.
        if (counter->isRemoved()) return;
        ++stars_;
        text->setText(starsOfCount());
        if (!isConditionMet()) return;
        counter->removeSelf();
        becomeReady();
    });
}

void StarLock::explain() { scope.start(playStory(levelData.as<node::Lock>().click_story)); }

void StarLock::showReady() {
    placeShip("map/ship", DOCK_POSITION);
    gate_->brightness = 0.3F;
    // Pulses without end, so burst() has to stop it before it shrinks the gate.
    scope.tween(gate_, ms(700), {.brightness = 0}, {.runs = Motion::FOR_EVER, .isPingPong = true});
}

void StarLock::showOpen(bool isAtOnce) {
    if (isAtOnce) {
        gate_->isVisible = false;
        return placeShip("map/ship", ISLAND_POSITION);
    }
    scope.start(burst());
    map.ground.goToPoint(levelData.position, 1000);
    if (!levelData.levels.empty()) {
        // The check above protects back(), which needs a list that isn't empty. The second glide
        // waits 1000 ms for the first to end, and its time grows with the distance: 900 units take
        // 3600 ms.
        const Vec2 goal = game.levels.getLevelDataFile(levelData.levels.back()).position;
        constexpr float MS_PER_UNIT = 4;
        const float distance = (goal - levelData.position).length();
        const int glideTime = static_cast<int>(MS_PER_UNIT * distance);
        map.ground.goToPoint(goal, glideTime, 1000);
    }
    scope.start(playStory(levelData.as<node::Lock>().open_story));
}

Task StarLock::burst() {
    gate_->stopTweens();
    // The pulse may have stopped halfway, so the brightness is reset.
    gate_->brightness = 0;
    // Not awaited, so the ship fades while the gate shrinks.
    scope.tween(ship_, ms(1000), {.alpha = 0});
    co_await scope.tween(gate_, ms(300), {.scale = 0.1F}, {.ease = Ease::inBack});
    game.effects.createEffect(*this, "effNinjaBang", {});
    gate_->isVisible = false;
    constexpr int VOYAGE = 4700;
    co_await ms(VOYAGE);
    // Comes 300 + 4700 = 5000 ms after the start. By then the old ship is invisible, and
    // placeShip() swaps it for a new image, which is then faded in.
    placeShip("map/ship", ISLAND_POSITION);
    scope.tweenFrom(ship_, ms(1000), {.alpha = 0});
}

// ---- cards

CardLock::CardLock(MapMenu& map, const NodeData& data, Standing standing)
    : LockNode(map, data, standing), portal_(addFigure("MapPortal", "run")) {
    addLockUnlessOpen(portal_);
    start();
}

bool CardLock::isConditionMet() const {
    // An empty list of cards counts as met.
    return std::ranges::all_of(levelData.as<node::Lock>().cards,
                               [this](const Card& card) { return isOwned(game, card); });
}

void CardLock::explain() {
    scope.own(game.stage.add<CardBridgeMenu>(game, levelData.as<node::Lock>().cards));
}

LockNode::Alert CardLock::alert() const {
    return {.name = "CARD_BRIRGE_MENU", .textKey = "alertCardBridge"};
}

void CardLock::showOpen(bool isAtOnce) {
    // The clip changes only here, so a portal that is ready but not yet tapped still plays "run".
    portal_->setSequence("stay");
    if (!isAtOnce) map.ground.goToPoint(levelData.position, 500);
}

// ---- a hero

HeroLock::HeroLock(MapMenu& map, const NodeData& data, Standing standing)
    : LockNode(map, data, standing), picture_(add<Image>(game.pictures.get(data.skin))) {
    addLockUnlessOpen(picture_);
    if (isOpeningNow) map.ground.goToPoint(data.position, 1000);
    start();
    // Makes the lock ready as soon as the hero is bought, while the map is open. Previews and
    // opened locks register too, so the handler has to leave them out.
    game.observer.addEventListener(scope, BUY_HERO, [this](const std::string& hero) {
        const bool isClosed = !isPreview && !saveData().isOpen;
        const bool isWantedHero = hero == levelData.as<node::Lock>().hero;
        if (isClosed && isWantedHero) becomeReady();
    });
}

bool HeroLock::isConditionMet() const {
    return game.heroes.isMyHero(levelData.as<node::Lock>().hero);
}

void HeroLock::explain() { scope.own(game.stage.add<HeroBridgeMenu>(game, levelData)); }

LockNode::Alert HeroLock::alert() const {
    return {.name = "HERO_BRIDGE_MENU", .textKey = "alertCardBridge"};
}

void HeroLock::showOpen(bool isAtOnce) {
    // The picture is the barrier itself, so it is hidden on every visit after the opening too.
    picture_->isVisible = false;
    if (isAtOnce) return;
    game.effects.createEffect(*this, "effNinjaBang", {});
    map.ground.goToPoint(levelData.position, 500);
}

}  // namespace ravel
