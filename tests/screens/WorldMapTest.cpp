/*
 * Plays the world map through its visits: what it shows after a win, where it leads the player,
 * and how its alerts, buttons and lessons behave. The fixture keeps one game and opens, closes and
 * reopens a map over it, since much of what a visit shows depends on what an earlier one has shown
 * already. Tests change the records of places or the player's data, open the map, run frames or
 * move the clock, and then look for nodes by name. Moving the clock alone isn't enough; the map
 * notices it in the frames that follow.
 */
#include <gmock/gmock.h>

#include "model/Costs.h"
#include "model/cards/CardManager.h"
#include "model/heroes/Equipment.h"
#include "model/map/EnergySupply.h"
#include "model/map/Forge.h"
#include "model/map/LevelBattle.h"
#include "model/map/MapDefinitions.h"
#include "model/map/TimeEvents.h"
#include "model/shop/PassManager.h"
#include "model/shop/Purchase.h"
#include "screens/cards/CardsMenu.h"
#include "screens/equipment/UnitItemsMenu.h"
#include "screens/heroes/HeroRoom.h"
#include "screens/map/MapEventsManager.h"
#include "screens/map/MapNode.h"
#include "screens/map/MapSigns.h"
#include "screens/map/StartLevelMenu.h"
#include "screens/shop/MapOffers.h"
#include "services/Localization.h"
#include "services/events/CardEvents.h"
#include "services/events/MapEvents.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"
#include "support/Films.h"
#include "support/Shows.h"
#include "support/TestGame.h"
#include "ui/Attention.h"
#include "ui/Dialogs.h"
#include "ui/HelpElements.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

using testing::SizeIs;

struct WorldMap : testing::Test {
    // Takes a platform so that fixtures built on this one can start the game with films or with
    // the testers' flag.
    explicit WorldMap(Platform platform = testPlatform()) : game(std::move(platform)) {}

    void open() {
        // For a new player the map first moves by itself, and takes no touches meanwhile.
        if (!levels.getLevelData("level2") && levels.getProgress("level1") == 0)
            levels.addLevel("level2")->isUnseen = false;
        openAsItIs();
    }
    // Opens the map without preparing anything, so a new player also gets the first journey over
    // the world. An open map is closed first.
    void openAsItIs() {
        close();
        map.emplace(game, game.stage);
        game.run(2);
    }
    void close() {
        // The scope ends before the map is destroyed, so that no listener or timer tied to it can
        // reach a map that is gone.
        if (map) map->scope.end();
        map.reset();
    }
    // Closed here, while the game and the stage that the map refers to still exist.
    ~WorldMap() override { close(); }
    void win(const std::string& level, int stars) { winLevel(game, planLevel(game, level), stars); }
    /// Moves the view to the place, and taps on it.
    void tap(const std::string& place) {
        const Ref<MapNode> node = map->getLevelByName(place);
        // A missing place fails the test, but the assertion leaves only this function; the calling
        // test goes on.
        ASSERT_TRUE(node) << place;
        map->ground.lookAt(node->levelData.position);
        game.tap(node->localToContent({0, -10}));
        game.run(2);
    }
    template <class... Data>
    int& count(Event<Data...> event) {
        // A std::map doesn't move its elements, so the returned reference stays good when other
        // events are added, and tests read the running number through it. Counting one event twice
        // would add two listeners to the same number.
        int& number = counts[std::string(event.name)];
        game.observer.addEventListener(game.scope, event, [&number](Data...) { ++number; });
        return number;
    }
    // Finds the manager of alerts and buttons among the children of the map's view, or returns
    // null. It belongs to the present map, so it must be asked for again after open().
    Ref<MapEventsManager> signs() {
        for (const Ref<Node>& child : map->view->children()) {
            if (auto found = std::dynamic_pointer_cast<MapEventsManager>(child)) return found;
        }
        return nullptr;
    }

    // Tests the single point where the place stands, not its whole picture, so a place cut off by
    // the edge may count as unseen.
    bool isSeen(const char* place) const {
        const Vec2 point = levels.getLevelDataFile(place).position;
        return game.screen.visible().contains(map->things().localToContent(point));
    }

    // Declared before game because listeners in the game write into it; it is destroyed after
    // them.
    std::map<std::string, int> counts;
    TestGame game;
    LevelsManager& levels = game.levels;
    // Empty while the map is closed. Tests may call open() repeatedly, which replaces the map and
    // with it the nodes found in it.
    std::optional<MapMenu> map;
};

TEST_F(WorldMap, ShowsAWinAndThenWhatItOpens) {
    // Won before the map opens, so the map has the stars and the next place still to show.
    win("level1", 2);
    const int& stars = count(ADD_STAR);
    const int& ends = count(MAP_ANIMATIONS_ENDED);
    open();
    EXPECT_FALSE(map->getLevelByName("level2")) << "it only appears while the player watches";
    // The tree owns this node, so the reference is good until the map is opened again.
    const auto& ways = static_cast<const Group&>(*map->view->find("ways"));
    EXPECT_TRUE(ways.children().empty()) << "and so does the way to it";
    // In these frames both stars fly in; the next 300 are for the new place and the way to it.
    game.run(130);
    EXPECT_EQ(stars, 2);
    game.run(300);
    EXPECT_TRUE(map->getLevelByName("level2"));
    EXPECT_FALSE(ways.children().empty());
    EXPECT_EQ(ends, 1);

    open();
    EXPECT_TRUE(map->getLevelByName("level2")) << "the next visit shows it at once";
    // The same length of time again: the stars must not be shown a second time, so the count stays
    // at 2.
    game.run(400);
    EXPECT_EQ(stars, 2);
}

TEST_F(WorldMap, ShowsAWinThatAnotherVersionHasLeftInTheSave) {
    // In this save the level has no progress, and the win with its 2 stars is known only from
    // lastPlayedLevel.
    game.saves.loadThisData(Json::parse(R"({
        "levels": [{"type": "main", "levels": [{"name": "level1", "progress": 0, "mod": 0}]}],
        "lastPlayedLevel": {"name": "level1", "progress": 2, "mod": 0}})"));
    const int gems = game.data.gems();
    const int& stars = count(ADD_STAR);
    for (int visit = 1; visit <= 2; ++visit) {
        open();
        // On the first visit the stars are still to come and 0 are shown; on the second the 2 are
        // there from the start.
        EXPECT_EQ(map->shownStars(), visit == 1 ? 0 : 2);
        game.run(430);
        EXPECT_EQ(stars, 2);
        EXPECT_TRUE(map->getLevelByName("level2"));
        // Saving and loading between the visits checks that the save itself remembers what was
        // shown.
        game.saves.loadThisData(game.saves.getDataToSave());
    }
    EXPECT_EQ(levels.getProgress("level1"), 2);
    EXPECT_EQ(game.data.gems(), gems) << "the win was paid for after the battle";
}

