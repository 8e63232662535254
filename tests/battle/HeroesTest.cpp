/*
 * Drives heroes by simulated touches in a running battle and checks who is selected, where they
 * walk, whom they attack and how they return from death. Most tests share a fixture with two
 * heroes: input goes through the game's stage, time passes in counted steps, and results are read
 * from the hero manager, the heroes' units and the stage. Touch places are converted from the
 * field's or an icon's position at that moment, so convert them after the field has moved, not
 * before. The last tests build their own battles to compare random numbers, hold a gem shop open
 * and count sounds.
 */
#include "battle/FieldTouches.h"
#include "battle/Waves.h"
#include "battle/heroes/Encore.h"
#include "battle/heroes/HeroManager.h"
#include "battle/hud/TimeController.h"
#include "battle/towers/Tower.h"
#include "battle/towers/TowerMenu.h"
#include "services/events/BattleEvents.h"
#include "services/events/CardEvents.h"
#include "services/state/GameData.h"
#include "support/SoundingGame.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

using Phase = Touch::Phase;

constexpr Vec2 GOAL{300, 400};

BattleSetup withHeroes() {
    BattleSetup setup = straightRoad();
    setup.heroes = {{.name = "Hero1", .type = 1001}, {.name = "Hero2", .type = 1002, .level = 3}};
    setup.selectedHeros = {"Hero1", "Hero2"};
    return setup;
}

// The TestBattle base is built before the fields, which is why the fields can take their
// references straight from the battle.
struct Heroes : testing::Test, TestBattle {
    Heroes() : TestBattle(withHeroes()) {}

    // Goes through the field's own model, so the result stays right after the field has been
    // panned or zoomed.
    Vec2 onScreen(Vec2 place) const { return battle.subBackModel->localToContent(place); }
    Vec2 iconOf(const Hero& hero) {
        return game.stage.find("icon " + hero.name())->localToContent({});
    }
    // Lets the battle run until the hero is less than 30 units from the place. A negative result
    // of runUntil means that 600 steps were not enough, so a false answer has also used up those
    // steps.
    bool arrivesAt(const Hero& hero, Vec2 place) {
        return runUntil([&] { return (hero.man().position() - place).length() < 30; }, 600) >= 0;
    }
    // The event carries a difference, not a balance: with 7 gems, setGems(2) sends -5.
    void setGems(int count) { game.observer.dispatchEvent(ADD_GEM, count - game.data.gems()); }

    HeroManager& heroes = battle.heroes();
    Hero& first = *heroes.getHeroByName("Hero1");
    Hero& second = *heroes.getHeroByName("Hero2");
};

TEST_F(Heroes, StartOnBothSidesOfTheRoadsLastQuarterUnlessTheRulesForbidHeroes) {
    const Vec2 firstPlace = first.man().position(), secondPlace = second.man().position();
    EXPECT_NEAR((firstPlace - secondPlace).length(), 66.7, 0.1);
    // The middle between the two heroes is compared, so their offsets to either side of the road
    // cancel out.
    EXPECT_NEAR((firstPlace.x + secondPlace.x) / 2, 750, 60);

    BattleSetup setup = withHeroes();
    setup.rules.notUseHeros = true;
    EXPECT_TRUE(TestBattle(setup).battle.manArray().empty());
}

TEST_F(Heroes, KeepTheHatOfAnEncoreAndGetItsGainsAfterTheirDeath) {
    const double plainMaxHp = game.roster.getData(1001).maxHp;
    callForEncore(first.man());
    EXPECT_EQ(first.man().maxHp, plainMaxHp) << "so far the hat is only worn";
    // The hat counts from the hero's next life on, so the encore has to end and the hero has to
    // die and rise before the maximum is compared again.
    game.run(600);  // until the encore is over
    first.man().death();
    ASSERT_GE(runUntil([&] { return !first.isDead(); }, 1000), 0);
    const HeroSetup& captain = *battle.setup.findHero("Hero1");
    EXPECT_EQ(captain.items.at("head").name, "HeadThugLife");
    const double gainOfHat =
        game.cardDefinitions.find("HeadThugLife")->getGains(1).stats[Stat::maxHp];
    EXPECT_GT(gainOfHat, 0);
    EXPECT_EQ(first.man().maxHp, plainMaxHp + gainOfHat + captain.levelStats[Stat::maxHp]);
}

