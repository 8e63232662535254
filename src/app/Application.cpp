#include "app/Application.h"

#include "app/BattleScreen.h"
#include "engine/Shape.h"
#include "model/SplitSetter.h"
#include "model/levels/LevelDefinitions.h"
#include "screens/Screens.h"
#include "screens/map/BattleList.h"
#include "services/GameData.h"
#include "services/LoadSave.h"
#include "services/Localization.h"
#include "skills/Skills.h"
#include "ui/LogOverlay.h"

namespace ravel {
namespace {

std::unique_ptr<Screen> showLogo(Game& game, Group& parent) {
    auto logo = std::make_unique<Screen>(game, parent);
    logo->view->addAt<Image>(SCREEN_CENTRE, game.pictures.file("scenes/start.jpg"),
                             game.screen.MIN_SCALE);
    logo->view->addAt<Text>({game.screen.right() - 20, GH - 24},
                            "Version : " + std::to_string(BUILD_ID),
                            game.texts.light(16).aligned(Align::Right));
    return logo;
}

}  // namespace

Application::Application(Platform platform, const std::string& level, std::string screen)
    : game(desktop_.completed(std::move(platform))),
      menus(game, [this](Group& parent) { return showLogo(game, parent); }),
      firstScreen_(screen.empty() ? std::string(MENU_MAP.name) : std::move(screen)) {
    if (!level.empty() && !game.levelDefinitions.has(level))
        throw DataError("There is no level " + level);
    desktop_.serve(game);
    skills::registerAll(game);
    screens::registerAll(game);
    game.shared<Screens>().add<BattleScreen>(MENU_GAME);
    // A battle needs a level.
    if (firstScreen_ == MENU_GAME.name || !game.shared<Screens>().find(firstScreen_)) {
        throw DataError("There is no screen " + firstScreen_ + " to begin with");
    }

    if (game.flags.isTest) game.stage.add<LogOverlay>(game);

    game.scope.after(ms(1000), [this, level] {
        game.saves.init();
        game.splitTests.apply(game.data.data);
        level.empty() ? game.observer.dispatchEvent(SHOW_MENU, ScreenId{firstScreen_})
                      : startBattle(game, level);
    });
}

GameEngine* Application::battle() const {
    auto* screen = dynamic_cast<BattleScreen*>(menus.screen());
    return screen ? &screen->battle : nullptr;
}

}  // namespace ravel
