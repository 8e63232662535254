/*
 * Plays an impatient player who taps the same buttons frame after frame, and checks that prices
 * are paid once, prizes given once and screens changed once. `Wealth` is a snapshot of what the
 * player owns; the tests compare one taken beforehand with what a restart would find at each
 * frame. Other tests follow the ways out of a battle: quitting, losing, restarting, or leaving in
 * the middle of a scene. Most of them prepare a level, enter its battle and then act on the
 * running game or on a menu put on the stage by hand.
 */
#include "battle/GameEngine.h"
#include "model/Costs.h"
#include "model/levels/BattleSetup.h"
#include "model/map/LevelBattle.h"
#include "model/map/SideBattles.h"
#include "screens/comics/ComixMenu.h"
#include "screens/map/StartLevelMenu.h"
#include "screens/results/BattleMenus.h"
#include "services/Localization.h"
#include "services/events/BattleEvents.h"
#include "services/events/ScreenEvents.h"
#include "support/Impatience.h"
#include "support/Shows.h"
#include "ui/Attention.h"

namespace ravel {
namespace {

TEST_F(Impatience, StartsABattleOncePaysOnceAndLosesNothingBeforeItsFirstWave) {
    const Wealth before(game);
    game.stage.add<StartLevelMenu>(game, game.levels.getLevelDataFile("level1"));
    for (int frame = 0; frame < 90; ++frame) {
        hammer({"startE"});
        // The Back key comes in the middle of the tapping and must neither undo the start nor
        // cause a second one.
        if (frame == 40) game.stage.key({Key::Name::Back, true});
        // Until the battle's first wave, a program that ends must find the energy unspent. The
        // price shows only in the running game, which is checked after the loop.
        if (const auto found = afterRestart()) EXPECT_EQ(*found, before) << frame;
    }
    EXPECT_EQ(screens, 1);
    EXPECT_EQ(game.data.energy(), before.energy - game.costs.START_LEVEL_ENERGY);
}

TEST_F(Impatience, GetsEveryPrizeOfAVictoryOnceWheneverTheProgramEnds) {
    prepareLevel(game, "level1");
    enterBattle();
    const Wealth before(game);
    // Entering the battle has changed the screen already, so the count starts anew for the way
    // out.
    screens = 0;
    app.battle()->decide(true);
    std::optional<Wealth> after;
    for (int frame = 0; frame < 900 && screens == 0; ++frame) {
        hammer({"continueBig", "yes"});
        const auto found = afterRestart();
        // Skips the frames before the prizes are saved. The first wealth that differs is kept, and
        // later ones must equal it: the prizes are saved together, not one by one.
        if (!found || *found == before) continue;
        if (!after) after = found;
        EXPECT_EQ(*found, *after) << frame;
    }
    // Fails if no restart found a prize, and guards the accesses to `after` below.
    ASSERT_TRUE(after);
    EXPECT_EQ(after->stars, 3);
    EXPECT_GT(after->cards + after->gems, before.cards + before.gems);
    EXPECT_EQ(Wealth(game), *after);
    // Goes on tapping after the menu has done its work; the count of screens must stay at 1.
    for (int frame = 0; frame < 60; ++frame) hammer({"continueBig"});
    EXPECT_EQ(screens, 1);
}

TEST_F(Impatience, LeavesDuringAnOpeningSceneWithoutStartingItsWave) {
    int waves = 0;
    game.observer.addEventListener(game.scope, START_WAVE, [&](const WaveStart&) { ++waves; });
    game.levels.addLevel("island6");
    prepareLevel(game, "island6");
    enterBattle();
    // The octopus speaks once the player has no money, and then starts his wave.
    app.battle()->setMoney(0);
    // Waits for the scene itself, at most 600 frames, because the test means nothing unless it
    // leaves while the scene is open.
    for (int frame = 0; frame < 600 && !game.stage.find("tap to go on"); ++frame) game.frame();
    ASSERT_TRUE(game.stage.find("tap to go on"));
    game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_MAP);
    waitForEnd();
    EXPECT_EQ(waves, 0);
}

/// A window that opens behind the curtain would cover the battle.
TEST_F(Impatience, SeesNothingOpenByItselfBehindTheCurtain) {
    prepareLevel(game, "level1");
    game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_GAME);
    EXPECT_TRUE(app.menus.isSwitching());
    waitFor(game, "the battle", [this] {
        // The two must differ on each check: as long as the curtain moves the player isn't free,
        // and once it rests he is. A window opened too early would make both false or both true.
        EXPECT_NE(app.menus.isSwitching(), isPlayerFree(game));
        return !app.menus.isSwitching();
    });
}

/// Neither a quick pause nor an incoming call can change the result.
TEST_F(Impatience, CanNoLongerLeaveABattleThatIsWon) {
    prepareLevel(game, "level1");
    enterBattle();
    app.battle()->decide(true);
    // One frame for the victory to take effect before the pause is tried.
    game.frame();
    app.battle()->showPauseMenu();
    EXPECT_FALSE(app.battle()->isPause());
    game.suspend();
    EXPECT_EQ(afterRestart()->stars, 3);
}

