/*
 * Shares one cycle of alert and window between the two buildings for cards. start() registers the
 * map button and calls the player if a card is waiting, and a new card makes it check again. A tap
 * or the button removes the alert and opens the subclass's window, and closing that window repeats
 * the check. The subclasses decide what counts as waiting and which window opens.
 */
#include "screens/map/nodes/OutfitterNode.h"

#include "model/heroes/Equipment.h"
#include "screens/equipment/HeroItemsMenu.h"
#include "screens/equipment/UnitItemsMenu.h"
#include "screens/map/MapSigns.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/events/MapEvents.h"

namespace ravel {
namespace {

constexpr const char* UNIT_ITEMS_BUTTON = "UNIT_ITEMS_MENU";

}  // namespace

OutfitterNode::OutfitterNode(MapMenu& map, const NodeData& data, Standing standing,
                             const char* button, const char* alertText)
    : MapNode(map, data, standing), button_(button), alertText_(alertText) {}

void OutfitterNode::start() {
    if (isPreview) return;
    listenToTaps();
    game.observer.dispatchEvent(
        ADD_MAP_BUTTON, {.name = button_, .back = scope.whileActive([this] { showMenu(); })});
    // A card can arrive while the map is open, so the check isn't left to the next visit.
    game.observer.addEventListener(scope, ADD_NEW_CARD, [this] { callPlayer(); });
    // A new building gets no alert here, because a lesson on the map may lead the player there.
    // Subclasses without such a lesson add the alert themselves.
    if (!isOpeningNow) callPlayer();
}

void OutfitterNode::callPlayer() {
    if (isCardWaiting()) addAlert(button_, alertText_, {}, button_);
}

void OutfitterNode::showMenu() {
    removeAlert(button_);
    // The handler is tied to the scope, so it doesn't call a node that is gone.
    openWindow().closed.connect(scope, [this] {
        windowClosed();
        removeAlert(button_);  // the player may have used the card that the alert announced
        callPlayer();
    });
}

// ---- heroes

HeroItemsNode::HeroItemsNode(MapMenu& map, const NodeData& data, Standing standing)
    : OutfitterNode(map, data, standing, "HERO_ITEMS_MENU", "alertFreeHeroItems") {
    const Ref<BoneSprite> wardrobe = addFigure("HeroItems");
    addLockUnlessOpen(wardrobe);
    playNowAndThen(wardrobe);
    start();
}

// An empty result means that no hero has both a free slot and a card for it.
bool HeroItemsNode::isCardWaiting() const { return !findFreeSlotHero(game).empty(); }

Window& HeroItemsNode::openWindow() {
    game.observer.dispatchEvent(HERO_ITEMS_MENU);
    // Searches again, so the window gets the hero who fits now and not at the time of the alert.
    // The result may be empty, since a tap also works without an alert.
    return HeroItemsMenu::open(game, findFreeSlotHero(game));
}

void HeroItemsNode::windowClosed() { game.observer.dispatchEvent(CLOSE_HERO_ITEMS); }

// ---- towers

UnitItemsNode::UnitItemsNode(MapMenu& map, const NodeData& data, Standing standing)
    : OutfitterNode(map, data, standing, UNIT_ITEMS_BUTTON, "alertHaveFreeCard") {
    addLockUnlessOpen(add<Image>(game.pictures.get("map/workshop")));
    start();
    // start() leaves out the alert for a building that opens now, so it is added here.
    if (isOpeningNow) callPlayer();
}

Task UnitItemsNode::presentToPlayer() {
    HelpElements help(game, scope, *map.view);
    const Token handAtButton = help.getFinger(iconOf(map.view->find(UNIT_ITEMS_BUTTON)));
    const Token handAtPlace = help.getFinger(pointingArea());
    game.analytics.progressEvent("map_items_help");
    // One event is sent before this wait and one after it, so a player who never taps sends only
    // the first.
    co_await help.addClickBack();
    game.analytics.progressEvent("map_items_help_tap");
    showMenu();
}

bool UnitItemsNode::isCardWaiting() const { return isTrainingPossible(game); }

Window& UnitItemsNode::openWindow() { return *game.stage.add<UnitItemsMenu>(game); }

void UnitItemsNode::windowClosed() { game.observer.dispatchEvent(CLOSE_UNIT_ITEMS); }

}  // namespace ravel