/// The map may be left by changing the language, by a battle or by the end of the program.
TEST_F(WorldMap, ShowsEachNewThingOnceHoweverOftenItIsLeft) {
    const auto& scene = levels.getLevelDataFile("spider2").OPEN_STORY;
    // The test is about an unfinished dialogue, so the place must have one.
    ASSERT_FALSE(scene.empty());
    levels.addLevel("spider1");
    win("spider1", 3);
    const int& stars = count(ADD_STAR);
    // Leaves the map after different numbers of frames, so that the visits break off at different
    // steps. The stars are counted over all visits and must come to 3 in the end.
    for (const int frames : {20, 50, 20, 60, 130, 160}) {
        open();
        game.run(frames);
    }
    EXPECT_TRUE(levels.getLevelData("spider2")->isUnseen) << "its dialogue was never finished";
    open();
    game.run(400);
    EXPECT_TRUE(map->getLevelByName("spider2"));
    // One round more than the scene has lines, so that the last line is closed too. Taps are made
    // only while the scene waits for one, since others would fall on the map.
    for (std::size_t line = 0; line <= scene.size(); ++line) {
        if (game.stage.find("tap to go on")) game.tap(SCREEN_CENTRE);
        game.run(60);
    }
    EXPECT_FALSE(levels.getLevelData("spider2")->isUnseen);
    EXPECT_EQ(stars, 3);
    open();
    game.run(400);
    EXPECT_FALSE(game.stage.find("tap to go on"));
    EXPECT_EQ(stars, 3);
}

TEST_F(WorldMap, HidesNoDotOfAWayBehindTheShip) {
    for (const char* place : {"starBridge1", "island1", "island2"})
        levels.addLevel(place)->isUnseen = false;
    levels.getLevelData("starBridge1")->isOpen = true;  // the ship has reached the islands
    open();
    const auto& ways = static_cast<const Group&>(*map->view->find("ways"));
    EXPECT_FALSE(ways.children().empty());
    for (const Ref<Node>& thing : map->things().children()) {
        if (!dynamic_cast<const Image*>(thing.get())) continue;  // not the ship
        for (const Ref<Node>& dot : ways.children()) {
            // A dot counts as hidden if its middle lies inside the bounds of a picture standing on
            // the map.
            const bool isHidden = thing->contentBounds().contains(dot->localToContent({}));
            EXPECT_FALSE(isHidden) << "the dot at " << dot->x << ", " << dot->y;
        }
    }
}

TEST_F(WorldMap, RepeatsALessonUntilItWasGivenToItsEnd) {
    game.data.isShowHelp = true;
    win("level1", 1);
    // The lesson is about equipment that a hero could wear, so the win must have provided some.
    ASSERT_FALSE(findFreeSlotHero(game).empty());
    // Each visit ends without a tap on the helper. The lesson therefore stays unfinished and has
    // to begin again on the next one.
    for (int visit = 0; visit < 3; ++visit) {
        open();
        EXPECT_FALSE(isPlayerFree(game)) << "no offer opens before the helper has spoken";
        game.run(15 * FRAMES_PER_SECOND);
        EXPECT_TRUE(game.stage.find("tap to go on"))
            << "the hero has equipment and doesn't wear it yet";
    }
    EXPECT_FALSE(game.data.hasSeen("HELP_MAP_1"));
    EXPECT_FALSE(game.data.hasSeen("HELP_START_LEVEL2")) << "there is no workshop yet";
    win("level2", 1);
    game.data.markSeen("HELP_START_LEVEL2");
    open();
    EXPECT_TRUE(game.data.hasSeen("HELP_MAP_1")) << "the player has gone on without this lesson";
}

TEST_F(WorldMap, SendsNobodyToARoomWhoseLessonHeHasJustHad) {
    game.data.isShowHelp = true;
    win("level1", 1);
    open();
    // Holding the token keeps the player's attention occupied, as another lesson would, so the
    // map's helper has to wait.
    Token news = keepAttention(game);
    game.run(15 * FRAMES_PER_SECOND);
    game.tap(SCREEN_CENTRE);
    game.run(2);
    EXPECT_FALSE(game.stage.find("helper"));
    // The room's lesson is marked as given while the map still waits. Once the token is returned,
    // the map must count its own lesson as done instead of sending the player there.
    game.data.markSeen("HELP_HERO_ITEMS_2");
    news.reset();
    game.run(2);
    EXPECT_TRUE(game.data.hasSeen("HELP_MAP_1"));
}

TEST_F(WorldMap, ExplainsThePlaceForTheNextBattleOnlyWhileItIsInView) {
    game.data.isShowHelp = true;
    // Written straight into the data, so the test needn't play up to this point.
    game.data.data["HELP_START_LEVEL"] = "WAITS";
    open();
    game.run(6 * FRAMES_PER_SECOND);
    // The place is in view, then out of view, then in view again. The hand, the words and the
    // helper are compared with isSeen, so both their coming and their going are checked.
    for (const char* place : {"level2", "island1", "level2"}) {
        map->ground.lookAt(levels.getLevelDataFile(place).position);
        game.run(30);
        for (const char* part : {"hand", "help", "helper"})
            EXPECT_EQ(game.stage.find(part) != nullptr, isSeen("level2")) << part << ", " << place;
        EXPECT_FALSE(isPlayerFree(game)) << "no offer opens while the player looks around";
    }
    map->ground.lookAt(levels.getLevelDataFile("island1").position);
    // The player looks elsewhere and does nothing for 20 seconds.
    game.run(20 * FRAMES_PER_SECOND);
    EXPECT_TRUE(isSeen("level2") && game.stage.find("hand"))
        << "after a while the map leads back to the place";
}

