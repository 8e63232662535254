#include "battle/GameEngine.h"
#include "model/map/LevelBattle.h"
#include "model/map/MapDefinitions.h"
#include "model/shop/Costs.h"
#include "screens/map/StartLevelMenu.h"
#include "screens/results/BattleMenus.h"
#include "services/events/ScreenEvents.h"
#include "support/Impatience.h"

namespace ravel {
namespace {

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
        // Beside the question he would close it again.
        hammer({game.stage.find("yes") ? "yes" : "restartBig"});
        if (const auto found = afterRestart()) EXPECT_EQ(*found, before) << frame;
    }
    EXPECT_EQ(screens, 1);
    EXPECT_EQ(game.data.energy(), before.energy - game.costs.RESTART_LEVEL_ENERGY);
}

}  // namespace
}  // namespace ravel
