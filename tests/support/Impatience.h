// An impatient player with two thumbs and a back key, and a phone that may die at any moment. For
// whatever takes and gives: it is stored whole or not at all, and happens once.
#pragma once

#include <nlohmann/json.hpp>

#include "app/Application.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "model/map/LevelsManager.h"
#include "services/events/ScreenEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {

/// What a player would find if the program ended now.
struct Wealth {
    std::size_t cards = 0;
    int gems = 0, energy = 0, heroStars = 0, stars = 0;

    explicit Wealth(const Game& game)
        : cards(game.cards.getMyCards().size()),
          gems(game.data.gems()),
          energy(game.data.energy()),
          heroStars(game.heroes.getHeroData("Hero1").exp),
          stars(game.levels.getStars()) {}
    friend bool operator==(const Wealth&, const Wealth&) = default;
    friend std::ostream& operator<<(std::ostream& out, const Wealth& wealth) {
        return out << wealth.cards << " cards, " << wealth.gems << " gems, " << wealth.energy
                   << " energy, " << wealth.heroStars << " hero stars, " << wealth.stars
                   << " stars";
    }
};

struct Impatience : testing::Test {
    Impatience() {
        while (!app.game.stage.find("orkAttack")) game.frame();
        game.observer.addEventListener(game.scope, SHOW_MENU, [this](ScreenId) { ++screens; });
    }

    /// Whatever was saved since the last call.
    std::optional<Wealth> afterRestart() {
        const auto number = game.saves.getDataToSave().value("saveNumber", 0);
        if (std::exchange(seen, number) == number) return std::nullopt;
        TestGame next{testPlatform(documents.path)};
        next.saves.init();
        return Wealth(next);
    }

    void hammer(std::initializer_list<std::string_view> buttons) {
        for (const std::string_view name : buttons) {
            const Ref<Node> button = game.stage.find(name);
            if (!button) continue;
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
    int seen = -1;
};

}  // namespace ravel