TEST_F(WorldMap, PointsAtThePlaceForTheNextBattleFromFarAwayToo) {
    game.data.isShowHelp = true;
    game.data.data["HELP_START_LEVEL"] = "WAITS";
    open();
    game.run(6 * FRAMES_PER_SECOND);
    // A negative turn of the wheel makes the map smaller.
    game.stage.wheel({SCREEN_CENTRE, -30});
    game.run(30);
    const Ref<Node> hand = game.stage.find("hand");
    ASSERT_TRUE(hand);
    // The hand must point at the place at this scale too, where an offset meant for the normal
    // size would miss it.
    EXPECT_TRUE(map->getLevelByName("level2")->contentBounds().contains(hand->localToContent({})));
}

TEST_F(WorldMap, FollowsAFingerOrTheWheelEvenIfItWasGliding) {
    open();
    const Group& ground = *map->ground.view;
    const Vec2 far{4000, 1200};
    map->ground.lookAt({2000, 1200});
    Vec2 finger = SCREEN_CENTRE;
    // The point of the map under the finger. It must stay there during the whole drag.
    const Vec2 held = ground.contentToLocal(finger);
    game.stage.touch(Touch::Phase::Began, 0, finger);
    for (int step = 0; step < 40; ++step) {
        // Starts a glide to a far place in the middle of the drag; the finger has to win.
        if (step == 10) map->ground.goToPoint(far, 1000);
        finger.x += 4;
        game.stage.touch(Touch::Phase::Moved, 0, finger);
        game.run(1);
        EXPECT_LT(dist2(ground.localToContent(held), finger), 4) << step;
    }
    game.stage.touch(Touch::Phase::Ended, 0, finger);
    game.run(60);

    // The wheel is turned over buttons that lie above the map, and during a glide. The map must
    // shrink in both cases.
    for (const char* button : {"energy", "gem"}) {
        map->ground.lookAt({2000, 1200});
        map->ground.goToPoint(far, 1000);
        game.run(10);
        game.stage.wheel({game.stage.find(button)->localToContent({}), -3});
        game.run(60);
        EXPECT_LT(ground.xScale, 0.9F) << button;
    }
}

TEST_F(WorldMap, ItsHelperReturnsToHisPlaceIfTheScreenChangesUnderAWindow) {
    const ScreenGeometry wide = ScreenGeometry::of(1366, 768);
    game.resize(wide);
    game.data.isShowHelp = true;
    game.data.data["HELP_START_LEVEL"] = "WAITS";
    open();
    game.run(6 * FRAMES_PER_SECOND);
    const Ref<Node> helper = game.stage.find("helper");
    ASSERT_TRUE(helper);
    // The place on the wide screen, to which the helper must return exactly after a change to
    // another size and back.
    const float place = helper->x;
    // An open window lies over the map during the changes, so the map has to follow them while it
    // is covered.
    const auto window = game.stage.add<Window>(game, Vec2{400, 300});
    for (const ScreenGeometry& screen : {ScreenGeometry::of(1600, 720), wide}) {
        game.resize(screen);
        game.run(30);
    }
    EXPECT_EQ(helper->x, place);
    game.resize(ScreenGeometry::of(1024, 768));
    game.run(30);
    EXPECT_LT(helper->x, place) << "a narrower screen has less room";
}

TEST_F(WorldMap, OffersAPrizeThatWasNotPickedOnceNoLessonRuns) {
    levels.addLevel("timeEvent1")->offer = {"Elf", "Knight"};
    // Stands for a lesson that is under way; the choice of a prize has to wait until the token is
    // returned.
    Token lesson = keepAttention(game);
    open();
    game.run(5 * FRAMES_PER_SECOND);
    EXPECT_FALSE(isWindowOpen(game));
    lesson.reset();
    game.run(2);
    EXPECT_TRUE(isWindowOpen(game));
}

TEST_F(WorldMap, WindowsOpenByThemselvesOnlyIfNoneIsOpen) {
    showOffersOnMap(game);
    // Progress on several roads gives the offers a reason to appear, so that there are many
    // windows that want to open.
    for (const char* place : {"level1", "level5", "level8", "island2"})
        levels.addLevel(place)->progress = 3;
    std::size_t most = 0;
    // Lets one second pass, notes how many windows lie above the bare map, and then answers or
    // closes one of them. empty must be the number of nodes on the stage right after the map was
    // opened, since the subtraction is unsigned.
    const auto lookAround = [&](std::size_t empty) {
        game.run(FRAMES_PER_SECOND);
        most = std::max(most, game.stage.children().size() - empty);
        if (game.stage.find("tap to go on")) return game.tap(SCREEN_CENTRE);
        if (!isWindowOpen(game)) return;
        pressBack(game);
        game.run(20);
        // No key closes the choice of a prize.
        if (isWindowOpen(game)) game.stage.children().back()->removeSelf();
    };
    // The player opens a window himself after 0 to 11 seconds, so that it falls between different
    // windows that come by themselves.
    for (int moment = 0; moment < 12; ++moment) {
        SCOPED_TRACE(moment);
        game.screenScope.clear();
        levels.addLevel("timeEvent1")->offer = {"Elf", "Knight"};
        levels.addLevel("survivalLevel1")->isUnseen = true;
        game.data.prizeArray = {"Elf"};
        open();
        const std::size_t empty = game.stage.children().size();
        for (int second = 0; second < moment; ++second) lookAround(empty);
        // May be null. The comparison below then says that no helper may come, and otherwise that
        // the same one stays.
        const Ref<Node> helper = game.stage.find("helper");
        const auto opened = game.stage.add<InfoMenu>(game, "", "?");
        const std::size_t count = game.stage.children().size();
        // Ten seconds under the player's window, in which nothing may be added to the stage or
        // taken from it.
        game.run(10 * FRAMES_PER_SECOND);
        EXPECT_EQ(game.stage.children().size(), count);
        EXPECT_EQ(game.stage.find("helper"), helper);
        opened->removeSelf();
    }
    // Being exactly 1 also proves that windows did open by themselves; with 0 the checks above
    // would have tested nothing.
    EXPECT_EQ(most, 1U) << "windows that open by themselves never cover each other";
}

Platform platformWithFilms() {
    // Static, so that the films outlive the games which use them; the tests of this fixture share
    // them.
    static Films films;
    return platformWith(films);
}

