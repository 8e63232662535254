/*
 * Builds the dark layers that cover the screen during network waits and fades them in.
 * checkInternetWithMessage ties the message to the connection check: the first failure creates it,
 * and success starts its fade-out before the caller's callback runs.
 */
#include "ui/Veils.h"

#include "engine/Shape.h"
#include "services/Localization.h"
#include "services/online/CloudManager.h"

namespace ravel {
namespace {

/// Wide enough for every size that the window can get meanwhile.
constexpr Vec2 ANY_SCREEN{4 * GW, GH};

}  // namespace

Ref<Group> getConnectionMessage(Game& game, Group& parent) {
    constexpr float MARGIN = 30;
    const auto message = parent.addAt<Group>(SCREEN_CENTRE);
    // Added before the text so that it lies behind it. Its size is set below, once the text has
    // been measured.
    const auto plate = message->add<Shape>(Vec2{}, Color::grey(0, 0.8F), MARGIN);
    message->add<Shape>(ANY_SCREEN, Color::grey(0, 0.7F));
    const auto text = message->add<Text>(
        game.texts.getText("no_internet"),
        game.texts.light(game.texts.getSize(50), Face::Title).wrapped(GW - 6 * MARGIN).evened());
    plate->size = text->localBounds().grown(MARGIN).size();
    game.scope.tweenFrom(message, ms(500), {.alpha = 0});
    return message;
}

void hideConnectionMessage(Scope& scope, const Ref<Node>& message) {
    if (!message) return;
    // The fade-in may still be running and would change alpha as well.
    message->stopTweens();
    scope.tween(message, ms(500), {.alpha = 0}).then([message] { message->removeSelf(); });
}

void checkInternetWithMessage(Game& game, Scope& scope, const Callback& onReachable) {
    // Shared by both callbacks: the second one stores the message here, and the first one hides
    // it. It stays null if the connection is there at once, which hideConnectionMessage accepts.
    const auto message = std::make_shared<Ref<Node>>();
    game.cloud.checkInternet(
        scope,
        [&game, message, onReachable] {
            hideConnectionMessage(game.scope, *message);
            onReachable();
        },
        [&game, &scope, message] {
            // Further failures keep the message that is already shown instead of stacking another
            // one on it.
            if (!*message) *message = scope.own(getConnectionMessage(game, game.stage));
        });
}

Ref<Node> getRect(Game& game) {
    // Other fingers must not press anything behind the layer.
    game.stage.cancelTouches();
    const auto veil = game.stage.addAt<Shape>(SCREEN_CENTRE, ANY_SCREEN, BLACK);
    veil->alpha = 0.7F;
    veil->swallowTouches();
    game.scope.tweenFrom(veil, ms(300), {.alpha = 0.1F});
    return veil;
}

}  // namespace ravel
