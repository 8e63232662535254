/*
 * Puts the card shop on the map and tells the player about new cards by comparing the number of
 * items with the number saved at his last visit. showMenu() saves the new number, so the alert
 * returns only when the list has grown.
 */
#include "screens/map/nodes/CardsShopNode.h"

#include "model/map/CardsShop.h"
#include "services/Localization.h"
#include "ui/SmallHelpManager.h"

namespace ravel {

CardsShopNode::CardsShopNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing) {
    const Ref<BoneSprite> shop = addFigure("CardsShop");
    addLockUnlessOpen(shop);
    playNowAndThen(shop);
    if (isPreview) return;
    listenToTaps();
    if (isOpeningNow) addHint();
    const int seenCards = saveData().count;
    // With 12 cards seen and 15 in the shop, the alert appears; with 15 seen, it doesn't.
    const bool hasNewCards = seenCards < std::ssize(getItems(game, data));
    if (hasNewCards) addAlert("CARDS_SHOP_MENU", "alertNEW_CARDS");
}

void CardsShopNode::addHint() {
    hint_ = addAt<Group>({0, -150});
    const auto words = hint_->add<Text>(game.texts.getText("map_shop_first_time_help"),
                                        game.texts.light(22).wrapped(260).evened());
    // Leaves a margin of 18 at the left and right of the words, and 12 above and below.
    const Vec2 size = words->bounds().size() + Vec2{36, 24};
    addPlate(*hint_, Rect::around({}, size), 16);
    scope.tweenFrom(hint_, ms(300), {.scale = 0.1F, .alpha = 0},
                    {.ease = Ease::outBack, .delay = 1300});
}

void CardsShopNode::showMenu() {
    if (hint_) hint_->removeSelf();
    hint_ = nullptr;
    removeAlert();
    saveData().count = static_cast<int>(getItems(game, levelData).size());
    MapNode::showMenu();
}

}  // namespace ravel