/// A restart keeps the place and the chosen deck and bonus, but reads again what the player owns.
TEST_F(Impatience, RestartsABattleWithWhatThePlayerOwnsByThen) {
    // Returns a copy of the setup, so that the first battle's values can still be compared when
    // the second has replaced it.
    const auto fight = [this] {
        enterBattle();
        return app.battle()->setup;
    };
    prepareLevel(game, "level2");
    const BattleSetup first = fight();
    game.cards.addNewCard({"Shaman"});
    game.cards.addTowerCard({"Shaman"});
    game.cards.addMagicCard("slot1", {"Ufo", CardKind::Magic});
    game.cards.addHeroCard("Hero1", "sword", {"KnightSword", CardKind::Item});
    const BattleSetup second = fight();
    // The same seed shows that the battle is a repetition; the card lists below show that the
    // possessions were read anew.
    EXPECT_EQ(second.seed, first.seed);
    EXPECT_EQ(second.towerCards.size(), first.towerCards.size() + 1);
    EXPECT_EQ(second.magicCards.size(), 1);
    EXPECT_EQ(second.findHero("Hero1")->items.count("sword"), 1);

    // The plan is copied, changed and put in place of the old one, so whoever still holds the old
    // plan sees no change.
    auto plan = std::make_shared<BattlePlan>(*game.nextBattle);
    plan->deck = {{"Ninja"}};
    plan->startGoldBonus = 0.3;
    game.nextBattle = plan;
    // Healer is owned from here on but isn't in the chosen deck, so she must not turn up in the
    // battles below.
    game.cards.addNewCard({"Healer"});
    // The second round restarts a battle that was itself started with the chosen deck, which must
    // not get lost on the way.
    for (int run = 0; run < 2; ++run) {
        const BattleSetup chosen = fight();
        EXPECT_EQ(chosen.towerCards, std::vector<Card>{{"Ninja"}});
        EXPECT_EQ(chosen.startGoldBonus, 0.3);
    }
}

/// The player has won the level before, plays it again, and gives up or loses.
TEST_F(Impatience, SeesNoVictoryComicAfterABattleThatIsNotWon) {
    std::string next;
    game.observer.addEventListener(game.scope, SHOW_MENU, [&](ScreenId id) { next = id.name; });
    for (const bool isLost : {false, true}) {
        // The earlier victory is what could bring up the comic by mistake, so it is there again in
        // both rounds.
        winLevel(game, planLevel(game, "level1"), 1);
        prepareLevel(game, "level1");
        enterBattle();
        if (isLost) {
            game.stage.add<LoseMenu>(game, stateOf(*app.battle()));
        } else {
            app.battle()->showPauseMenu();
        }
        // Entering the battle may have asked for a screen, too. From here on `next` holds only
        // what the way out asks for.
        next.clear();
        for (int frame = 0; frame < 150 && next.empty(); ++frame) {
            const char* wayOut = isLost ? "continueBig" : "b_quit";
            // Quitting needs a second tap on "yes" once the question is up, while the lose menu
            // goes on without one.
            const bool isAsked = !isLost && game.stage.find("yes");
            hammer({isAsked ? "yes" : wayOut});
        }
        EXPECT_EQ(next, MENU_COMIX_MAP.name) << isLost;
        waitForEnd();
        EXPECT_FALSE(ComixMenu::isShow(game, false))
            << "it doesn't follow his next victory elsewhere either";
    }
}

TEST_F(Impatience, IsWarnedWhatElseIsLostWithABattle) {
    game.levels.addLevel("level1")->progress = 3;  // before that a battle can't be left
    // Opens a pause menu on an invented battle state, taps quit until the question appears and
    // looks for its text. The stage is emptied at the end, or the next call would find the old
    // "yes".
    const auto isAsked = [&](const char* place, int wins, bool hasBegun,
                             std::string_view question) {
        game.levels.addLevel(place)->winCount = wins;
        game.stage.add<PauseMenu>(game, BattleState{.node = place, .hasBegun = hasBegun}, Token());
        for (int frame = 0; frame < 60 && !game.stage.find("yes"); ++frame) hammer({"b_quit"});
        const bool isShown = shows(game.stage, game.texts.getText(question));
        game.stage.removeChildren();
        return isShown;
    };
    EXPECT_TRUE(isAsked("level1", 0, true, "areYouSureQ"));
    EXPECT_TRUE(isAsked("pudgeIslend1", 0, true, "areYouSureQ"));
    // The warning about the streak needs both: a victory on the island and a battle that has
    // begun. The line above lacks the first, the line below the second.
    EXPECT_TRUE(isAsked("pudgeIslend1", 2, true, "areYouSureStreak"));
    EXPECT_TRUE(isAsked("pudgeIslend1", 2, false, "areYouSureQ"));
    const NodeData& island = game.levels.getLevelDataFile("pudgeIslend1");
    // Read from the level data, so the test still holds if the streak gets longer or shorter.
    const int fullStreak = longestStreak(island.as<node::Island>().combo);
    EXPECT_TRUE(isAsked("pudgeIslend1", fullStreak, true, "areYouSureQ"))
        << "a full streak begins again at 0 anyway";
    EXPECT_TRUE(isAsked("survivalLevel1", 0, true, "areYouSureArena"));
}

TEST_F(Impatience, PaysForARestartOnceAndOnlyOnceItBegins) {
    prepareLevel(game, "level1");
    const Wealth before(game);
    const auto window = game.stage.add<LoseMenu>(game, BattleState{.level = "level1"});
    for (int frame = 0; frame < 150; ++frame) {
        // Taps restart until the question comes up and then "yes", again and again, to provoke a
        // second payment.
        hammer({game.stage.find("yes") ? "yes" : "restartBig"});
        // A program that ends while the restart is still pending must not have cost anything yet.
        if (const auto found = afterRestart()) EXPECT_EQ(*found, before) << frame;
    }
    EXPECT_EQ(screens, 1);
    EXPECT_EQ(game.data.energy(), before.energy - game.costs.RESTART_LEVEL_ENERGY);
}

}  // namespace
}  // namespace ravel
