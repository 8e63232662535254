#include "app/MenuManager.h"

#include "engine/Shape.h"

namespace ravel {

MenuManager::MenuManager(Game& game, const std::function<std::unique_ptr<Screen>(Group&)>& first)
    : game_(game),
      scope_(game.scope),
      layer_(scope_.own(game.stage.add<Group>())),
      curtain_(scope_.own(game.stage.addAt<Shape>(SCREEN_CENTRE, Vec2{4 * GW, GH}, INK_COLOR))),
      screen_(first(*layer_)) {
    curtain_->alpha = 0;
    game.observer.addEventListener(scope_, SHOW_MENU, [this](ScreenId id) {
        wanted_ = id;
        if (!isSwitching()) switching_ = scope_.start(switchScreens());
    });
}

MenuManager::~MenuManager() { removeScreen(); }

void MenuManager::removeScreen() {
    if (screen_) screen_->scope.end();
    screen_.reset();
}

Task MenuManager::switchScreens() {
    const Token lock = game_.stage.lockTouches();
    while (wanted_) {
        co_await scope_.tween(curtain_, ms(300), {.alpha = 1});
        removeScreen();
        game_.pictures.unloadUnused();
        // Only now has the old screen gone undrawn since the last call.
        game_.pictures.unloadUnused();
        const ScreenId id = *std::exchange(wanted_, std::nullopt);
        const auto* make = game_.shared<Screens>().find(id.name);
        if (!make) throw std::logic_error("There is no screen " + std::string(id.name));
        screen_ = (*make)(game_, *layer_);
        do {
            co_await frames(0);
        } while (game_.pictures.update());
        co_await scope_.tween(curtain_, ms(300), {.alpha = 0});
    }
}

}  // namespace ravel