TEST_F(Heroes, AreSelectedByPortraitOrFigureAndDeselected) {
    game.tap(iconOf(first));
    EXPECT_EQ(heroes.selected(), &first);
    game.tap(iconOf(second));
    EXPECT_EQ(heroes.selected(), &second);
    game.tap(iconOf(second));
    EXPECT_EQ(heroes.selected(), nullptr);

    // Moves the second hero away from the first, so that each of the next taps can mean one figure
    // only.
    second.man().setPosition(GOAL);
    game.tap(onScreen(first.man().hartPoint()));
    EXPECT_EQ(heroes.selected(), &first);
    game.tap(onScreen(second.man().hartPoint()));
    EXPECT_EQ(heroes.selected(), &second);
    second.man().death();
    EXPECT_EQ(heroes.selected(), nullptr);

    game.tap(iconOf(first));
    // The token is held to the end of the test, so the selection is checked while the battle is
    // paused.
    const Token pause = battle.pauseGame();
    EXPECT_EQ(heroes.selected(), nullptr);
}

TEST_F(Heroes, CanEachBeSelectedWhereTheyStandCloseTogether) {
    first.man().setPosition(GOAL);
    // At 25 units apart both figures are near either tap. The second tap comes while the first
    // hero is selected and must change the selection, not send him there.
    second.man().setPosition(GOAL + Vec2{25, 0});
    for (const Hero* hero : {&first, &second}) {
        game.tap(onScreen(hero->man().hartPoint()));
        EXPECT_EQ(heroes.selected(), hero);
    }
}

TEST_F(Heroes, GoWhereThePlayerTapsButNotWhereHePans) {
    // Zooming in gives the field room to be panned by the drag below.
    battle.touches().zoom.lookAt(SCREEN_CENTRE, 1.3F);
    game.tap(iconOf(first));
    const Vec2 fieldBefore = battle.subBackModel->position();
    game.drag({500, 200}, {440, 200});
    EXPECT_NE(battle.subBackModel->position(), fieldBefore);
    EXPECT_EQ(heroes.selected(), &first);

    // The place is converted after the pan. A position worked out before it would send the hero
    // elsewhere.
    game.tap(onScreen(GOAL));
    EXPECT_EQ(heroes.selected(), nullptr);
    EXPECT_TRUE(arrivesAt(first, GOAL));
}

TEST_F(Heroes, StayWhenThePlayerTapsATowersSpot) {
    const Tower& tower = *battle.towerArray().front();
    // The post shows an order at once, before the hero has taken a step, so comparing it needs no
    // waiting.
    const Vec2 post = first.man().pointToStay;
    game.tap(iconOf(first));
    game.tap(onScreen(tower.spot));
    EXPECT_TRUE(tower.menu().isMenuShowed());
    EXPECT_EQ(heroes.selected(), nullptr);
    EXPECT_EQ(first.man().pointToStay, post);
}

TEST_F(Heroes, StayWhereTheyAreWhenTheNextWaveIsCalledTwice) {
    const Vec2 button = battle.timeController().getAttackPosition();
    game.run(Taps::NOTICE + 1);
    const Vec2 post = first.man().pointToStay;
    game.tap(iconOf(first));
    // The hero is still selected when the taps come, so a tap that fell through the button to the
    // field would change his post.
    for (int tap = 0; tap < 2; ++tap) {
        game.tap(button);
        game.run(5);
    }
    EXPECT_TRUE(battle.waves().isWaveGoTime());
    EXPECT_EQ(first.man().pointToStay, post);
}

TEST_F(Heroes, GoWhereTheirFigureOrPortraitIsDraggedUnlessThatIsCancelled) {
    // The cancelled drag comes first: after a successful one the hero would already stand at the
    // goal and the check would prove nothing.
    game.drag(iconOf(second), onScreen(GOAL), Phase::Cancelled);
    EXPECT_FALSE(arrivesAt(second, GOAL));
    game.drag(iconOf(second), onScreen(GOAL));
    EXPECT_EQ(heroes.selected(), nullptr);
    EXPECT_TRUE(arrivesAt(second, GOAL));
    game.drag(onScreen(first.man().hartPoint()), onScreen({150, 400}));
    EXPECT_TRUE(arrivesAt(first, {150, 400}));
}

