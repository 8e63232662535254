#include "ui/Shield.h"

#include "model/Game.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

bool isShown(const Node* node) {
    if (!node->stage()) return false;
    for (; node; node = node->parent()) {
        if (!node->isVisible || node->alpha <= 0) return false;
    }
    return true;
}

}  // namespace

Shield::Shield(Game& game, const Node& node) : scope_(game.scope) {
    scope_.every(frames(1), [this, &node] { seen_ = isShown(&node) ? seen_ + 1 : 0; });
    game.stage.touched.connect(scope_, [this](const Touch& touch) {
        if (touch.isBegan() && !isUp()) fingers_.push_back(touch.id);
        if (touch.isOver()) std::erase(fingers_, touch.id);
    });
}

void Shield::heedPurchases(Game& game) {
    game.shared<PayDoors>().settled.connect(scope_, [this] { raise(); });
}

bool Shield::lets(int finger) const { return std::ranges::count(fingers_, finger) > 0; }

void coverPlaceOf(Game& game, const Rect& button) {
    const Rect thumb = Rect::around(button.centre(), {THUMB, THUMB});
    const auto veil = game.screenScope.own(game.stage.add<TouchArea>(button.united(thumb)));
    veil->swallowTouches();
    game.screenScope.after(ms(1000), [veil] { veil->removeSelf(); });
}

void onCostlyTap(Game& game, Node& node, const Callback& callback) {
    const auto shield = std::make_shared<Shield>(game, node);
    shield->heedPurchases(game);
    const auto isMeant = std::make_shared<bool>(false);
    node.onTouch([shield, isMeant](const Touch& touch) {
        *isMeant = shield->lets(touch.id);
        return false;
    });
    node.onTap([isMeant, callback] {
        if (*isMeant) callback();
    });
}

}  // namespace ravel