struct MapWithFilms : WorldMap {
    MapWithFilms() : WorldMap(platformWithFilms()) {}
};

TEST_F(MapWithFilms, LeadsFromTheWorkshopToTheLadderAndBackToTheRoad) {
    game.data.isShowHelp = true;
    for (const char* place : {"level2", "unitItemsShop1", "kazanova1"}) levels.addLevel(place);
    open();
    game.run(4 * FRAMES_PER_SECOND);
    // Sends the event of leaving the workshop without opening it. The map must then move to the
    // ladder, and the road goes out of view.
    game.observer.dispatchEvent(CLOSE_UNIT_ITEMS);
    game.run(3 * FRAMES_PER_SECOND);
    EXPECT_TRUE(isSeen("kazanova1"));
    EXPECT_FALSE(isSeen("level2"));
    game.observer.dispatchEvent(OPEN_KAZANOVA);
    game.observer.dispatchEvent(CLOSE_KAZANOVA);
    // By now the map is on its way back to the road; the tap comes in the middle of that move.
    game.run(12);
    game.tap(SCREEN_CENTRE);
    game.run(3 * FRAMES_PER_SECOND);
    EXPECT_TRUE(isSeen("level2")) << "an impatient finger doesn't stop the map on its way";
    EXPECT_TRUE(game.data.hasSeen("HELP_START_LEVEL2"));
}

TEST_F(MapWithFilms, LeadsPastALadderThatHasBeenClimbedAlready) {
    game.data.isShowHelp = true;
    for (const char* place : {"level2", "unitItemsShop1", "kazanova1"}) levels.addLevel(place);
    // A time that lies ahead means that the ladder was climbed and is resting, so the map has no
    // reason to stop there.
    levels.getLevelData("kazanova1")->time = TEST_TIME + HOUR;
    open();
    game.run(4 * FRAMES_PER_SECOND);
    game.observer.dispatchEvent(CLOSE_UNIT_ITEMS);
    game.run(6 * FRAMES_PER_SECOND);
    EXPECT_TRUE(isSeen("level2"));
    EXPECT_TRUE(game.stage.find("hand"));
    EXPECT_TRUE(game.data.hasSeen("HELP_START_LEVEL2"));
}

TEST_F(WorldMap, ATapWhereARoofCoversABattleOpensTheBattle) {
    for (const char* place : {"forge1", "level4"}) levels.addLevel(place)->isUnseen = false;
    open();
    // A point next to the battle that also lies under the forge's picture, as the next check makes
    // sure.
    const Vec2 onBoth = levels.getLevelDataFile("level4").position + Vec2{-8, 15};
    EXPECT_TRUE(map->getLevelByName("forge1")->bounds().contains(onBoth));
    // Brings the point to the middle of the screen, so that the tap there hits it exactly.
    map->ground.lookAt(onBoth);
    game.tap(SCREEN_CENTRE);
    game.run(2);
    EXPECT_TRUE(game.stage.find("choice 1"));
}

TEST_F(WorldMap, OpensWhereThePlayerWasAndShowsANewPlayerTheWorldFirst) {
    for (const bool hasWon : {false, true}) {
        if (hasWon) win("level1", 1);
        // open() would add the second level and so leave out the journey that is tested here.
        openAsItIs();
        EXPECT_FALSE(isSeen("level1"));
        game.run(10 * FRAMES_PER_SECOND);
        EXPECT_TRUE(isSeen("level1"));
    }
    levels.addLevel("island1");
    win("island1", 3);
    open();
    const Vec2 place = map->things().localToContent(levels.getLevelDataFile("island1").position);
    // The place of the last battle is in the middle of the screen, give or take one unit.
    EXPECT_LT((place - SCREEN_CENTRE).length(), 1);
    game.run(10 * FRAMES_PER_SECOND);
    EXPECT_EQ(map->things().localToContent(levels.getLevelDataFile("island1").position), place)
        << "new places don't move the view";
}

TEST_F(WorldMap, GivesThePrizesFromTheServerOnce) {
    game.data.textArray = {"A word from the makers."};
    // G10 is worth 10 gems, and the unknown card must be passed over. The second visit expects the
    // same sum, so the prizes were used up on the first.
    game.data.prizeArray = {"G10", "No such card"};
    const int gems = game.data.gems();
    for (int visit = 0; visit < 2; ++visit) {
        open();
        game.run(2 * FRAMES_PER_SECOND);
        EXPECT_EQ(game.data.gems(), gems + 10);
    }
}

/// A missing picture is an error in the log, which fails every test.
TEST_F(WorldMap, HasAPictureForEveryPlaceOpenNewOrLocked) {
    // Adds all places, since the map is first opened with everything on it at once.
    for (const NodeData& place : levels.definitions.all()) levels.addLevel(place.name);
    open();
    for (const NodeData& place : levels.definitions.all()) {
        const NodeScreens::Maker& make = screensOf(place.type).node;
        // Some kinds of places have no node of their own on the map.
        if (!make) continue;
        for (const Standing standing : {Standing::Open, Standing::New, Standing::Preview}) {
            if (place.type == NodeKind::level && standing == Standing::Preview) continue;
            // Builds the place as open, new and locked in turn and draws it for one frame, which
            // is enough for its pictures to be asked for.
            const Ref<MapNode> node = make(*map, place, standing);
            map->things().insert(node);
            game.run(1);
            node->removeSelf();
        }
    }
    game.run(60);
}

TEST_F(WorldMap, SurvivesTheLoadingOfAnotherGame) {
    // The save of a new game, taken before the places are added. Loading it takes their records
    // away while the map still shows them.
    const Json other = game.saves.getDataToSave();
    for (const NodeData& place : levels.definitions.all()) levels.addLevel(place.name);
    open();
    ASSERT_TRUE(game.saves.loadThisData(other));
    // After a day the countdowns of places that no longer have a record run out. The test passes
    // if the frames below run without a failure or an error in the log.
    game.calendar.advance(DAY);
    game.run(90);
}

