#include <nlohmann/json.hpp>

#include "app/Application.h"
#include "battle/GameEngine.h"
#include "model/cards/CardManager.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "model/shop/Costs.h"
#include "screens/map/StartLevelMenu.h"
#include "screens/results/BattleMenus.h"
#include "services/events/ScreenEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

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

/// An impatient player with two thumbs and a back key, and a phone that may die at any moment.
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

TEST_F(Impatience, StartsABattleOncePaysOnceAndLosesNothingBeforeItsFirstWave) {
    const Wealth before(game);
    game.stage.add<StartLevelMenu>(game, game.levels.getLevelDataFile("level1"));
    for (int frame = 0; frame < 90; ++frame) {
        hammer({"startE"});
        if (frame == 40) game.stage.key({Key::Name::Back, true});
        if (const auto found = afterRestart()) EXPECT_EQ(*found, before) << frame;
    }
    EXPECT_EQ(screens, 1);
    EXPECT_EQ(game.data.energy(), before.energy - game.costs.START_LEVEL_ENERGY);
}

TEST_F(Impatience, FindsEveryPrizeOfAVictoryOnceWheneverTheProgramEnds) {
    prepareLevel(game, "level1");
    game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_GAME);
    while (!app.battle() || app.menus.isSwitching()) game.frame();
    const Wealth before(game);
    screens = 0;
    app.battle()->decide(true);
    std::optional<Wealth> after;
    for (int frame = 0; frame < 900 && screens == 0; ++frame) {
        hammer({"continueBig", "yes"});
        const auto found = afterRestart();
        if (!found || *found == before) continue;
        if (!after) after = found;
        EXPECT_EQ(*found, *after) << frame;
    }
    ASSERT_TRUE(after);
    EXPECT_EQ(after->stars, 3);
    EXPECT_GT(after->cards + after->gems, before.cards + before.gems);
    EXPECT_EQ(Wealth(game), *after);
    for (int frame = 0; frame < 60; ++frame) hammer({"continueBig"});
    EXPECT_EQ(screens, 1);
}

TEST_F(Impatience, PaysForARestartOnceAndOnlyOnceItBegins) {
    prepareLevel(game, "level1");
    const Wealth before(game);
    const auto window = game.stage.add<LoseMenu>(game, BattleState{.level = "level1"});
    for (int frame = 0; frame < 150; ++frame) {
        hammer({"restartBig", "yes"});
        if (const auto found = afterRestart()) EXPECT_EQ(*found, before) << frame;
    }
    EXPECT_EQ(screens, 1);
    EXPECT_EQ(game.data.energy(), before.energy - game.costs.RESTART_LEVEL_ENERGY);
}

}  // namespace
}  // namespace ravel
