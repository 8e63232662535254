/*
 * Gives the places on the map their common behaviour: figures, locks, taps, signs and the opening
 * of further places. The standing given at construction decides much of it: a preview ignores taps
 * and has no save data, and a new place breaks its lock. A tap leads through `showMenu` to the
 * start dialog, and closing that calls `menuCallBack`. Animations and listeners run in the place's
 * own scope, so the map can stop them while the place stays visible.
 */
#include "screens/map/MapNode.h"

#include "model/map/LevelBattle.h"
#include "model/map/SideBattles.h"
#include "services/Localization.h"
#include "services/events/MapEvents.h"
#include "services/sound/SoundManager.h"
#include "ui/StoryShower.h"
#include "ui/Window.h"

namespace ravel {

MapNode::MapNode(MapMenu& map, const NodeData& data, Standing standing)
    : Scoped(map.scope),
      game(map.game),
      map(map),
      levelData(data),
      isOpeningNow(standing == Standing::New),
      isPreview(standing == Standing::Preview) {
    setPosition(data.position);
}

NodeRecord& MapNode::saveData() const {
    // A preview can stand for a place that has no record yet, so asking for one counts as a
    // programming error.
    if (isPreview) throw std::logic_error(levelData.name + " is not open");
    return recordOf(game, levelData);
}

LiveRect MapNode::pointingArea() {
    static constexpr Rect BUILDING = Rect::around({0, -50}, {100, 120});
    // The area is computed anew at each call, so it follows the map as it moves. The function
    // keeps the node alive, and because of `shared_from_this` it can't be made in a constructor.
    return [node = shared_from_this()] { return node->contentTransform() * BUILDING; };
}

void MapNode::showMenu() {
    const NodeScreens::StartDialog& openDialog = screensOf(levelData.type).startDialog;
    // `startDialog_` still points to the last dialog after that was closed, so a null test alone
    // would block every later tap.
    const bool isDialogOpen = startDialog_ && !startDialog_->isRemoved();
    if (!openDialog || isDialogOpen) return;
    startDialog_ = scope.own(openDialog(game, levelData));
    startDialog_->closed.connect(scope, [this] { menuCallBack(); });
}

// ---- the look

Ref<BoneSprite> MapNode::addFigure(std::string_view skin, std::string_view clip) {
    return game.effects.createAnim(*this, skin, {}, clip);
}

void MapNode::playNowAndThen(const Ref<BoneSprite>& figure, int spread) {
    figure->pause();
    figure->setFrame(1);
    scope.start(playRepeatedly(figure, spread));
}

Task MapNode::playRepeatedly(Ref<BoneSprite> figure, int spread) {
    constexpr int LEAST_REST = 180;
    for (;;) {
        // With a spread of 60, the rest is 180 ticks plus a random 1 to 60, so that figures don't
        // move in step.
        co_await ticks(LEAST_REST + game.random.integer(1, spread));
        figure->play();
        co_await clipEnd(figure);
        figure->pause();
        figure->setFrame(1);
    }
}

Task MapNode::pulse(Ref<Node> view) {
    // Read once, before the first tween, so the size doesn't drift: a view at scale 0.8 shrinks to
    // 0.72 and returns to exactly 0.8 in each round. The loop runs until the scope ends.
    const Vec2 full{view->xScale, view->yScale};
    const Vec2 small = full * 0.9F;
    co_await scope.tweenFrom(view, ms(500), {.alpha = 0});
    for (;;) {
        co_await scope.tween(view, ms(500), {.xScale = small.x, .yScale = small.y});
        co_await scope.tween(view, ms(1000), {.xScale = full.x, .yScale = full.y});
    }
}

Ref<Image> MapNode::addLockUnlessOpen(const Ref<Node>& model, Vec2 offset) {
    if (!isOpeningNow && !isPreview) return nullptr;
    const Ref<Image> lock = addLock(model, offset);
    // A preview keeps its lock. For a new place, the returned image is soon removed by
    // `breakLock`.
    if (isOpeningNow) scope.start(breakLock(model, lock));
    return lock;
}

Ref<Image> MapNode::addLock(const Ref<Node>& model, Vec2 offset) {
    model->saturation = LOCKED_SATURATION;
    return addAt<Image>(offset, game.pictures.get("map/lock"));
}

Task MapNode::breakLock(Ref<Node> model, Ref<Node> lock) {
    co_await scope.tween(lock, ms(300), {.scale = 0.1F}, {.ease = Ease::inBack});
    game.effects.createEffect(*this, "effNinjaBang", lock->position());
    lock->removeSelf();
    co_await scope.tween(model, ms(1000), {.saturation = 1});
}

// ---- what happens there

void MapNode::listenToTaps(const Rect& area) {
    if (isPreview) return;
    const auto target = add<TouchArea>(area);
    target->name = levelData.name;
    // If a building covers part of a level behind it, a tap on that part opens the level.
    const bool isPreferred = levelData.type == NodeKind::level;
    map.ground.zoom.addListener(scope, *target, [this] { showMenu(); }, isPreferred);
}

Ref<Countdown> MapNode::addCountdown(Vec2 offset, Seconds end, Callback onOver) {
    return addAt<Countdown>(offset, game, end, scope.whileActive(std::move(onOver)));
}

void MapNode::addAlert(const std::string& image, std::string_view textKey, Callback back,
                       std::string name, std::optional<Seconds> end) {
    if (!back) back = [this] { showMenu(); };
    // `removeAlert` falls back to the same name. An alert that was added under another name must
    // be removed with that name.
    if (name.empty()) name = levelData.name;
    game.observer.dispatchEvent(ADD_MAP_ALLERT, {.name = name,
                                                 .back = scope.whileActive(std::move(back)),
                                                 .image = image,
                                                 .text = game.texts.getText(textKey),
                                                 .time = end});
}

void MapNode::removeAlert(std::string name) {
    game.observer.dispatchEvent(REMOVE_MAP_ALLERT, name.empty() ? levelData.name : name);
}

void MapNode::openSuccessors() {
    const std::vector<std::string> opened = game.levels.addSuccessors(levelData.name);
    welcomePlaces(game, opened);
    // Needed because these places aren't in the map's list of new places, which was made before
    // they opened. With no successors, it only leads to the closing event.
    map.revealBehind(opened);
}

void MapNode::showWays() {
    for (const std::string& next : levelData.levels) {
        // The way to a place that is new in this visit is left out, because `reveal` draws it as
        // it grows.
        const bool wasOpenBefore = game.levels.getLevelData(next) && !map.isOpenedNow(next);
        if (wasOpenBefore) map.showDots(game.levels.getLevelDataFile(next));
    }
}

Task MapNode::playStory(const Story& story) {
    if (!story.empty()) co_await showStory(game, map.view, story);
}

Task MapNode::presentToPlayer() {
    if (levelData.OPEN_STORY.empty()) co_return;
    co_await playStory(levelData.OPEN_STORY);
    // The glide is only started here; `MapMenu::welcome` waits for its end.
    map.ground.goToPoint(levelData.position, 1000);
}

}  // namespace ravel
