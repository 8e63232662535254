/*
 * Shows an island that is either won or still has battles to offer. A won island gets its own
 * model and the last story, and ignores taps outside test mode. Otherwise showWait() shows an
 * alert when the next battle can start, or a countdown until then, and renews itself when a wait
 * or a pause between ads ends.
 */
#include "screens/map/nodes/IslandNode.h"

#include "model/map/IslandRuns.h"
#include "screens/settings/TesterTools.h"
#include "services/events/ScreenEvents.h"
#include "services/outside/AdNetwork.h"
#include "services/state/GameData.h"
#include "ui/AdBadge.h"
#include "ui/Pay.h"

namespace ravel {

IslandNode::IslandNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing) {
    const auto& settings = data.as<node::Island>();
    if (!isPreview && isIslandWon(game, data)) {
        game.effects.createAnimation(*this, settings.WIN_MODEL, {});
        scope.start(tellLastStory());
        if (game.flags.isTest) listenToTaps();
        return;
    }
    addLockUnlessOpen(addFigure(settings.BTN_MODEL), {30, 0});
    if (isPreview) return;
    listenToTaps();
    game.shared<PayDoors>().paidLate.connect(scope, [this] { showWait(); });
    showWait();
}

void IslandNode::showWait() {
    if (countdown_) countdown_->removeSelf();
    countdown_ = nullptr;
    const Seconds wait = islandWait(game, levelData);
    if (wait == 0) return addAlert(levelData.name, "alert_pudge");
    countdown_ = addCountdown({0, 40}, game.data.getTime() + wait, [this] { showWait(); });
    constexpr Vec2 BESIDE_COUNTDOWN{-84, 0};
    const Seconds adPause = islandFilmPause(game, levelData);
    // With a wait of 3600 seconds and an ad pause of 600, no badge appears at first, and
    // showWait() runs again after 600 seconds. If the pause is as long as the wait or longer, the
    // countdown ends first and no timer is needed.
    if (adPause == 0) {
        if (game.ads.isReady()) countdown_->addAt<AdBadge>(BESIDE_COUNTDOWN, game, 0.4F);
    } else if (adPause < wait) {
        scope.after(ms(static_cast<int>(adPause) * 1000), [this] { showWait(); });
    }
}

/// Adds no alert, because the player has just been in the window.
void IslandNode::menuCallBack() {
    if (islandWait(game, levelData) > 0) return showWait();
    if (countdown_) countdown_->removeSelf();
    countdown_ = nullptr;
}

/// Tells the last story once. A won island has no waits, so a `time` other than 0 means that the
/// player hasn't heard the story to its end.
Task IslandNode::tellLastStory() {
    const bool isStoryToCome = saveData().time != 0;
    if (!isStoryToCome) co_return;
    co_await playStory(levelData.WIN_STORY);
    saveData().time = 0;
}

void IslandNode::showMenu() {
    if (isIslandWon(game, levelData)) {
        return offerTesterReset(game, scope, [this] {
            saveData() = getStartData(levelData, game.data.getTime());
            // This node was built as a won island and can't turn back, so the map is asked for
            // anew.
            game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_MAP);
        });
    }
    removeAlert();
    map.ground.goToPoint(levelData.position, 1000);
    MapNode::showMenu();
}

}  // namespace ravel
