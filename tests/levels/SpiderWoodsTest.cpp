// Checks Granny Gulp's dinner, and Sir Dunstan's diary with its stories.
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "battle/FieldTouches.h"
#include "battle/hud/EnemysShowIcon.h"
#include "levels/DealtTexts.h"
#include "levels/Pupil.h"
#include "levels/ScriptedBattle.h"
#include "levels/StoryManager.h"
#include "services/Localization.h"
#include "services/events/BattleEvents.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr int FIZZY_SHEEP = 5;

/// The level's story counts as told, so the battle begins at once.
struct Dinner : ScriptedBattle {
    // The lambda captures nothing, because `prepare` is a plain function pointer. It replaces the
    // default, so it has to register the skills and levels itself.
    explicit Dinner(int waves)
        : ScriptedBattle("SpiderBoss", waves, [](Game& game) {
              registerAll(game);
              game.data.markSeen("test_STORY");
          }) {}

    /// Runs the game until `condition` is true, and taps through all dialogues.
    bool tapThroughTalkUntil(const std::function<bool()>& condition, int limit = 10'000) {
        // The condition is checked once every 20 frames, so a state that lasts for less can be
        // missed. Some tests also use it to act on the battle at each of these checks.
        for (int frame = 0; frame < limit && !condition(); frame += 20) {
            if (game.stage.find("tap to go on")) game.tap(SCREEN_CENTRE);
            game.run(20);
        }
        return condition();
    }
    int count(int type) const {
        return static_cast<int>(std::ranges::count_if(
            battle.manArray(),
            [type](const GameUnit* man) { return !man->isDead && man->data.type == type; }));
    }

    /// Tells the script that a wave has begun, so that Granny comes. No enemies do.
    void announce(int wave) {
        // Unlike the function it hides, this one passes the battle's real number of waves, so the
        // script can recognise the last one: `Dinner(1)` with wave 1 announces wave 1 of 1.
        game.observer.dispatchEvent(START_WAVE, {wave, battle.waves().waveCount(), "test"});
    }
};

// The battle is decided as won at once, but its result has to wait for the dinner. As long as each
// check takes away every sheep, 3000 frames bring no result. Once the sheep are left alone, it
// comes.
TEST(GrannysDinner, EndsOnlyWhenASheepComes) {
    Dinner dinner(1);
    dinner.announce(1);
    dinner.battle.decide(true);
    const auto hideSheep = [&] {
        for (GameUnit* man : std::vector(dinner.battle.manArray())) {
            if (man->data.type == FIZZY_SHEEP) man->deleteIt();
        }
        return dinner.battle.result().has_value();
    };
    EXPECT_FALSE(dinner.tapThroughTalkUntil(hideSheep, 3000));
    ASSERT_TRUE(dinner.tapThroughTalkUntil([&] { return dinner.battle.result().has_value(); }));
    EXPECT_TRUE(dinner.battle.result()->isWon);
}

/// Then the player has nothing left to do, and must not wait for long.
TEST(GrannysDinner, EndsSoonOnceAllEnemiesAreGone) {
    Dinner dinner(1);
    // Puts 14 soldiers in a row, from x = 100 to x = 880.
    for (float x = 100; x < 900; x += 60) dinner.dummy({x, 500}, TEAM_PLAYER, KNIGHT);
    dinner.announce(1);
    // The condition is never true, so this just plays 200 frames and taps through the talk.
    dinner.tapThroughTalkUntil([] { return false; }, 200);
    dinner.battle.decide(true);
    EXPECT_TRUE(
        dinner.tapThroughTalkUntil([&] { return dinner.battle.result().has_value(); }, 1300));
}

// The win is already decided here, but enemies who get through during the dinner must still turn
// it into a defeat.
TEST(GrannysDinner, CanStillBeLost) {
    Dinner dinner(1);
    dinner.announce(1);
    dinner.battle.decide(true);
    dinner.tapThroughTalkUntil([] { return false; }, 200);
    // The orcs start far along the road, so all five can pass within the 400 frames.
    for (int life = 0; life < 5; ++life) dinner.walker(ORC, 99);
    ASSERT_TRUE(
        dinner.tapThroughTalkUntil([&] { return dinner.battle.result().has_value(); }, 400));
    EXPECT_FALSE(dinner.battle.result()->isWon);
}

