#include "screens/results/BattleMenus.h"

#include "services/Localization.h"
#include "services/events/ScreenEvents.h"
#include "ui/SoundMenu.h"

namespace ravel {
namespace {

/// The key of its text is also its name.
void addButton(Window& window, Vec2 place, Caption caption, Callback action) {
    const std::string key = std::exchange(caption.text, window.game.texts.getText(caption.text));
    window.body->addAt<BtnNew>(place, window.game, caption, std::move(action))->name = key;
}

Callback showing(Game& game, ScreenId screen) {
    return [&game, screen] { game.observer.dispatchEvent(SHOW_MENU, screen); };
}

void addResult(Window& window, const std::string& scene, const Caption& onward, ScreenId next) {
    window.body->addAt<Image>({0, -20}, window.game.pictures.file(scene));
    addButton(window, {-126, 180}, {"btn-blue", "restart", "b_restart", 236},
              showing(window.game, MENU_GAME));
    addButton(window, {126, 180}, onward, showing(window.game, next));
}

}  // namespace

PauseMenu::PauseMenu(Game& game, Token pause)
    : Window(game, {500, 464}, game.texts.getText("pause")) {
    const Handle held = scope.keep(std::move(pause));
    const auto goOn = [this, held] {
        held.cancel();
        close();
    };
    addButton(*this, {0, -122}, {"btn-green", "play", "b_continue", 340}, goOn);
    game.stage.onBack(whileOpen, goOn);
    addButton(*this, {0, -46}, {"btn-blue", "restart", "b_restart", 340}, showing(game, MENU_GAME));
    addButton(*this, {0, 30}, {"btn-blue", "map", "b_quit", 340}, showing(game, MENU_COMIX_MAP));
    body->addAt<SoundMenu>({0, 126}, game);
}

WinMenu::WinMenu(Game& game, int stars) : Window(game, {600, 520}, game.texts.getText("victory")) {
    addResult(*this, "scenes/victory.jpg", {"btn-green", "next", "b_continue", 236}, MENU_MAP);
    for (int i = 0; i < 3; ++i) {
        const auto side = static_cast<float>(i - 1);
        const Vec2 place{108 * side, i == 1 ? -164.F : -146.F};
        const float size = i == 1 ? 2 : 1.55F;
        body->addAt<Image>(place, game.pictures.get("star-back"), size)->rotation = 8 * side;
        if (i >= stars) continue;
        const auto star = body->addAt<Image>(place, game.pictures.get("star"), size);
        star->rotation = 8 * side;
        scope.tweenFrom(star, ms(400), {.scale = 0},
                        {.ease = Ease::outBack, .delay = 400 + 300 * i});
    }
}

LoseMenu::LoseMenu(Game& game) : Window(game, {600, 520}, game.texts.getText("defeat")) {
    addResult(*this, "scenes/defeat.jpg", {"btn-blue", "map", "b_quit", 236}, MENU_COMIX_MAP);
}

}  // namespace ravel
