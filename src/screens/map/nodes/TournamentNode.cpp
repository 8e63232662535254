/*
 * Asks the server for the player's rank and turns the reply into an introduction, an alert or
 * nothing. checkRank() sends the request and eventRank() handles the reply, comparing the new
 * place with the saved one. The alerts and the introduction all lead to showMenu(), as a tap does.
 */
#include "screens/map/nodes/TournamentNode.h"

#include "model/online/Tournament.h"
#include "services/Localization.h"
#include "services/events/MapEvents.h"
#include "services/online/BackEndClient.h"
#include "services/state/GameData.h"
#include "ui/Attention.h"
#include "ui/HelpElements.h"
#include "ui/StoryShower.h"

namespace ravel {
namespace {

constexpr const char* INTRODUCED = "H_T_1";
constexpr const char* ALERT = "TOURNAMENT_MENU";
/// The player is told when he falls back from one of these first places.
constexpr int BEST_PLACES = 5;

}  // namespace

void TournamentNode::showMenu() {
    removeAlert();
    map.ground.goToPoint(levelData.position, 1000);
    MapNode::showMenu();
}

Task TournamentNode::showStartAnimations() {
    if (isCanShow(game)) showMenu();
    // Nothing is awaited here, but this makes the function a coroutine, as its return type needs.
    co_return;
}

void TournamentNode::checkRank() {
    game.backEnd.publishEvent(scope, "TOURNAMENT_GET_RANK", {},
                              [this](const BackEndReply& reply) { eventRank(reply); });
}

void TournamentNode::eventRank(const BackEndReply& reply) {
    if (reply.isError()) return;
    const bool canStart = reply.field<bool>("IS_CAN_START").value_or(false);
    if (!canStart) return;
    if (!game.data.hasSeen(INTRODUCED)) {
        // Marked before the introduction runs, so another reply in the meantime doesn't start it
        // twice.
        game.data.markSeen(INTRODUCED);
        scope.start(introduce());
    }
    const int place = placeIn(reply).value_or(0);
    // Without a saved rank the player counts as sixth, outside the best places, so he can't fall
    // back. A missing new place counts as 0 and can't be a fall either. From 3 to 7 is a fall,
    // from 6 to 9 isn't.
    const int before = saveData().rank.value_or(BEST_PLACES + 1);
    const bool hasFallenBack = before <= BEST_PLACES && before < place;
    // Only a negative time makes a try due. A missing field counts as 0 and doesn't.
    const bool isTryDue = reply.field<double>("TIME_LEFT").value_or(0) < 0;
    // A lost place goes first: if a try is due as well, only the loss is announced.
    if (hasFallenBack) {
        removeAlert();
        game.observer.dispatchEvent(
            ADD_MAP_ALLERT,
            {.name = levelData.name,
             .back = scope.whileActive([this] { showMenu(); }),
             .image = ALERT,
             .text = game.texts.getText("alert_tournament_left_position", {place})});
    } else if (isTryDue) {
        addAlert(ALERT, "alertTournamentFree");
    }
}

Task TournamentNode::introduce() {
    co_await playerFree(game);
    co_await playStory(levelData.OPEN_STORY);
    map.ground.goToPoint(levelData.position, 500);
    // As long as the glide, so the hand appears when the place has come to rest.
    co_await ms(500);
    HelpElements help(game, scope, *map.view);
    const Token handAtPlace = help.getFinger([this] {
        const Vec2 onScreen = localToContent({});
        return Rect::around(onScreen, {60, 60});
    });
    const Token handAtCorner = help.getFinger(
        [this] { return Rect::around({game.screen.left() + 60, GH - 60}, {60, 60}); });
    co_await help.addClickBack();
    showMenu();
}

}  // namespace ravel
