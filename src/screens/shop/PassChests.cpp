/*
 * Puts a row of tappable chests at the left edge of the screen, one for each entry in a map from
 * pass to days. `check` reads that map from the game and `showMenu` builds the row, while
 * `showChest` sets up the look and the tap of a single chest. A tap pays at once and leaves the
 * chest to shrink and vanish on its own.
 */
#include "screens/shop/PassChests.h"

#include "engine/Image.h"
#include "model/shop/PassManager.h"
#include "services/Localization.h"
#include "ui/Edges.h"

namespace ravel {
namespace {

// One beat takes 1.5 seconds: a pause, shrinking and growing back, half a second each. The
// coroutine holds its own `Ref`, so the icon stays valid while it waits; removal is noticed only
// between beats.
Task pulse(Scope& scope, Ref<Node> icon) {
    while (!icon->isRemoved()) {
        co_await scope.tween(icon, ms(500), {.scale = 0.9F}, {.ease = Ease::inBack, .delay = 500});
        co_await scope.tween(icon, ms(500), {.scale = 1}, {.ease = Ease::outBack});
    }
}

}  // namespace

Ref<PassChests> PassChests::check(Game& game, Group& group) {
    const std::map<std::string, int> days = game.passes.getReadyDays();
    return days.empty() ? nullptr : showMenu(game, group, days);
}

Ref<PassChests> PassChests::showMenu(Game& game, Group& group,
                                     const std::map<std::string, int>& days) {
    auto chests = group.addAt<PassChests>({game.screen.left() + game.screen.SAFE_X, 0}, game);
    keepAtEdge(game, *chests, Edge::Left);
    // Chests stand at x 300, 450, 600 and so on, in the map's order of pass names.
    Vec2 position{300, 100};
    for (const auto& [pass, count] : days) {
        chests->showChest(pass, position);
        position.x += 150;
    }
    return chests;
}

void PassChests::showChest(const std::string& pass, Vec2 position) {
    Pictures& pictures = game_.pictures;
    const auto chest = addAt<Group>(position);
    const auto shine = chest->add<Image>(pictures.get("shine"));
    shine->setSize({170, 170});
    scope.tween(shine, ms(6000), {.rotation = 360}, {.runs = Motion::FOR_EVER});

    const auto icon = chest->add<Group>();
    icon->name = pass;
    icon->add<Image>(pictures.get("round-blue"))->setSize({88, 88});
    icon->addAt<Image>({0, -2}, pictures.get("large-gems-sack"))->setSize({58, 58});
    if (pass == PASS_VIP) {
        icon->addAt<Panel>({0, 35}, pictures.get("strip-red"), Vec2{110, 0})->setScale(0.8F);
        icon->addAt<Text>({0, 35}, "VIP", game_.texts.light(20, Face::Title));
    }
    scope.start(pulse(scope, icon));

    // The flag lives in the callback and stops a second tap from paying again during the half
    // second in which the chest vanishes. The chest is captured as a bare pointer, since a `Ref`
    // held by its own child would form a cycle and keep it alive.
    icon->onTap([this, pass, chest = chest.get(), isOpened = false]() mutable {
        if (isOpened) return;
        isOpened = true;
        game_.effects.createEffect(*this, "manEffects/HellEffect", chest->position());
        scope.start(vanish(chest->shared_from_this()));
        game_.passes.giveThisPass(pass);
    });
}

Task PassChests::vanish(Ref<Node> chest) {
    co_await scope.tween(chest, ms(500), {.scale = 0.1F}, {.ease = Ease::inBack});
    chest->removeSelf();
}

}  // namespace ravel
