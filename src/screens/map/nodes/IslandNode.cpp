#include "screens/map/nodes/IslandNode.h"

#include "model/map/IslandRuns.h"
#include "services/outside/AdNetwork.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {

IslandNode::IslandNode(MapMenu& map, const NodeData& data, Arrival arrival)
    : MapNode(map, data, arrival) {
    const auto& settings = data.as<node::Island>();
    if (!isPreview && isIslandWon(game, data)) {
        game.effects.createAnimation(*this, settings.WIN_MODEL, {});
        scope.start(celebrate());
        return;
    }
    addLock(addFigure(settings.BTN_MODEL), {30, 0});
    if (isPreview) return;
    listenToTaps();
    if (isNew && !data.OPEN_STORY.empty()) scope.start(introduce());
    game.ads.loaded.connect(scope, [this] { addPlusBtn(); });
    game.ads.started.connect(scope, [this] { addPlusBtn(); });
    showWay();
}

void IslandNode::showWay() {
    if (countdown_) std::exchange(countdown_, nullptr)->removeSelf();
    badge_.reset();
    const Seconds wait = islandWait(game, levelData);
    if (wait == 0) return addAlert(levelData.name, "alert_pudge");
    countdown_ = addCountdown({0, 40}, game.data.getTime() + wait, [this] { showWay(); });
    addPlusBtn();
}

void IslandNode::addPlusBtn() {
    if (!countdown_ || countdown_->isRemoved()) return;
    const Seconds pause = islandFilmPause(game, levelData);
    if (pause > 0) {
        scope.after(ms(static_cast<int>(pause) * 1000), [this] { addPlusBtn(); });
        return;
    }
    if (!badge_ && game.ads.isReady()) {
        badge_ = countdown_->addAt<Image>({-70, 0}, game.pictures.get("watch-film"), 0.4F);
        scope.tween(badge_, ms(500), {.scale = 0.36F},
                    {.ease = Ease::inBack, .runs = Motion::FOR_EVER, .isPingPong = true});
    }
    if (badge_) badge_->saturation = game.ads.isReady() ? 1 : 0;
}

Task IslandNode::introduce() {
    co_await tell(levelData.OPEN_STORY);
    map.ground.goToPoint(levelData.position, 1000);
}

/// Once: without a wait to come there is nothing left to tell.
Task IslandNode::celebrate() {
    if (std::exchange(saveData().time, 0) == 0) co_return;
    game.saves.save();
    co_await tell(levelData.WIN_STORY);
}

void IslandNode::showMenu() {
    removeAlert();
    map.ground.goToPoint(levelData.position, 1000);
    MapNode::showMenu();
}

}  // namespace ravel
