/*
 * Builds the marks of a lower price out of ordinary stage objects: a tilted seal with words on a
 * picture, and the old price with a line across it, both attached to the parent that the caller
 * passes.
 */
#include "screens/shop/Discount.h"

#include "engine/Shape.h"
#include "model/Game.h"
#include "services/Localization.h"
#include "services/Utils.h"
#include "services/outside/Store.h"

namespace ravel {

Ref<Group> addSeal(Game& game, Group& parent, Vec2 position, std::string_view picture,
                   const std::string& words, const TextStyle& style) {
    const auto seal = parent.addAt<Group>(position);
    seal->rotation = -15;
    seal->add<Panel>(game.pictures.get(picture), Vec2{});
    seal->add<Text>(words, style);
    return seal;
}

// The seal's text takes percent while `share` is a fraction, so 0.3 is passed on as 30.
Ref<Group> addSaleSeal(Game& game, Group& parent, Vec2 position, double share) {
    return addSeal(game, parent, position, "sale",
                   game.texts.getText("shop_sale", {game.texts.getText("percent", {share * 100})}),
                   game.texts.light(23).fitted(66));
}

void addOldPrice(Game& game, Group& parent, Vec2 position, const std::string& item, double share,
                 const TextStyle& style) {
    constexpr Color STRIKE_COLOR = Color::hex(0xb8352a);
    const std::string price = game.store.priceText(item);
    if (price.empty()) return;
    const auto old = parent.addAt<Text>(position, addPercent(price, share), style);
    // The line is measured from the finished text and is 16 wider, so the text has to be added
    // first.
    const auto line = parent.addAt<Gradient>(position, Vec2{old->bounds().width() + 16, 3},
                                             STRIKE_COLOR, STRIKE_COLOR);
    line->rotation = game.random.offset(-12, 12);
}

}  // namespace ravel
