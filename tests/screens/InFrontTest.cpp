// Tests of windows above each other, and of lessons while other windows open and close.
#include "battle/GameEngine.h"
#include "battle/Waves.h"
#include "battle/hud/EnemysShowIcon.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelsManager.h"
#include "screens/cards/ForgeMenu.h"
#include "screens/deck/SelectCardsMenu.h"
#include "screens/enemies/HelpShowIcon.h"
#include "screens/equipment/HeroItemsMenu.h"
#include "screens/equipment/UnitItemsMenu.h"
#include "screens/heroes/HeroRoom.h"
#include "screens/heroes/SkillsPanel.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/CopyHand.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

// Help stays on unless a test turns it off, so windows opened here can bring their lessons with
// them.
struct InFront : testing::Test {
    InFront() {
        game.saves.init();
        for (const char* level : {"level1", "level2", "level3"})
            game.levels.addLevel(level)->progress = 3;
    }
    void tapOn(std::string_view name) {
        game.run(40);
        game.tapOn(name);
        game.run(40);
    }
    TestGame game;
};

TEST_F(InFront, TheBackKeyClosesTheRoomThatWasOpenedAgainAboveTheOther) {
    game.data.isShowHelp = false;
    HeroRoom& heroes = HeroRoom::open(game, "Hero1");
    HeroItemsMenu& items = HeroItemsMenu::open(game, "Hero1");
    // Opening the hero room a second time gives back the same window and brings it above the
    // equipment, so the Back key has to close it and leave the other open.
    ASSERT_EQ(&HeroRoom::open(game, "Hero3"), &heroes);
    pressBack(game);
    EXPECT_TRUE(heroes.isClosing());
    EXPECT_FALSE(items.isClosing());
}

TEST_F(InFront, TheBackKeyClosesANewEnemysPageAndTheBattleGoesOn) {
    BattleHost host;
    HelpShowIcon help;
    GameEngine battle(game, game.stage, straightRoad(), host);
    help.showHelp(battle, ORC);
    game.run(60);
    const Vec2 sign = game.stage.find("new enemy")->localToContent({});
    // The touch alone pauses the battle, before the finger is lifted. The pause then has to last
    // while the enemy's page is open, and end once the Back key has closed it.
    game.stage.touch(Touch::Phase::Began, 0, sign);
    EXPECT_TRUE(battle.isPause());
    game.stage.touch(Touch::Phase::Ended, 0, sign);
    game.run(60);
    EXPECT_TRUE(battle.isPause());
    pressBack(game);
    game.run(40);
    EXPECT_FALSE(battle.isPause());
}

TEST_F(InFront, ANewEnemysSignMakesRoomForTheIconOfALaterWave) {
    BattleSetup setup = straightRoad();
    for (Vec2& point : setup.field.roads.front()) point.y = 200;
    BattleHost host;
    HelpShowIcon help;
    GameEngine battle(game, game.stage, std::move(setup), host);
    // Clears the icons that the battle began with, so that the enemy's sign comes first and the
    // wave's icon has to appear beside it later.
    battle.waves().icons().remove();
    help.showHelp(battle, ORC);
    game.run(30);
    battle.waves().icons().showIcon(battle.setup.balance.enemys.front());
    game.run(1);
    // Both bounds are read after the icon has appeared, because the sign may have moved away for
    // it. An empty intersection means that they do not overlap.
    const Rect sign = game.stage.find("new enemy")->contentBounds();
    EXPECT_TRUE(sign.intersected(game.stage.find("wave 1")->contentBounds()).isEmpty());
}

TEST_F(InFront, TheDecksLessonGoesOnAfterAVisitToTheHeroes) {
    for (const char* tower : {"Elf", "Ninja"}) game.cards.addNewCard({tower});
    game.cards.setTowerCards({{"Knight"}});
    game.nextBattle = std::make_shared<BattlePlan>(game.levelDefinitions.planOf("level4"));
    SelectCardsMenu deck(game, game.stage);
    // No screen change takes place in this test, so the deck is told by hand that the curtain is
    // gone.
    deck.onCurtain(Screen::Curtain::Gone);
    Copier(game).watch(60);
    tapOn("Hero2");
    ASSERT_TRUE(game.stage.find("hero room"));
    pressBack(game);
    game.run(60);
    Copier(game).watch(400);
    EXPECT_TRUE(game.stage.find("start"));
    EXPECT_TRUE(game.data.hasSeen("HELP_SELECT_CARDS"));
    deck.scope.end();
}

