/*
 * Puts the game together and starts it. The constructor connects the services, registers skills,
 * levels and screens, and only then checks the shortcut, since its screen must be registered by
 * that time. A shortcut that fails the check ends the constructor with a `DataError`, before the
 * start sequence begins.
 */
#include "app/Application.h"

#include "app/BattleScreen.h"
#include "app/LogoScreen.h"
#include "levels/Levels.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelBattle.h"
#include "screens/Screens.h"
#include "services/events/ScreenEvents.h"
#include "services/outside/Phone.h"
#include "skills/Skills.h"
#include "ui/LogOverlay.h"

namespace ravel {
namespace {

void checkShortcut(Game& game, const Shortcut& shortcut) {
    if (!shortcut.level.empty() && !hasBattle(game, shortcut.level)) {
        throw DataError("There is no level " + shortcut.level);
    }
    const ScreenId id{shortcut.screen};
    // These can't be opened first: the battle screen, for one, reads `Game::nextBattle` as soon as
    // it is built.
    const bool needsLevel = id == MENU_COMIX_GAME || id == MENU_GAME_COMIX || id == MENU_MAP_COMIX;
    const bool exists = id == MENU_MAP || game.shared<Screens>().find(id.name);
    const bool canBeFirst = exists && !needsLevel;
    // An empty name means that no screen was asked for, so it passes.
    if (!shortcut.screen.empty() && !canBeFirst) {
        throw DataError("There is no screen " + shortcut.screen + " to begin with");
    }
}

void addLogOverlay(Game& game) {
    const auto overlay = game.stage.add<LogOverlay>(game);
    overlay->reported.connect(
        game.scope, [&game](const std::string& subject, const std::string& body) {
            game.phone.composeMail(
                {.to = game.settings.supportAddress, .subject = subject, .body = body});
        });
}

}  // namespace

Application::Application(Platform platform, Shortcut shortcut, void (*addMore)(Game&))
    : shortcut_(std::move(shortcut)),
      game(desktop_.completed(std::move(platform))),
      menus(game, [this](Group& parent) { return std::make_unique<LogoScreen>(game, parent); }) {
    desktop_.serve(game);
    skills::registerAll(game);
    levels::registerAll(game);
    screens::registerAll(game);
    game.shared<Screens>().add<BattleScreen>(MENU_COMIX_GAME);
    // Runs before the check, so the shortcut may name a screen that `addMore` registers.
    if (addMore) addMore(game);
    checkShortcut(game, shortcut_);
    if (game.flags.isTest) addLogOverlay(game);
    game.scope.start(startSequence(game, shortcut_));
}

GameEngine* Application::battle() const {
    // The cast gives null both for another kind of screen and for no screen.
    auto* screen = dynamic_cast<BattleScreen*>(menus.screen());
    return screen ? &screen->battle : nullptr;
}

}  // namespace ravel