// Friend and foe stand in pairs, 8 apart, so that both are near whatever happens at that place.
// Neither the event for a dead monster nor any money may follow when they vanish.
TEST(GrannysDinner, RemovesFriendAndFoeWithoutPayingForThem) {
    Dinner dinner(8);
    for (const Vec2 place : {Vec2{479, 550}, {579, 620}, {659, 530}}) {
        dinner.dummy(place, TEAM_PLAYER);
        dinner.dummy(place + Vec2{8, 0}, TEAM_ENEMY);
    }
    int deaths = 0;
    dinner.game.observer.addEventListener(dinner.game.scope, MONSTER_DIE,
                                          [&](GameUnit&) { ++deaths; });
    dinner.announce(3);
    // `count` looks at the type and not at the team, so any living orc on either side keeps this
    // waiting.
    ASSERT_TRUE(dinner.tapThroughTalkUntil([&] { return dinner.count(ORC) == 0; }));
    EXPECT_EQ(deaths, 0);
    EXPECT_EQ(dinner.battle.money(), START_MONEY);
}

// Collects each different line once, in the order in which it first appears. The total of 9 is
// reached only if all 8 soldiers say something of their own, and the first line has to be one of
// Granny's greetings.
TEST(GrannysDinner, LetsEverybodySaySomethingElseOnceSheHasSpoken) {
    constexpr std::size_t SOLDIERS = 8;
    Dinner dinner(8);
    for (std::size_t i = 0; i < SOLDIERS; ++i)
        dinner.dummy({100 + 100 * static_cast<float>(i), 600}, TEAM_PLAYER, KNIGHT);
    dinner.announce(1);
    std::vector<std::string> lines;
    dinner.runUntil([&] {
        for (const std::string& words : wordsIn(*dinner.battle.mcEffectsContainer)) {
            if (std::ranges::count(lines, words) == 0) lines.push_back(words);
        }
        return lines.size() == 1 + SOLDIERS;
    });
    ASSERT_EQ(lines.size(), 1 + SOLDIERS);
    std::vector<std::string> greetings;
    for (const std::string& key : levels::numbered("SpiderBooSpeach_start_", 4))
        greetings.push_back(dinner.game.texts.getText(key));
    EXPECT_THAT(greetings, testing::Contains(lines.front()));
}

/// Granny stays for five actions, however many waves begin meanwhile.
TEST(GrannysDinner, EndsForNowUnlessItIsTheLastWave) {
    Dinner dinner(8);
    // Anything in the effects container counts as her presence, as nothing else is expected to
    // show there in this battle.
    const auto isHere = [&] { return !dinner.battle.mcEffectsContainer->children().empty(); };
    dinner.announce(1);
    ASSERT_TRUE(dinner.tapThroughTalkUntil(isHere));
    ASSERT_TRUE(dinner.tapThroughTalkUntil([&] {
        // Announces a wave at each check while she is here. None of these may be kept for later,
        // which the 500 quiet frames below show.
        if (isHere()) dinner.announce(5);
        return !isHere();
    }));
    EXPECT_FALSE(dinner.tapThroughTalkUntil(isHere, 500)) << "no wave has begun since";
    dinner.announce(8);
    ASSERT_TRUE(dinner.tapThroughTalkUntil(isHere));
    // Nobody calls `decide` in this test, so the result has to come from the dinner of the last
    // wave, 8 of 8.
    EXPECT_TRUE(dinner.tapThroughTalkUntil([&] { return dinner.battle.result().has_value(); }));
}

// ---- the stories

TEST(SpiderWoods, TellAStoryInEachBattleUntilOneIsWon) {
    // The three battles share one game. After the lost one the story is told again, and after the
    // won one it is not. Each battle runs until it has a result before the next begins, and the
    // page is found only once although it was shown twice.
    NewGame game;
    BattleHost host;
    const auto play = [&](bool isWin) {
        GameEngine battle(game, game.stage, setupOfLevel(game, "spider4"), host);
        game.run(60);
        const bool isTold = game.stage.find("tap to go on") != nullptr;
        battle.decide(isWin);
        Pupil{game, battle}.playUntil([&] { return battle.result().has_value(); });
        return isTold;
    };
    EXPECT_TRUE(play(false));
    EXPECT_TRUE(play(true));
    EXPECT_FALSE(play(true));
    EXPECT_THAT(game.shared<StoryManager>().found("spiders"), testing::ElementsAre(4));
}