TEST_F(WorldMap, PortalWaitsAndOpensOnce) {
    levels.addLevel("bridge1_2");
    const int& opened = count(MAP_LEVEL_ADDED);
    open();
    tap("bridge1_2");
    EXPECT_EQ(opened, 0) << "a tap doesn't end the wait";
    game.calendar.advance(levels.getLevelDataFile("bridge1_2").as<node::Lock>().time);
    // The time is over, but the portal has not yet been told, so a tap must go by what the player
    // sees.
    tap("bridge1_2");
    EXPECT_EQ(levels.getLevelData("pudgeIslend1"), nullptr) << "the portal still shows a countdown";
    game.run(60);
    ASSERT_THAT(signs()->alerts(), SizeIs(1));
    // Copied before the tap, because the alert and its notice may be gone afterwards.
    const Callback alert = signs()->alerts().front()->notice.back;
    // The portal is opened by a tap and then again through its alert. The place behind it may be
    // added once only.
    tap("bridge1_2");
    alert();
    EXPECT_THAT(signs()->alerts(), SizeIs(0));
    game.run(200);
    EXPECT_EQ(opened, 1);
    EXPECT_TRUE(map->getLevelByName("pudgeIslend1"));
}

TEST_F(WorldMap, AGateLetsThePlayerInWhileItIsShownAsOpen) {
    levels.addLevel("timeEvent1");
    // Both are lengths of time: the gate closes openTime after it was opened, and opens again
    // closeTime after that.
    const auto& times = levels.getLevelDataFile("timeEvent1").as<node::TimeEvent>();
    open();
    const auto canEnter = [this] {
        tap("timeEvent1");
        return game.stage.find("startE") != nullptr;
    };
    EXPECT_THAT(signs()->alerts(), SizeIs(1));
    game.calendar.advance(times.openTime);
    game.run(60);
    EXPECT_THAT(signs()->alerts(), SizeIs(0));
    EXPECT_FALSE(canEnter());
    game.calendar.advance(times.closeTime);
    // The clock has reached the opening, but no frames have run since, so the gate still shows its
    // countdown and must act as it looks.
    EXPECT_FALSE(canEnter()) << "the countdown hasn't noticed yet";
    game.run(60);
    EXPECT_THAT(signs()->alerts(), SizeIs(1));
    EXPECT_TRUE(canEnter());
    // Entering has answered the alert.
    EXPECT_THAT(signs()->alerts(), SizeIs(0));
}

TEST_F(WorldMap, NothingOpensByItselfBeforeTheCurtainHasGone) {
    // Two things want to open by themselves, a choice and a prize, yet one window is expected
    // after the curtain has gone; the other has to wait for its turn.
    levels.addLevel("timeEvent1")->offer = {"Elf", "Knight"};
    game.data.prizeArray = {"Elf"};
    open();
    map->onCurtain(Screen::Curtain::Closing);
    const std::size_t count = game.stage.children().size();
    game.run(5 * FRAMES_PER_SECOND);
    EXPECT_EQ(game.stage.children().size(), count);
    map->onCurtain(Screen::Curtain::Gone);
    game.run(FRAMES_PER_SECOND);
    EXPECT_EQ(game.stage.children().size(), count + 1);
}

TEST_F(WorldMap, AGateThatHasOpenedAgainShowsNoEarlierWins) {
    levels.addLevel("timeEvent1");
    const NodeData& gate = levels.getLevelDataFile("timeEvent1");
    const auto& times = gate.as<node::TimeEvent>();
    open();
    const std::string first = game.texts.getText("zone_level", {1});
    // Once the window stays open while the gate closes and opens again, and once it is opened only
    // afterwards.
    for (const bool isLookedAt : {false, true}) {
        winEvent(game, gate);
        // The prize is declined, so no choice is left open that could come before the window.
        pickEventPrize(game, gate, std::nullopt);
        if (isLookedAt) tap("timeEvent1");
        EXPECT_FALSE(shows(game.stage, first));
        // Jumps over the open and the closed time in one step, so the gate is never seen closed in
        // between.
        game.calendar.advance(times.openTime + times.closeTime);  // the program slept meanwhile
        if (!isLookedAt) tap("timeEvent1");
        game.run(FRAMES_PER_SECOND + 2);
        EXPECT_TRUE(shows(game.stage, first)) << isLookedAt;
        pressBack(game);
        game.run(FRAMES_PER_SECOND);
    }
}

TEST_F(WorldMap, AFinishedCardIsGivenWhenItsForgeIsInView) {
    NodeRecord& forge = *levels.addLevel("forge1");
    // First the map looks at a place far from the forge, then at the forge itself.
    for (const char* from : {"spider1", "forge1"}) {
        forge.card = Card{"Knight", CardKind::Defender, 2};
        // A time long past, so the card is finished as soon as the map opens.
        forge.time = 1;
        open();
        game.run(2 * FRAMES_PER_SECOND);
        map->ground.lookAt(levels.getLevelDataFile(from).position);
        signs()->alerts().back()->notice.back();
        // In view, the card is taken at once. Otherwise it must stay in the forge until the map
        // has moved there, or the player would miss it.
        EXPECT_EQ(forge.card.has_value(), !isSeen("forge1"));
        game.run(FRAMES_PER_SECOND);
        EXPECT_FALSE(forge.card);
        EXPECT_TRUE(isSeen("forge1"));
        const Ref<Node> card = game.stage.find("finished card");
        ASSERT_TRUE(card) << "the player must have time to see which one it is";
        // No rotation means that the card still lies straight before the player.
        EXPECT_EQ(card->rotation, 0);
    }
}

TEST_F(WorldMap, SecondForgeOpensAsSoonAsThePassIsBoughtAgain) {
    levels.addLevel("forge2");
    open();
    // The forge's record exists, but without the pass it gives no button.
    EXPECT_FALSE(signs()->getButtonByName("FORGE_MENU"));
    game.passes.add(PASS_VIP);
    // The pass is added before the event, because listeners look at the passes when they hear it.
    // No frame runs before the check, so the button must come at once.
    game.observer.dispatchEvent(VIP_PASS_BUY_EVENT);
    EXPECT_TRUE(signs()->getButtonByName("FORGE_MENU"));
}

TEST_F(WorldMap, APassOpensItsForgeWhereOnlyAPreviewStood) {
    open();
    giveContentById(game, "com.tavrune.battlepass_pro");
    game.run(60);
    tap("forge2");
    EXPECT_TRUE(game.stage.find("left slot"));
    // Counts what stands at the forge's position. A result of 2 would mean that the preview was
    // left under the open forge.
    EXPECT_EQ(std::ranges::count(map->things().children(),
                                 levels.getLevelDataFile("forge2").position, &Node::position),
              1);
}

