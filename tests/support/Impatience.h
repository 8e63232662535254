// A fixture with a player who taps the same buttons quickly with two thumbs, on a phone that may
// die at any moment. Whatever the game charges or grants must be charged or granted only once, and
// must be saved completely or not at all.
#pragma once

#include <nlohmann/json.hpp>

#include "app/Application.h"
#include "services/events/ScreenEvents.h"
#include "services/saves/LoadSave.h"
#include "support/TestGame.h"
#include "support/Wealth.h"

namespace ravel {

struct Impatience : testing::Test {
    Impatience() {
        waitFor(game, "the first comic", [this] { return !!game.stage.find("orkAttack"); });
        game.observer.addEventListener(game.scope, SHOW_MENU, [this](ScreenId) { ++screens; });
    }

    /// Enters the battle that `Game::nextBattle` describes.
    void enterBattle() {
        game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_GAME);
        game.frame();
        waitForBattle();
    }
    void waitForBattle() {
        waitFor(game, "a battle", [this] { return app.battle() && !app.menus.isSwitching(); });
    }
    void waitForEnd() {
        waitFor(game, "the battle's end", [this] { return !app.battle(); });
    }

    /// Returns what the player owns after a restart, or nothing if the game wasn't saved since the
    /// last call.
    std::optional<Wealth> afterRestart() {
        const int saveNumber = game.saves.getDataToSave().value("saveNumber", 0);
        const bool isNewSave = saveNumber != lastSaveNumber;
        lastSaveNumber = saveNumber;
        if (!isNewSave) return std::nullopt;
        TestGame next{testPlatform(documents.path)};
        next.saves.init();
        return Wealth(next);
    }

    void hammer(std::initializer_list<std::string_view> buttons) {
        for (const std::string_view name : buttons) {
            const Ref<Node> button = game.stage.find(name);
            if (!button || button->isNew()) continue;  // he taps only what he could see already
            const Vec2 place = button->localToContent({});
            for (const int finger : {0, 1}) game.stage.touch(Touch::Phase::Began, finger, place);
            for (const int finger : {0, 1}) game.stage.touch(Touch::Phase::Ended, finger, place);
        }
        game.frame();
    }

    TempFolder documents;
    Application app{testPlatform(documents.path)};
    Game& game = app.game;
    int screens = 0;
    int lastSaveNumber = -1;
};

}  // namespace ravel