/// This must also hold after the player has zoomed in, and when he changes the window's shape.
TEST(Diary, LiesClearOfTheIconsThatCallTheNextWave) {
    const ScreenGeometry wide = ScreenGeometry::of(1366, 768);
    const ScreenGeometry narrow = ScreenGeometry::of(1024, 768);
    BattleHost host;
    // Tries six levels with two window shapes each. Every one of the 12 rounds gets a new game, so
    // no page found earlier has an influence.
    for (int place = 1; place <= 6; ++place) {
        const std::string level = "spider" + std::to_string(place);
        for (const ScreenGeometry& first : {wide, narrow}) {
            NewGame game;
            game.resize(first);
            GameEngine battle(game, game.stage, setupOfLevel(game, level), host);
            showNote(battle, "spiders", place);
            game.run(60);
            // The page must lie wholly within the visible part of the screen and must not share
            // any area with an icon that is shown.
            const auto expectApart = [&] {
                const Rect page = battle.mcMenuContainer->find("found page")->contentBounds();
                EXPECT_TRUE(game.screen.visible().contains(page)) << level;
                for (const Ref<Node>& icon : battle.waves().icons().getShowedButtons())
                    EXPECT_TRUE(page.intersected(icon->contentBounds()).isEmpty()) << level;
            };
            expectApart();
            PinchZoom& zoom = battle.touches().zoom;
            zoom.lookAt({0, GH / 2}, 2);
            // This icon is added while the view is moved to the side, so its place must still be
            // clear of the page once the view has returned. The level needs at least two entries
            // in `enemys`, since `at` throws otherwise.
            battle.waves().icons().showIcon(battle.setup.balance.enemys.at(1));
            zoom.lookAt(SCREEN_CENTRE, 0);
            expectApart();
            // A page that was laid out for the wide window must move with the icons. For the
            // narrow one the size stays the same.
            game.resize(narrow);
            expectApart();
        }
    }
}

TEST(Diary, IsSavedAndReadInTheOrderInWhichItsPagesWereFound) {
    NewGame game;
    BattleHost host;
    GameEngine battle(game, game.stage, straightRoad(), host);
    auto& diary = game.shared<StoryManager>();
    // Page 5 is found twice but kept once, at its first place: 5, 6, 2.
    for (const int page : {5, 6, 2, 5}) showNote(battle, "spiders", page);
    EXPECT_EQ(battle.mcMenuContainer->children().back()->name, "found page");
    constexpr int OF_ANOTHER_VERSION = 99;
    nlohmann::json saved = game.saves.getDataToSave();
    // This is a reference into `saved`, so the insertion changes the data that is loaded below, to
    // 5, 6, 99, 2. It remains valid when another member is added to `saved`.
    nlohmann::json& pages = saved["save"]["story"]["spiders"];
    pages.insert(pages.begin() + 2, OF_ANOTHER_VERSION);
    // Empties the diary first, so that the pages found later can only come from loading.
    game.saves.resetData();
    EXPECT_TRUE(diary.found("spiders").empty());
    saved["unreadNotes"]["spiders"] = 5;  // as an older version saved it
    game.saves.loadThisData(saved);
    EXPECT_FALSE(game.saves.getDataToSave().contains("unreadNotes"));
    EXPECT_THAT(diary.found("spiders"), testing::ElementsAre(5, 6, 2));
    // The unknown page 99 is hidden from the reader but stays in the saved data at its old place.
    EXPECT_EQ(game.saves.getDataToSave()["save"]["story"]["spiders"], pages);
    game.run(60);
    game.tapOn("timeContriller/Note");
    game.run(30);
    EXPECT_TRUE(battle.isPause());
    // Gives the number of the page on the stage, or 0 if none is open, which no check below
    // accepts.
    const auto shownPage = [&] {
        for (const char* page : {"1", "2", "3", "4", "5", "6", "7"}) {
            if (game.stage.find(std::string("page ") + page)) return std::stoi(page);
        }
        return 0;
    };
    EXPECT_EQ(shownPage(), 5);
    // The pages form a ring in the order 5, 6, 2. From 5, the four drags lead back to 2, on to 5,
    // on to 6 and on to 2. Only a drag to the right that is long enough turns back, and the limit
    // lies between 150 and 160.
    const auto dragPage = [&](float distance) {
        game.drag(SCREEN_CENTRE, SCREEN_CENTRE + Vec2{distance, 0});
        game.run(30);
        return shownPage();
    };
    EXPECT_EQ(dragPage(160), 2);  // back from the first page that was found to the last
    EXPECT_EQ(dragPage(150), 5);  // too short to turn back: like a tap, it turns to the next page
    EXPECT_EQ(dragPage(-160), 6);
    EXPECT_EQ(dragPage(0), 2);
}

}  // namespace
}  // namespace ravel