TEST_F(WorldMap, AForgesAlertEndsWhenItsCardIsTakenInside) {
    NodeRecord& forge = *levels.addLevel("forge1");
    // The forge is given two cards of this kind, so the player has to own both.
    for (int copy = 0; copy < 2; ++copy) game.cards.addNewCard({"Ninja"});
    startForging(game, forge, {"Ninja"}, {"Ninja"});
    game.data.isShowHelp = false;
    open();
    tap("forge1");
    // The card is finished while the player is inside. The alert comes all the same and must end
    // when he takes the card there.
    game.calendar.advance(DAY);
    game.run(60);
    EXPECT_THAT(signs()->alerts(), SizeIs(1));
    game.tapOn("take");
    pressBack(game);
    game.run(30);
    EXPECT_THAT(signs()->alerts(), SizeIs(0));
}

TEST_F(WorldMap, NewWorkshopIsVisitedFirst) {
    win("level1", 3);
    win("level2", 3);
    open();
    const auto isInside = [this] {
        return std::ranges::any_of(game.stage.children(), [](const Ref<Node>& node) {
            return dynamic_cast<UnitItemsMenu*>(node.get()) != nullptr;
        });
    };
    // The map may wait as long as it likes for the player, but it doesn't take him inside without
    // a tap.
    game.run(20 * FRAMES_PER_SECOND);
    EXPECT_FALSE(isInside());
    game.tap(SCREEN_CENTRE);
    EXPECT_TRUE(isInside());
}

TEST_F(WorldMap, StarLockCountsTheStarsAsTheyAreShown) {
    levels.addLevel("starBridge1");
    // Spreads all but the last three of the required stars over the first levels, at most 3 on
    // each: 7 would become 3, 3 and 1. The win on the spider's road brings the last three.
    int missing = levels.getLevelDataFile("starBridge1").as<node::Lock>().count - 3;
    for (int level = 1; missing > 0; ++level, missing -= 3)
        levels.addLevel("level" + std::to_string(level))->progress = std::min(missing, 3);
    levels.addLevel("spider1");
    win("spider1", 3);
    open();
    // Counts the alerts that belong to the star lock.
    const auto calls = [this] {
        return std::ranges::count_if(signs()->alerts(), [](const auto& alert) {
            return alert->find("alert STAR_BRIRGE_MENU") != nullptr;
        });
    };
    EXPECT_EQ(calls(), 0) << "the last three stars aren't shown yet";
    // By now the three stars have flown in, so the number on the lock and its call agree with what
    // the player sees.
    game.run(120);
    EXPECT_EQ(calls(), 1);
    tap("starBridge1");
    EXPECT_TRUE(levels.getLevelData("island1"));
    EXPECT_TRUE(levels.getLevelData("starBridge1")->isOpen);
}

TEST_F(WorldMap, AlertsQueueForFivePlaces) {
    open();
    // Eight alerts for seven names. Five find a place, f and g have to wait, and the second g must
    // be dropped.
    for (const char* name : {"a", "b", "c", "d", "e", "f", "g", "g"})
        game.observer.dispatchEvent(ADD_MAP_ALLERT, {.name = name, .back = [] {}, .text = name});
    const auto shown = [this] {
        // Joins the last letters of the names, in the order in which the alerts are shown.
        std::string names;
        for (const Ref<AlertButton>& alert : signs()->alerts()) names += alert->notice.name.back();
        return names;
    };
    EXPECT_EQ(shown(), "abcde");
    game.run(FRAMES_PER_SECOND);
    const Ref<Node> fourth = game.stage.find("alert d");
    const float before = fourth->localToContent({}).y;
    // Removing the third alert leaves a gap. The ones below it close it only after a delay, then
    // move up by 100, and f takes the last place.
    game.observer.dispatchEvent(REMOVE_MAP_ALLERT, std::string("c"));
    game.run(25);
    EXPECT_EQ(fourth->localToContent({}).y, before) << "a thumb may be on its way there";
    game.run(FRAMES_PER_SECOND);
    EXPECT_EQ(fourth->localToContent({}).y, before - 100);
    EXPECT_EQ(shown(), "abdef");
    // When f goes, g takes its place, and when g goes, nothing may follow. If the second g had
    // been kept, it would appear here.
    game.observer.dispatchEvent(REMOVE_MAP_ALLERT, std::string("f"));
    game.observer.dispatchEvent(REMOVE_MAP_ALLERT, std::string("g"));
    EXPECT_EQ(shown(), "abde") << "the same alert twice is one";
}

TEST_F(WorldMap, LeadsAPlayerWhoRestsInTheFogBackToTheNearestPlace) {
    levels.addLevel("spider1")->isUnseen = false;
    open();
    game.run(5 * FRAMES_PER_SECOND);
    // The size of the map used as a point is its far corner, where no place is open.
    map->ground.lookAt(PaintedMap::SIZE);
    ASSERT_FALSE(isSeen("spider1"));

    // The finger stays down for 8 seconds after a small move. The map may not move away under it,
    // however long the rest lasts.
    game.stage.touch(Touch::Phase::Began, 1, SCREEN_CENTRE);
    game.stage.touch(Touch::Phase::Moved, 1, SCREEN_CENTRE + Vec2{60, 60});
    game.run(8 * FRAMES_PER_SECOND);
    EXPECT_FALSE(isSeen("spider1")) << "a finger holds the map";

    game.stage.touch(Touch::Phase::Ended, 1, SCREEN_CENTRE + Vec2{60, 60});
    game.run(8 * FRAMES_PER_SECOND);
    EXPECT_TRUE(isSeen("spider1"));
}

/// Its words could cover a place that is just opening.
TEST_F(WorldMap, AnAlertSpeaksOnlyWhenTheMapHasShownItsNews) {
    game.data.isShowHelp = false;
    win("level1", 2);
    const int& ends = count(MAP_ANIMATIONS_ENDED);
    open();
    // Sent while the stars and the new place are still to be shown. The sign itself comes at once;
    // only its words have to wait.
    game.observer.dispatchEvent(ADD_MAP_ALLERT, {.name = "a", .back = [] {}, .text = "Hello!"});
    EXPECT_TRUE(game.stage.find("alert a"));
    waitFor(game, "the words", [this] { return !!game.stage.find("alert's words"); });
    // Checked in the very frame in which the words are first found, so the animations had ended by
    // then.
    EXPECT_EQ(ends, 1);
}