TEST_F(Heroes, StayInSightWhenTheMouseLetsGoBesideTheWindow) {
    game.resize(ScreenGeometry::of(1024, 768));
    const float edge = game.screen.right();
    game.drag(iconOf(first), onScreen({edge + 150, 400}));
    // Arrival allows 30 units, here anything from edge - 50 to edge + 10, so the next line must
    // still rule out a stop beyond the edge.
    EXPECT_TRUE(arrivesAt(first, {edge - 20, 400}));
    EXPECT_LT(first.man().position().x, edge);
}

TEST_F(Heroes, AttackOnlyEnemiesThatTheyCanHurt) {
    // Each case sets one flag. The third leaves the enemy an ordinary one on the ground and
    // expects the attack.
    struct Case {
        bool isFlying = false, isSpirit = false, isAttacked = false;
    };
    for (const Case c : {Case{.isFlying = true}, {.isSpirit = true}, {.isAttacked = true}}) {
        second.man().setPosition({700, 400});
        GameUnit& enemy = dummy(GOAL);
        enemy.isFlying.setBase(c.isFlying);
        enemy.isSpirit = c.isSpirit;
        game.drag(iconOf(second), onScreen(enemy.hartPoint()));
        EXPECT_EQ(enemy.model->find("TowerEffectFight"), nullptr) << "the marker is gone";
        // A hero who attacks follows this enemy; one who only walks goes to where the enemy stood.
        enemy.setPosition({950, 400});
        // If the enemy is never hurt, this runs for all 600 steps, which also gives a merely
        // walking hero time to reach the goal.
        const bool isHurt = runUntil([&] { return enemy.hp < DUMMY_HP; }, 600) >= 0;
        EXPECT_EQ(isHurt, c.isAttacked);
        // The hero starts at x = 700, between the enemy's old place at 300 and its new one at 950,
        // so the side he ends on tells walking from following.
        const bool hasWalkedToGoal = second.man().position().x < 400;
        EXPECT_EQ(hasWalkedToGoal, !c.isAttacked);
        // Removed so that the next round's enemy is the only target.
        enemy.deleteIt();
    }
}

TEST_F(Heroes, ReturnWhereTheyDiedAfterALongerWaitEachTime) {
    int rises = 0;
    game.observer.addEventListener(battle.scope, HERO_RISE, [&](const HeroNews&) { ++rises; });
    // The second wait is 60 steps longer. Running wait - 1 steps and then one more pins the return
    // to the exact step.
    for (const int wait : {539, 599}) {
        first.man().setPosition(GOAL);
        first.man().death();
        game.run(wait - 1);
        EXPECT_TRUE(first.isDead());
        EXPECT_NE(game.stage.find("grave"), nullptr);
        game.run(1);
        EXPECT_FALSE(first.man().isDead);
        EXPECT_EQ(first.man().position(), GOAL);
        EXPECT_EQ(game.stage.find("grave"), nullptr);
    }
    EXPECT_EQ(rises, 2);
    // Two deaths without a purchase leave the price at its starting value: buying raises it, dying
    // does not.
    EXPECT_EQ(first.price(), 2);
}