TEST_F(InFront, TouchingAHeroOrASkillSelectsIt) {
    game.data.isShowHelp = false;
    HeroRoom& room = HeroRoom::open(game, "Hero1");
    game.run(60);
    // Cancels each touch instead of ending it, so no tap is completed and the selection must come
    // from the first contact.
    const auto press = [&](const std::string& name) {
        const Vec2 place = room.find(name)->localToContent({});
        game.stage.touch(Touch::Phase::Began, 0, place);
        game.stage.touch(Touch::Phase::Cancelled, 0, place);
    };
    press("Hero2");
    const std::vector<std::string>& skills =
        game.heroDefinitions.getHeroDataFile("Hero2").heroCasts;
    ASSERT_TRUE(room.find(skills.back()));
    // Looks the panel up through the last skill each time, so that a panel rebuilt after a
    // selection is found too.
    const auto panel = [&] {
        return dynamic_cast<SkillsPanel*>(room.find(skills.back())->parent());
    };
    EXPECT_EQ(panel()->chosen(), skills.front());
    press(skills.back());
    EXPECT_EQ(panel()->chosen(), skills.back());
}

TEST_F(InFront, TappingATeacherBesideTheRoomDoesNotCloseIt) {
    game.resize(ScreenGeometry::of(1600, 720));
    game.heroes.giveHeroStars("Hero1", 10);
    game.cards.addNewCard({"KnightHead", CardKind::Item});
    game.cards.addNewCard({"WarriorArmor", CardKind::Grade});
    for (int copy = 0; copy < 2; ++copy) game.cards.addNewCard({"Knight"});
    // Functions rather than windows, so that each room opens only when its turn comes and the one
    // before it has been closed.
    const std::function<Ref<Node>()> rooms[]{
        [&] { return HeroRoom::open(game, "Hero1").shared_from_this(); },
        [&] { return HeroItemsMenu::open(game, "Hero1").shared_from_this(); },
        [&] { return game.stage.add<UnitItemsMenu>(game); },
        [&] { return game.stage.add<ForgeMenu>(game, *game.levels.addLevel("forge1")); }};
    for (const auto& open : rooms) {
        const auto room = std::dynamic_pointer_cast<Window>(open());
        for (int tap = 0; tap < 10; ++tap) {
            game.run(20);
            // Searched for anew before each of the ten taps, as the teacher may move or be absent
            // for a while.
            const Ref<Node> teacher = game.stage.find("helper");
            if (teacher) game.tap(teacher->contentBounds().centre());
        }
        EXPECT_TRUE(game.stage.find("helper"));
        EXPECT_FALSE(room->isClosing());
        pressBack(game);
        EXPECT_TRUE(room->isClosing());
        game.run(60);
    }
}

TEST_F(InFront, SkillsCannotBeResetDuringTheLessonOnTraining) {
    game.heroes.giveHeroStars("Hero1", 10);
    HeroRoom& room = HeroRoom::open(game, "Hero1");
    const auto canReset = [&] {
        return !dynamic_cast<BtnNew&>(*room.find("reset skills")).isDisabled();
    };
    Copier(game).watch(60);
    tapOn("Hero1LegHitSpell");
    // Resetting is barred while the lesson waits for the chosen skill to be trained, and allowed
    // again right after that.
    EXPECT_FALSE(canReset());
    tapOn("train");
    EXPECT_TRUE(canReset());
}

TEST_F(InFront, TheLessonOnEquipmentGoesOnWithAnotherHero) {
    game.heroes.addHeroByName("Hero2");
    for (const char* item : {"KnightHead", "RedShield"})
        game.cards.addNewCard({item, CardKind::Item});
    HeroItemsMenu::open(game, "Hero1");
    Copier(game).watch(80);
    tapOn("Hero2");
    bool isShown = false;
    for (int frame = 0; frame < 90; ++frame) {
        const Ref<Node> hand = game.stage.find("hand");
        // A hand that is fully transparent may be anywhere. Once it can be seen it has to be right
        // of the stage's left edge, in each of the 90 frames.
        if (hand && hand->alpha > 0) {
            isShown = true;
            EXPECT_GT(hand->localToContent({}).x, 0) << frame;
        }
        game.run(1);
    }
    // Without this the test would also pass if the hand never appeared.
    EXPECT_TRUE(isShown);
}

TEST_F(InFront, TheLessonOnEquipmentEndsByClosingTheRoom) {
    game.cards.addNewCard({"KnightHead", CardKind::Item});
    HeroItemsMenu::open(game, "Hero1");
    Copier(game).watch(200);
    // Following the hand to the end both records the lesson and closes the room, since its last
    // step is to leave.
    EXPECT_TRUE(game.data.hasSeen("HELP_HERO_ITEMS_2"));
    EXPECT_FALSE(game.stage.find("hero items"));
}

}  // namespace
}  // namespace ravel