TEST_F(WorldMap, AlertOpensWhatItIsAbout) {
    open();
    int taps = 0;
    game.observer.dispatchEvent(ADD_MAP_ALLERT, {.name = "MINE_MENU", .back = [&taps] { ++taps; }});
    game.run(60);
    game.tapOn("alert MINE_MENU");
    EXPECT_EQ(taps, 1);
}

/// When the first alert is removed, the other one moves under the finger.
TEST_F(WorldMap, RepeatedTapsOnAnAlertOpenNoOtherBeforeItWasVisible) {
    open();
    // Its action removes the alert itself, as many real ones do, so the next alert moves to the
    // place that is being tapped.
    game.observer.dispatchEvent(ADD_MAP_ALLERT, {.name = "CHEST_MENU", .back = [this] {
                                                     game.observer.dispatchEvent(REMOVE_MAP_ALLERT,
                                                                                 "CHEST_MENU");
                                                 }});
    bool isOpened = false;
    game.observer.dispatchEvent(ADD_MAP_ALLERT,
                                {.name = "MINE_MENU", .back = [&isOpened] { isOpened = true; }});
    game.run(60);
    const Ref<Node> other = game.stage.find("alert MINE_MENU");
    // Remembered before the taps, because the alert standing there disappears with the first one
    // that counts.
    const Vec2 place = game.stage.find("alert CHEST_MENU")->localToContent({});
    int framesUnderFinger = 0;
    for (int frames = 0; !isOpened && frames < 200; ++frames) {
        game.tap(place);
        game.run(1);
        const bool isUnderFinger = dist2(other->localToContent({}), place) < 9;
        // Successive frames in which the other alert was under the finger; it starts again at 0
        // while the alert is still moving.
        framesUnderFinger = isUnderFinger ? framesUnderFinger + 1 : 0;
    }
    EXPECT_TRUE(isOpened);
    // The alert must have been in place long enough to be noticed before a tap on it counts.
    EXPECT_GE(framesUnderFinger, Taps::NOTICE);
}

TEST_F(WorldMap, ButtonsKeepTheirOrderAndAreMarkedByTheirAlerts) {
    open();
    for (const char* name : {"CARDS_MENU", "SHOP_MENU", "FORGE_MENU", "HERO_ITEMS_MENU"})
        game.observer.dispatchEvent(ADD_MAP_BUTTON, {.name = name, .back = [] {}});
    game.observer.dispatchEvent(ADD_MAP_ALLERT, {.name = "FORGE_MENU", .back = [] {}});
    // This alert has no action. It marks its button but gets no sign of its own at the side.
    game.observer.dispatchEvent(ADD_MAP_ALLERT, {.name = "SHOP_MENU"});
    std::string marks;
    for (const Ref<MapMenuButton>& button : signs()->buttons())
        marks += button->name + (button->hasAlert() ? "! " : " ");
    EXPECT_EQ(marks, "CARDS_MENU SHOP_MENU! FORGE_MENU! HERO_ITEMS_MENU ");
    const auto placeOf = [this](const char* name) {
        return signs()->getButtonByName(name)->localToContent({}).x;
    };
    EXPECT_EQ(placeOf("HERO_ITEMS_MENU") - placeOf("CARDS_MENU"), 240);
    EXPECT_THAT(signs()->alerts(), SizeIs(1)) << "there is nothing to open for the other";
    game.observer.dispatchEvent(REMOVE_MAP_ALLERT, std::string("FORGE_MENU"));
    EXPECT_FALSE(signs()->getButtonByName("FORGE_MENU")->hasAlert());
    EXPECT_THAT(signs()->alerts(), SizeIs(0));
}

/// The player remembers where the buttons are, so they must stay there whatever he buys, and also
/// after a restart.
TEST_F(WorldMap, ARoomThatOpensPutsItsButtonAtTheEndAndMovesNoOther) {
    CardsMenu::offerOnMap(game);
    HeroRoom::offerOnMap(game);
    game.data.isShowHelp = false;
    // Each round below starts from this same new game.
    const Json newGame = game.saves.getDataToSave();
    // The pass opens a forge before the road does, and may end before the road reaches that forge.
    for (const int passBoughtBefore : {1, 3, 4, 9}) {
        SCOPED_TRACE("pass bought before battle " + std::to_string(passBoughtBefore));
        ASSERT_TRUE(game.saves.loadThisData(newGame));
        std::map<std::string, float> places;
        // Compares the buttons with those of all earlier visits of the round. A known button must
        // be exactly where it was, and a new one must lie to the right of the others.
        const auto look = [&] {
            for (const Ref<MapMenuButton>& button : signs()->buttons()) {
                // The shop is left out; its button is not held to a fixed place.
                if (button->name == MapMenuButton::SHOP) continue;
                const float place = button->localToContent({}).x;
                // try_emplace keeps the first place that was stored, so later visits are compared
                // with the first one and not with the one before.
                const auto [known, isNew] = places.try_emplace(button->name, place);
                EXPECT_EQ(place, known->second) << button->name;
                if (!isNew) continue;
                for (const auto& [name, other] : places)
                    EXPECT_LE(other, place) << name << " was there before " << button->name;
            }
        };
        for (int battle = 1; battle <= 5; ++battle) {
            // There are five battles, so 9 stands for a player who never buys the pass.
            if (battle == passBoughtBefore) giveContentById(game, "com.tavrune.battlepass_pro");
            // Lets the length of one pass go by. A pass bought before battle 1 or 3 is over after
            // this line, and one bought before battle 4 still lasts.
            if (battle == 3) game.calendar.advance(game.passes.data(PASS_VIP).days * DAY);
            win("level" + std::to_string(battle), 1);
            for (int visit = 0; visit < 2; ++visit) {
                openAsItIs();
                look();
                game.run(15 * FRAMES_PER_SECOND);
                look();
                close();
                // Loading what was just saved takes the place of a restart.
                ASSERT_TRUE(game.saves.loadThisData(game.saves.getDataToSave()));
            }
        }
        EXPECT_THAT(places, SizeIs(6));
    }
}