TEST_F(Heroes, CostTwiceAsManyGemsEachTimeTheyAreBoughtBack) {
    // The price doubles up to a cap of 99: after 64 comes 99 instead of 128, and it stays there.
    for (const int price : {2, 4, 8, 16, 32, 64, 99, 99}) {
        setGems(price);
        // The touch begins while the hero lives and ends after his death. Although the gems would
        // suffice, it must not buy him back.
        game.stage.touch(Phase::Began, 0, iconOf(first));
        first.man().death();
        game.run(Taps::NOTICE + 1);
        game.stage.touch(Phase::Ended, 0, iconOf(first));
        EXPECT_TRUE(first.isDead()) << "the player touched the portrait before it showed a price";
        game.run(20);
        // One gem short, the tap must neither pause the battle nor revive the hero; the latter is
        // covered by the check after the cancelled touch.
        setGems(price - 1);
        game.tap(iconOf(first));
        EXPECT_FALSE(battle.isPause());
        game.run(20);
        setGems(price);
        game.drag(iconOf(first), iconOf(first), Phase::Cancelled);
        EXPECT_TRUE(first.isDead());
        game.tap(iconOf(first));
        EXPECT_FALSE(first.isDead());
        // The balance was set to exactly the price, so zero shows that the full price was taken,
        // and once.
        EXPECT_EQ(game.data.gems(), 0);
    }
    game.run(100);
    EXPECT_EQ(game.stage.find("grave"), nullptr);
}

// Two battles from the same setup differ only in the outfit. If the sparks drew from the battle's
// random numbers, the next number would differ and looks would change the course of a battle.
TEST(HeroOutfit, ShowsSparksWithoutUsingTheBattlesRandom) {
    BattleSetup setup = withHeroes();
    TestBattle plain(setup);
    setup.heroes[0].outfit = {{"Sword", "items/SwordSoul/Sword", {{EmitterKind::Emitter}}}};
    TestBattle dressed(setup);
    plain.game.run(20);
    dressed.game.run(20);
    EXPECT_GT(dressed.battle.mcEffectsContainer->children().size(),
              plain.battle.mcEffectsContainer->children().size());
    EXPECT_EQ(dressed.battle.random.next(), plain.battle.random.next());
}

TEST(HeroForGems, ReturnsAfterTheBattleHasWaitedForThePlayerToBuyGems) {
    // Keeps the callback instead of calling it, so the test decides when the shop closes and can
    // add gems before that.
    struct Shop : BattleHost {
        void showGemShop(const Callback& onClose) override { close = onClose; }
        Callback close;
    } shop;
    TestGame game;
    GameEngine battle(game, game.stage, withHeroes(), shop);
    Hero& hero = *battle.heroes().getHeroByName("Hero1");
    game.observer.dispatchEvent(ADD_GEM, -game.data.gems());
    hero.man().death();
    game.run(Taps::NOTICE + 1);
    game.tap(game.stage.find("icon Hero1")->localToContent({}));
    ASSERT_TRUE(battle.isPause());
    const int boughtGems = 5, price = 2;
    game.observer.dispatchEvent(ADD_GEM, boughtGems);
    // Closing the shop completes the purchase that the tap began: of 5 gems, 2 are paid and 3
    // remain, without a second tap.
    shop.close();
    EXPECT_FALSE(battle.isPause());
    EXPECT_FALSE(hero.isDead());
    EXPECT_EQ(game.data.gems(), boughtGems - price);
}

using SoundingOrders = SoundingGame;

TEST_F(SoundingOrders, AreAnsweredByASoundEvenIfTheHeroCannotGo) {
    BattleHost host;
    BattleSetup setup = withHeroes();
    // The left half of the field is a lake.
    setup.field.grid.assign(39, std::string(34, '#') + std::string(35, '.'));
    GameEngine battle(game, game.stage, setup, host);
    GameUnit& man = battle.heroes().getHeroByName("Hero1")->man();
    // The first order fails because of the ground, the third because the hero is dead although the
    // ground there is free. A sound is expected for all three.
    const struct {
        float x;
        bool isAlive, isObeyed;
    } orders[] = {{200, true, false}, {700, true, true}, {900, false, false}};
    for (const auto& [x, isAlive, isObeyed] : orders) {
        if (!isAlive) man.death();
        // Sounds made during these steps, such as those of a death, come before the count is taken
        // and cannot pass for the answer to the order.
        game.run(60);
        const Vec2 post = man.pointToStay;
        const std::size_t soundsBefore = audio.plays.size();
        game.drag(game.stage.find("icon Hero1")->localToContent({}),
                  battle.subBackModel->localToContent({x, 300}));
        game.run(30);
        EXPECT_EQ(man.pointToStay != post, isObeyed) << x;
        EXPECT_GT(audio.plays.size(), soundsBefore) << x;
    }
}

}  // namespace
}  // namespace ravel
