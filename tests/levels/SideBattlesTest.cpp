/*
 * Plays outposts, islands and a duel of giants with real setups. Outposts and islands are first
 * prepared, which provides `game.nextBattle`, and then played by a pupil who calls waves when
 * there is nothing to copy. The duel tests first decide the battle as won, because the duel comes
 * after that and can still change the outcome. Hosts and games are declared before the battles
 * that refer to them, so that they outlive them.
 */
#include "battle/heroes/HeroManager.h"
#include "battle/units/GameUnit.h"
#include "levels/Pupil.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDefinitions.h"
#include "model/levels/BattleSetup.h"
#include "model/map/IslandRuns.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/map/Outposts.h"
#include "services/events/BattleEvents.h"
#include "skills/Skills.h"

namespace ravel {
namespace {

/// This also fails if a unit, a road or a picture is missing, since that is an error in the log.
TEST(SideBattles, CanBePlayedOnEveryFieldUpToTheLastDay) {
    NewGame game;
    skills::registerAll(game);
    BattleHost host;
    // The place has to be prepared before each call, since `game.nextBattle` is read here. The
    // first unit must appear within 900 frames, and another 900 frames are then played to bring
    // errors to light.
    const auto fight = [&](const NodeData& place) {
        GameEngine battle(game, game.stage, *game.nextBattle, host);
        Pupil pupil{game, battle};
        EXPECT_TRUE(pupil.playUntil([&] { return !battle.manArray().empty(); }, 900))
            << place.name << " on " << battle.setup.level;
        pupil.play(900);
    };
    const NodeData& outpost = game.levels.getLevelDataFile("avanpost1");
    for (const int day : {1, 10, 40}) {
        // The day has to be set before the outpost is prepared, since the battle is made from the
        // state at that moment.
        game.levels.addLevel(outpost.name)->day = day;
        prepareOutpost(game, outpost);
        fight(outpost);
    }
    for (const char* name : {"pudgeIslend1", "pudgeIslend2"}) {
        const NodeData& island = game.levels.getLevelDataFile(name);
        const int stages = static_cast<int>(island.win.size());
        // Plays the last five stages, counted from 0: with 8 entries in `win` these are 3 to 7. An
        // island needs at least five entries, or the progress would start below zero.
        for (int stage = stages - 5; stage < stages; ++stage) {
            game.levels.addLevel(name)->progress = stage;
            prepareIsland(game, island);
            fight(island);
        }
    }
}

TEST(OutpostGuests, FightWithLentEquipmentThatIsNeverSaved) {
    NewGame game;
    BattleHost host;
    BattleSetup outpost = setupOfLevel(game, "avanpost1");
    outpost.adsHeros = {"Hero2", "Hero5"};
    GameEngine battle(game, game.stage, outpost, host);
    for (const std::string& name : outpost.adsHeros) {
        const Hero* guest = battle.heroes().getHeroByName(name);
        ASSERT_TRUE(guest) << name;
        const HeroSetup& setup = *battle.setup.findHero(name);
        EXPECT_EQ(setup.items.size(), 4) << name;
        EXPECT_EQ(setup.skills.size(), 4) << name;
        const Stats& perLevel = game.heroDefinitions.getHeroDataFile(name).perLevel;
        const GameUnit& man = guest->man();
        // The guest's maximum counts as that of level 20, while his health lacks what the levels
        // above his own add. At level 15 with 10 health per level he starts at maxHp - 50 - 1.
        const double addedHp = perLevel[Stat::maxHp] * (20 - setup.level);
        EXPECT_DOUBLE_EQ(man.hp, man.maxHp - addedHp - 1) << "he has to rest first";
        // The equipment exists only in the battle's setup. The player's own cards must not contain
        // any of it.
        EXPECT_TRUE(game.cards.getHeroCardsByName(name).empty());
    }
}

TEST(GiantDuel, RestoresTheScreenWhenThePlayerLeaves) {
    NewGame game;
    BattleHost host;
    // The battle gets a group of its own as its screen, so that the test can see it hidden and
    // shown again. The group belongs to the stage and outlives the battle.
    const auto screen = game.stage.add<Group>();
    {
        // Leaving this block destroys the battle in the middle of the duel, which is how the
        // player leaves here. The screen has to be visible and back at height 0 afterwards.
        GameEngine battle(game, *screen, setupOfLevel(game, "islendT5"), host);
        battle.decide(true);
        for (int frame = 0; frame < 2000 && !game.stage.find("strike 1"); ++frame) game.frame();
        ASSERT_FALSE(screen->isVisible);
        // The battle has been decided as won, but the duel is still open, so it must not count as
        // settled yet.
        EXPECT_FALSE(battle.isSettled());
    }
    EXPECT_TRUE(screen->isVisible);
    EXPECT_EQ(screen->y, 0);
}

TEST(GiantDuel, CanBePausedWithTheBackKey) {
    NewGame game;
    // Counts the requests for the pause menu, the only trace that the back key leaves here.
    struct : BattleHost {
        void showPauseMenu(const Token&) override { ++pauses; }
        int pauses = 0;
    } host;
    GameEngine battle(game, *game.stage.add<Group>(), setupOfLevel(game, "islendT5"), host);
    battle.decide(true);
    waitFor(game, "the duel", [&] { return game.stage.find("strike 1") != nullptr; });
    pressBack(game);
    EXPECT_EQ(host.pauses, 1);
}

TEST(GiantDuel, DecidesWhetherAWonBattleStaysWon) {
    NewGame game;
    BattleHost host;
    // Each finished duel must bring the stage back to this number of children, or its objects
    // would pile up from battle to battle.
    const std::size_t objectsBefore = game.stage.children().size();
    std::map<bool, int> results;
    // The seed is all that differs between the battles. Among the eight there must be at least one
    // won and one lost duel, so a change to the random numbers can upset the last two checks.
    for (int seed = 1; seed <= 8; ++seed) {
        {
            BattleSetup setup = setupOfLevel(game, "islendT5");
            setup.seed = seed;
            GameEngine battle(game, game.stage, std::move(setup), host);
            battle.decide(true);
            bool hasFought = false;
            for (int frame = 0; frame < 6000 && !battle.result(); ++frame) {
                game.frame();
                for (const char* button : {"strike 1", "block 2"}) {
                    // Each button is looked up again in every frame, because a tap may remove it.
                    // A missing button is simply passed over.
                    const Ref<Node> node = game.stage.find(button);
                    if (!node) continue;
                    hasFought = true;
                    game.tap(node->localToContent({}));
                }
                // Applies only once a button of the duel has been seen. Before that, a "leg" may
                // still be found on the stage.
                ASSERT_FALSE(hasFought && game.stage.find("leg"))
                    << "the giants have left the field";
            }
            ASSERT_TRUE(battle.result()) << seed;
            // A lost duel changes `isWon` but does not use up the lives, so this holds for both
            // outcomes.
            EXPECT_GT(battle.result()->lives, 0);
            ++results[battle.result()->isWon];
        }
        // The battle is destroyed by now, and one more frame passes before the objects are
        // counted.
        game.frame();
        EXPECT_EQ(game.stage.children().size(), objectsBefore) << seed;
    }
    EXPECT_GT(results[true], 0);
    EXPECT_GT(results[false], 0) << "a player who loses the duel has lost the battle, too";
}

}  // namespace
}  // namespace ravel