TEST_F(WorldMap, TouchingALockedBattleExplainsWhatOpensIt) {
    const auto menu = game.stage.add<StartLevelMenu>(game, levels.getLevelDataFile("level2"));
    game.run(20);
    // The number of nodes in the window, to notice later whether a view of the prize was added.
    const std::size_t windows = menu->children().size();
    const Vec2 prize = menu->find("choice 1")->contentBounds().centre();  // this prize is hidden
    // The finger is down for 3 frames only, yet the explanation must stay long enough to be read.
    // It is still there 60 frames after the finger was lifted and gone 30 frames later.
    game.stage.touch(Touch::Phase::Began, 0, prize);
    game.run(3);
    game.stage.touch(Touch::Phase::Ended, 0, prize);
    game.run(60);
    EXPECT_TRUE(game.stage.find("help")) << "even a short tap shows the explanation";
    game.run(30);
    EXPECT_FALSE(game.stage.find("help"));
    EXPECT_THAT(menu->children(), SizeIs(windows)) << "a hidden prize can't be looked at";
}

TEST_F(WorldMap, HidesOneGemInTheShark) {
    open();
    const int gems = game.data.gems();
    // Returns false if there is no shark. Otherwise it drags across the shark, which must both
    // give the gem and move the map, so that the shark doesn't block the way.
    const auto takeGem = [this] {
        const Ref<Node> shark = game.stage.find("Shark");
        if (!shark) return false;
        map->ground.lookAt(shark->position());
        const Vec2 finger = shark->contentBounds().centre();
        const float x = map->ground.view->x;
        game.drag(finger, finger - Vec2{100, 0});
        EXPECT_LT(map->ground.view->x, x) << "a touch on the shark can still move the map";
        game.run(60);
        return true;
    };
    EXPECT_TRUE(takeGem());
    EXPECT_EQ(game.data.gems(), gems + 1);
    open();
    EXPECT_FALSE(takeGem()) << "the shark comes back hours later";
}

TEST_F(WorldMap, FogOpensAroundAPoint) {
    // The list of clearings is empty, so the fog covers the whole map, and no cloud borders on a
    // gap.
    const auto fog = game.stage.add<Clouds>(game, PaintedMap::SIZE, std::span<Clouds::Clearing>());
    EXPECT_EQ(fog->count(), 34 * 15);
    EXPECT_EQ(fog->rimCount(), 0);
    // This is the middle of a cloud, which is removed together with its eight neighbours.
    fog->removeCloudPos({{1575, 1125}, 220}, true);
    EXPECT_EQ(fog->count(), 34 * 15 - 9);
    // Around the gap of 3 by 3 clouds lie 16 others. Without the four at the corners, 12 remain.
    EXPECT_EQ(fog->rimCount(), 12);
}

TEST_F(WorldMap, EnergyComesBackWhileTheGameIsClosed) {
    // From full energy this leaves 10.
    game.observer.dispatchEvent(ADD_ENERGY, -40);
    const Seconds period = game.costs.TIME_TO_ADD_ENERGY;
    // Three and a half periods bring back 3 units, hence 13 below. The next one is then due a
    // whole period later.
    game.calendar.advance(3 * period + period / 2);
    EXPECT_EQ(game.energy.checkEnergy(), game.data.getTime() + period);
    EXPECT_EQ(game.data.energy(), 13);
    // With the clock set back a day, the wait must still be one period and not a day longer.
    game.calendar.advance(-DAY);
    EXPECT_EQ(game.energy.checkEnergy(), game.data.getTime() + period)
        << "a clock that was set back";
    // A day is enough to fill the energy up. The result 0 then says that no further unit is
    // awaited.
    game.calendar.advance(DAY);
    EXPECT_EQ(game.energy.checkEnergy(), 0);
    EXPECT_EQ(game.data.energy(), GameData::MAX_ENERGY);
}

TEST_F(WorldMap, PayingWithEnergyLosesNoneThatHasComeBackMeanwhile) {
    const int price = game.costs.RESTART_LEVEL_ENERGY;
    open();
    // Enough time passes to bring back the whole price, while the map stays open.
    game.calendar.advance(price * game.costs.TIME_TO_ADD_ENERGY);
    game.tapOn("energy");
    game.stage.add<YesNoMenu>(game, Question{.energyCost = price});
    // The Grant does nothing, because only the payment matters here.
    pay(game, game.scope, Price{.energy = price}, Grant([](Game&) {}));
    EXPECT_EQ(game.data.energy(), GameData::MAX_ENERGY - price);
    open();
    // The clock hasn't moved since the payment, so the units that fill the energy up must come
    // from the time before it.
    EXPECT_EQ(game.data.energy(), GameData::MAX_ENERGY);
}

Platform testersPlatform() {
    Platform platform = testPlatform();
    platform.flags.isTest = true;
    return platform;
}
struct TestersMap : WorldMap {
    TestersMap() : WorldMap(testersPlatform()) {}
};

TEST_F(TestersMap, EndsEveryWaitAtATap) {
    NodeRecord& chest = *levels.addLevel("adsChest1");
    NodeRecord& ladder = *levels.addLevel("kazanova1");
    NodeRecord& island = *levels.addLevel("pudgeIslend1");
    chest.time = ladder.time = game.data.getTime() + HOUR;
    // As many wins as the island has prizes, so it is finished and waits to begin again.
    island.progress = static_cast<int>(levels.getLevelDataFile(island.name).win.size());
    island.time = 0;  // the island's last story was told
    open();
    for (const std::string& place : {chest.name, ladder.name, island.name}) {
        tap(place);
        game.run(FRAMES_PER_SECOND);
        // With the testers' flag a tap on a waiting place brings up a question. Saying yes ends
        // the wait.
        const Ref<Node> yes = game.stage.find("yes");
        ASSERT_TRUE(yes) << place;
        game.tap(yes->localToContent({}));
        game.run(FRAMES_PER_SECOND);
    }
    // Neither the chest nor the ladder may have an end of its wait that still lies ahead.
    EXPECT_LE(std::max(chest.time, ladder.time), game.data.getTime());
    EXPECT_EQ(island.progress, 0);
}

}  // namespace
}  // namespace ravel
