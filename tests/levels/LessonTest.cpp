// Plays the first battles, for players who do what the lessons show and for others who don't.
#include <gmock/gmock.h>

#include "battle/FieldTouches.h"
#include "battle/heroes/Hero.h"
#include "battle/heroes/HeroManager.h"
#include "battle/hud/CutScene.h"
#include "battle/hud/EnemysShowIcon.h"
#include "battle/hud/TimeController.h"
#include "battle/towers/Tower.h"
#include "battle/towers/TowerMenu.h"
#include "levels/Lesson.h"
#include "levels/Pupil.h"
#include "levels/meadows/Meadows.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "model/levels/BattleSetup.h"
#include "services/Localization.h"
#include "services/events/BattleEvents.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

// The order matters: one test plays them one after the other in the same game and expects their
// marks in HelpShowerArray in this order.
constexpr const char* LESSONS[]{"level1", "level2", "level3"};

TEST(Lessons, LeadAPlayerWhoOnlyCopiesTheHandToAResult) {
    NewGame game;
    BattleHost host;
    for (const std::string level : LESSONS) {
        GameEngine battle(game, game.stage, setupOfLevel(game, level), host);
        Pupil pupil{game, battle};
        int heads = 0;
        // Counts only heads that fall while the battle is slowed down, which tells those of the
        // princess's scene from those of ordinary fights. The listener uses variables of this
        // round, so it is bound to the scope of the battle and not to that of the game.
        game.observer.addEventListener(battle.scope, HEAD_OFF, [&](GameUnit&) {
            if (battle.speed() == Speed::Slow) ++heads;
        });
        // Any result will do here, a defeat too. Only the first battle has to be won.
        EXPECT_TRUE(pupil.playUntil([&] { return battle.result().has_value(); }));
        EXPECT_EQ(heads, level == "level1" ? 2 : 0) << "the princess has two swords";
        // Only the first battle teaches enough to win it by copying alone.
        if (level == "level1") EXPECT_TRUE(battle.result()->isWon);
    }
    // ElementsAre allows neither another order nor a further entry, so each lesson must have left
    // its mark exactly once. The steps in game.data.strings are compared more loosely, as other
    // steps are stored there too.
    EXPECT_THAT(game.data.HelpShowerArray,
                testing::ElementsAre("HELP_FIRST_LEVEL", "HELP_RIVER_LEVEL", "HELP_GIVE_RABITS"));
    EXPECT_EQ(game.cards.getMagicCardsArray().size(), 1);
    // The last step of the princess's scene, that of the talk between the waves, and that of the
    // card's lesson.
    EXPECT_THAT(game.data.strings,
                testing::IsSupersetOf({"24_win", "37_start_wave", "54_knight_hiden"}));
}

TEST(Lessons, AreRepeatedInANewBattleButTheirGiftIsNotGivenTwice) {
    NewGame game;
    BattleHost host;
    // Compares with exactly 1, so the same check that ends the first battle also fails at the end
    // if the second battle has given the card again.
    const auto hasCard = [&] { return game.cards.getMagicCardsArray().size() == 1; };
    const auto isTaught = [&] { return game.data.hasSeen("HELP_GIVE_RABITS"); };
    {
        GameEngine battle(game, game.stage, setupOfLevel(game, "level3"), host);
        // The doubled parentheses are needed: the preprocessor doesn't group by braces, so the
        // comma in Pupil{game, battle} would split the macro's argument. The block around it ends
        // the battle after the gift but before the lesson is over.
        ASSERT_TRUE((Pupil{game, battle}.playUntil(hasCard)));
    }
    EXPECT_FALSE(isTaught());
    GameEngine battle(game, game.stage, setupOfLevel(game, "level3"), host);
    EXPECT_TRUE((Pupil{game, battle}.playUntil(isTaught)));
    EXPECT_TRUE(hasCard());
}

TEST(Lessons, ShowAMoveUntilTheKnightHasMovedFarEnoughByAnOrder) {
    TestBattle test;
    const Vec2 post{300, 400};
    GameUnit& knight = test.dummy(post, TEAM_PLAYER);
    levels::Lesson lesson(test.battle);
    // The last argument is the distance that the knight has to cover: 50 from his post.
    const Handle demo = test.battle.scope.start(lesson.moveDemo(knight, post, {500, 400}, 50));
    const Vec2 farEnough{200, 0}, notFarEnough{49, 0}, noOrder{0, 0}, order{200, 0};
    // Each round meets only one of the two conditions. First the knight is 200 away without an
    // order, as if he had been pushed; then he has an order but has come only 49 far.
    for (const auto& [moved, ordered] : {std::pair(farEnough, noOrder), {notFarEnough, order}}) {
        knight.setPosition(post + moved);
        knight.pointToStay = post + ordered;
        test.game.run(60);
        EXPECT_TRUE(demo.isActive()) << moved.x;
    }
    // The order of the last round is still in force, so the one missing step completes the move.
    // Exactly 50 is already enough.
    knight.setPosition(post + Vec2{50, 0});
    test.game.run(2);
    EXPECT_FALSE(demo.isActive());
    EXPECT_FALSE(test.game.stage.find("hand"));
}

/// Returns what the helper says now; null if the player can't read it yet.
Ref<Node> readableWords(const Game& game) {
    const Ref<Node> helper = game.stage.find("helper");
    if (!helper) return nullptr;
    const auto& layer = helper->parent()->children();
    // The words are not inside the helper but beside it in the same layer, so they are looked for
    // among the children of its parent.
    const auto words = std::ranges::find(layer, "help", &Node::name);
    // Words that are still fading in count as unreadable up to an alpha of 0.3. Until then the
    // test lets them move.
    return words != layer.end() && (*words)->alpha > 0.3F ? *words : nullptr;
}

TEST(Lessons, NeitherMoveTheirWordsWhileThePlayerReadsNorPutThemUnderTheHand) {
    for (const std::string level : {"level1", "level2"}) {
        NewGame game;
        BattleHost host;
        GameEngine battle(game, game.stage, setupOfLevel(game, level), host);
        Pupil pupil{game, battle};
        Ref<Node> words;
        Vec2 place;
        constexpr int TAPPING = 21, READING = 45;  // frames
        // The battle's lesson is over as soon as it has left its mark. The limit in the next line
        // ends the test if that never happens.
        for (int frame = 0; game.data.HelpShowerArray.empty(); ++frame) {
            ASSERT_LT(frame, 20'000);
            // One turn lasts 66 frames: in frames 0 to 20 the pupil plays, in frames 21 to 65 he
            // only reads, so that the words are also watched while nobody touches anything.
            if (frame % (TAPPING + READING) < TAPPING) {
                pupil.play(1);
            } else {
                game.frame();
            }
            // Keeps the words of the frame before for comparison. If nothing is readable now,
            // words becomes null and the comparison starts afresh with the next ones.
            const Ref<Node> before = std::exchange(words, readableWords(game));
            if (!words) continue;
            const std::string text = wordsIn(static_cast<Group&>(*words)).front();
            // Only the same node has to keep its x. A new one may appear elsewhere, so it just
            // sets the place for the frames that follow.
            if (words == before) ASSERT_EQ(words->position().x, place.x) << text;
            place = words->position();
            const Ref<Node> hand = game.stage.find("hand");
            // Looks at the hand's origin only, not at its whole picture. Both sides are in the
            // coordinates of the stage's content.
            const bool isHandOnWords =
                hand && words->contentBounds().contains(hand->localToContent({}));
            ASSERT_FALSE(isHandOnWords) << text;
        }
    }
}

/// Where the player sends his man before a lesson has asked for it.
struct EarlyMove {
    const char* level;
    Vec2 goal;  ///< on the field, not on the screen
};

// GoogleTest finds this function by the type of its argument, so it has to stay in the namespace
// of EarlyMove. Without it a failed test would show the parameter as raw bytes.
void PrintTo(const EarlyMove& move, std::ostream* out) {
    *out << move.level << " to " << move.goal.x << ", " << move.goal.y;
}

class HastyPlayer : public testing::TestWithParam<EarlyMove> {
protected:
    /// Returns the hero, or in the second battle the knight whom its lesson is about.
    static GameUnit* findMan(const GameEngine& battle) {
        // Needs warriors at tower 3 already, since front() of an empty list is undefined. For the
        // first battle the result may be null as long as no hero has come, so the test below waits
        // for him.
        if (battle.setup.level != FIRST_LEVEL) return levels::towerAt(battle, 3).warriors().front();
        return levels::firstHero(battle);
    }
};

TEST_P(HastyPlayer, IsNotStuckInALessonOnWhatHeHasDoneAlready) {
    const auto& [level, goal] = GetParam();
    for (const Vec2 window : {Vec2{1024, 768}, Vec2{1600, 720}}) {
        NewGame game;
        game.resize(ScreenGeometry::of(window.x, window.y));
        BattleHost host;
        GameEngine battle(game, game.stage, setupOfLevel(game, level), host);
        Pupil pupil{game, battle};
        ASSERT_TRUE(pupil.playUntil([&] { return findMan(battle) != nullptr; }));
        game.run(30);
        // The goals are places on the field while a drag is made on the screen, and where a place
        // lies on the screen depends on the window and the zoom.
        const auto onScreen = [&](Vec2 place) {
            return battle.subBackModel->localToContent(place);
        };
        const Vec2 post = findMan(battle)->pointToStay;
        game.drag(onScreen(findMan(battle)->hartPoint()), onScreen(goal));
        game.run(2);
        // Makes sure that the early drag really was taken as an order. Otherwise the rest would
        // only test an ordinary lesson.
        EXPECT_NE(findMan(battle)->pointToStay, post);
        const auto isTaught = [&] { return !game.data.HelpShowerArray.empty(); };
        EXPECT_TRUE(pupil.playUntil(isTaught, 5000)) << window.x;
    }
}

INSTANTIATE_TEST_SUITE_P(Lessons, HastyPlayer,
                         testing::Values(EarlyMove{"level1", {650, 480}},
                                         EarlyMove{"level1", {1000, 20}},
                                         EarlyMove{"level1", {605, 300}},
                                         EarlyMove{"level2", {505, 441}},
                                         EarlyMove{"level2", {450, 330}}));

/// Does what the lesson asks for at this moment. If it asks for nothing, turns the wheel.
void doNextStep(NewGame& game, GameEngine& battle) {
    // A line that waits for a tap goes first, even if a hand is shown at the same time.
    if (game.stage.find("tap to go on")) {
        game.tap(SCREEN_CENTRE);
    } else if (const Ref<Node> hand = game.stage.find("hand")) {
        const Vec2 place = hand->localToContent({});
        // Taps twice at the place where the hand was first seen, whatever the first tap has
        // changed.
        game.tap(place);
        game.tap(place);
        // If the hand is still there, tapping was not what it asked for, for example because it
        // shows a drag. Then the pupil copies it for 80 frames.
        if (!hand->isRemoved()) Pupil{game, battle}.play(80);
    } else {
        game.stage.wheel({SCREEN_CENTRE, 1});
    }
}

TEST(Lessons, CostNoLivesThoughThePlayerReadsSlowly) {
    for (const int readingTime : {100, 900, 2000}) {  // frames before each step
        NewGame game;
        BattleHost host;
        GameEngine battle(game, game.stage, setupOfLevel(game), host);
        // Weak orcs, since this test is about the time that the player takes.
        game.observer.addEventListener(game.scope, ENEMY_CREATED, [](GameUnit& man) {
            // Both values are lowered together, so that the orc is weak but unhurt.
            if (man.type == ORC) man.hp = man.maxHp = 50;
        });
        const auto isTaught = [&] { return game.data.hasSeen("HELP_FIRST_LEVEL"); };
        const int lives = battle.lives();
        // At most 100 steps, which with the longest reading time comes to 200,000 frames of
        // waiting. A lesson that got stuck thus fails the next check instead of running forever.
        for (int step = 0; step < 100 && !isTaught(); ++step) {
            doNextStep(game, battle);
            game.run(readingTime);
        }
        EXPECT_TRUE(isTaught());
        EXPECT_EQ(battle.lives(), lives) << readingTime;
    }
}

TEST(Lessons, StopTheCountdownWhileTheyBlockTouches) {
    const Wave wave{{{ORC, 1}}};
    TestBattle test(straightRoad({wave, wave}));
    const Waves& waves = test.battle.waves();
    test.battle.waves().startNextWave();
    // The timer is of interest only between two waves, so the first one has to be over before the
    // lesson blocks the touches.
    waitFor(test.game, "the end of the wave", [&] { return !waves.isWaveGoTime(); });
    levels::Lesson lesson(test.battle);
    // The token stands for the blocked touches. The countdown has to rest as long as it is held
    // and to go on when it is reset.
    Token blocked = lesson.addBackRect();
    const int timeLeft = waves.waveTimer;
    test.game.run(10);
    EXPECT_EQ(waves.waveTimer, timeLeft);
    blocked.reset();
    test.game.run(10);
    // Exactly 10 and not just less: the time spent behind the block must neither be lost nor made
    // up for afterwards.
    EXPECT_EQ(waves.waveTimer, timeLeft - 10);
}

TEST(Lessons, KeepTheWaveIconInViewAndStartTheWaveAfterAWhile) {
    NewGame game;
    BattleHost host;
    GameEngine battle(game, game.stage, setupOfLevel(game), host);
    // The lesson notes the names of its steps in game.data.strings, so a test can wait for a
    // certain step without knowing how many frames it takes.
    const auto isToldToCall = [&] {
        return std::ranges::count(game.data.strings, "13_grade_archer") > 0;
    };
    ASSERT_TRUE((Pupil{game, battle}.playUntil(isToldToCall)));
    game.run(60);
    // Looks closely at one corner of the field. Within 10 frames the hand has to be inside the
    // visible part of the screen again.
    battle.touches().zoom.lookAt({GW, 0}, 1.5F);
    game.run(10);
    const Ref<Node> hand = game.stage.find("hand");
    ASSERT_TRUE(hand);
    EXPECT_TRUE(game.screen.visible().contains(hand->localToContent({})));
    // From here on nothing is tapped, so the wave that is running afterwards was started without
    // the player.
    game.run(Waves::REST / 2);
    EXPECT_TRUE(battle.waves().isWaveGoTime());
}

TEST(Lessons, LeaveAPauseAfterASecondWaveThatLastsLongerThanTheTalk) {
    NewGame game;
    BattleHost host;
    BattleSetup setup = setupOfLevel(game);
    constexpr int PAUSE = 0;
    // Index 1 is the second wave. The extra entry at the end of its first group makes it last
    // longer, so that the talk is over before the wave is.
    setup.balance.enemys.at(1).front().push_back({PAUSE, 200});
    GameEngine battle(game, game.stage, setup, host);
    const Waves& waves = battle.waves();
    const auto hasTalked = [&] { return std::ranges::count(game.data.strings, "19_say_ends") > 0; };
    ASSERT_TRUE((Pupil{game, battle}.playUntil(hasTalked)));
    ASSERT_TRUE(waves.isWaveGoTime());
    EXPECT_EQ(waves.currentWave(), 2);
    // currentWave() is expected to leave 2 when the second wave ends, not when the third begins.
    // That is why the next line can still find no wave running.
    for (int tick = 0; tick < 20'000 && waves.currentWave() == 2; ++tick) game.frame();
    EXPECT_FALSE(waves.isWaveGoTime());
    EXPECT_FALSE(waves.icons().getShowedButtons().empty());
    EXPECT_GT(waves.waveTimer, 600);
    // Nobody calls the third wave; it has to come by itself within half of the usual rest.
    game.run(Waves::REST / 2);
    EXPECT_EQ(waves.currentWave(), 3);
    EXPECT_TRUE(waves.isWaveGoTime());
    EXPECT_TRUE(game.data.hasSeen("HELP_FIRST_LEVEL"));
}

/// What a player does at the worst moment. Afterwards he does what the lessons show.
struct Disturbance {
    const char* name;
    std::function<void(NewGame&, GameEngine&)> act;
};

// Prints only the name, as a std::function has nothing readable to show in the message of a failed
// test.
void PrintTo(const Disturbance& disturbance, std::ostream* out) { *out << disturbance.name; }

class UnrulyPlayer : public testing::TestWithParam<Disturbance> {};

TEST_P(UnrulyPlayer, StillReachesAResultAndLeavesNoObjectsBehind) {
    NewGame game;
    BattleHost host;
    // Counted before the first battle, so the number also holds after later ones: whatever a
    // battle adds to the stage must go with it.
    const std::size_t objectsBefore = game.stage.children().size();
    // The steps grow, since most happens early: the moments are 10, 115, 272, 508, 862, 1393, 2189
    // and 3383. With three levels each, that makes 24 battles for every disturbance.
    for (int moment = 10; moment < 5000; moment += moment / 2 + 100) {
        for (const std::string level : LESSONS) {
            // All battles share one game, so without this a lesson finished in an earlier round
            // would not be taught again.
            game.data.HelpShowerArray.clear();
            {
                // The block ends the battle before the objects on the stage are counted.
                GameEngine battle(game, game.stage, setupOfLevel(game, level), host);
                Pupil pupil{game, battle};
                pupil.play(moment);
                GetParam().act(game, battle);
                EXPECT_TRUE(pupil.playUntil([&] { return battle.result().has_value(); }))
                    << level << " after " << moment << " frames";
            }
            EXPECT_EQ(game.stage.children().size(), objectsBefore);
        }
    }
}

INSTANTIATE_TEST_SUITE_P(
    Lessons, UnrulyPlayer,
    testing::Values(
        Disturbance{"spends everything", [](NewGame&, GameEngine& battle) { battle.setMoney(0); }},
        Disturbance{"sells all towers",
                    [](NewGame&, GameEngine& battle) {
                        for (const auto& tower : battle.towerArray()) {
                            if (!tower->isStartTower()) tower->sellTower();
                        }
                    }},
        Disturbance{"raises all towers",
                    [](NewGame&, GameEngine& battle) {
                        // Pays for the upgrades of all towers, however little the lesson has left
                        // the player.
                        battle.setMoney(100'000);
                        for (const auto& tower : battle.towerArray()) {
                            // Has to come before the next line, which dereferences the card of the
                            // tower. The highest level is optional, and a tower without one is
                            // left as it is.
                            if (tower->isStartTower()) continue;
                            if (const auto most = tower->getMaxLevel(*tower->card()))
                                tower->grade(*tower->card(), *most);
                        }
                    }},
        Disturbance{"closes the ring",
                    [](NewGame&, GameEngine& battle) {
                        for (const auto& tower : battle.towerArray()) tower->menu().hideTweenMenu();
                    }},
        Disturbance{"loses the hero",
                    [](NewGame&, GameEngine& battle) {
                        // Goes through a copy, so that the loop doesn't depend on what death()
                        // does to the list of the battle.
                        for (GameUnit* man : std::vector(battle.manArray())) {
                            if (man->isHero) man->death();
                        }
                    }},
        Disturbance{"unfolds the phone",
                    [](NewGame& game, GameEngine&) {
                        game.resize(ScreenGeometry::of(1600, 720));
                        // Gives the battle 60 frames in the wide window before it has to find its
                        // way back to the old one.
                        game.run(60);
                        game.resize(ScreenGeometry::of(1024, 768));
                    }},
        Disturbance{
            "looks closer at a corner",
            [](NewGame&, GameEngine& battle) { battle.touches().zoom.lookAt({GW, 0}, MAX_SCALE); }},
        Disturbance{"sends everybody where the hero will stand",
                    [](NewGame& game, GameEngine& battle) {
                        const Affine& field = battle.subBackModel->contentTransform();
                        for (const GameUnit* man : std::vector(battle.manArray())) {
                            if (man->team == TEAM_PLAYER)
                                game.drag(field * man->hartPoint(), field * Vec2{562, 322});
                        }
                    }},
        Disturbance{"hurries",
                    [](NewGame&, GameEngine& battle) {
                        battle.setSpeed(Speed::Double);
                        battle.waves().startNextWave();
                    }},
        Disturbance{"loses", [](NewGame&, GameEngine& battle) { battle.decide(false); }}));

TEST(Lessons, LeaveNoObjectsOrTimersBehindWheneverThePlayerLeaves) {
    NewGame game;
    BattleHost host;
    const std::size_t objectsBefore = game.stage.children().size();
    // Taken before any battle exists, like the number of objects, so both must return to the same
    // values after each of the 66 battles.
    const int timersBefore = game.scope.clockOf(frames(1)).timerCount();
    // Leaves at frames 1, 332, 663 and so on up to 6952. The first of them is a battle that has
    // hardly begun.
    for (int moment = 1; moment < 7000; moment += 331) {
        for (const std::string level : LESSONS) {
            game.data.HelpShowerArray.clear();
            {
                GameEngine battle(game, game.stage, setupOfLevel(game, level), host);
                Pupil{game, battle}.play(moment);
            }
            // One frame without a battle, so that whatever is only tidied up in the next frame is
            // gone before the counts.
            game.frame();
            EXPECT_EQ(game.stage.children().size(), objectsBefore) << level << " after " << moment;
            EXPECT_EQ(game.scope.clockOf(frames(1)).timerCount(), timersBefore) << level << moment;
        }
    }
}

/// A battle with so many lives that it can't be lost.
struct GuestLevel : testing::Test {
    static BattleSetup longBattle(NewGame& game) {
        BattleSetup setup = setupOfLevel(game, "level5");
        setup.balance.monstersTotal = 1000;
        return setup;
    }

    // The order of these four members matters: they are built from top to bottom, and battle uses
    // game and host while pupil uses game and battle. They are destroyed in reverse, so the battle
    // ends before its game.
    NewGame game;
    BattleHost host;
    GameEngine battle{game, game.stage, longBattle(game), host};
    Pupil pupil{game, battle};
};

TEST_F(GuestLevel, LendsAHeroineWithEquipmentThatIsNeverSaved) {
    const auto guest = [&] { return battle.heroes().getHeroByName("Hero6"); };
    ASSERT_TRUE(pupil.playUntil([&] { return guest() != nullptr; }));
    // Her equipment is found only in the set-up of this battle. The player's own cards and heroes
    // must know nothing of her.
    EXPECT_EQ(battle.setup.findHero("Hero6")->items.size(), 4U);
    EXPECT_TRUE(game.cards.getHeroCardsByName("Hero6").empty());
    EXPECT_FALSE(game.heroes.isMyHero("Hero6"));
}

TEST_F(GuestLevel, LetsHerFightOnlyWhereThePlayerSeesHer) {
    game.resize(ScreenGeometry::of(1366, 768));
    const GameUnit* guest = nullptr;
    ASSERT_TRUE(pupil.playUntil([&] {
        // Asks for her anew at each check, since she is missing at first. The pupil stops at the
        // first moment at which she is there and no longer idle, and by then she must be well
        // inside the left edge.
        const Hero* hero = battle.heroes().getHeroByName("Hero6");
        guest = hero ? &hero->man() : nullptr;
        return guest && !guest->isIdle();
    }));
    EXPECT_GT(guest->position().x, game.screen.left() + 50);
}

TEST_F(GuestLevel, LetsSomebodyElseAnswerHerWhenTheCaptainIsDead) {
    const auto hero = [&](const char* name) { return battle.heroes().getHeroByName(name); };
    ASSERT_TRUE(pupil.playUntil([&] { return hero("Hero6") != nullptr; }));
    // The captain dies before the spell, so somebody else has to speak the answer.
    hero("Hero1")->man().death();
    // Reports the spell directly instead of waiting until she casts it in a fight, which could
    // take any length of time.
    game.observer.dispatchEvent(CAST_SPELL, {hero("Hero6")->man(), "HeroG_BeeSpell"});
    game.run(230);
    EXPECT_THAT(wordsIn(*battle.mcEffectsContainer),
                testing::Contains(game.texts.getText("storyLevel5_its_ok_girl")));
}

TEST(CardHint, ShowsInBothItsLevelsHowToStopAnEnemyNearTheExit) {
    for (const char* script : {"level4", "2linesLevel"}) {
        BattleSetup setup = straightRoad();
        setup.rules.Elements = {script};
        setup.magicCards = {{"RabitFall", CardKind::Magic}};
        TestBattle test(setup, levels::registerAll);
        // The second number decides: 60 frames after an orc at 40 there is no hand, 60 frames
        // after one at 80 there is. The first orc is killed in between, so only the second can
        // have caused it.
        GameUnit& orc = test.walker(ORC, 40);
        test.game.run(60);
        EXPECT_FALSE(test.game.stage.find("hand")) << script;
        orc.death();
        test.walker(ORC, 80);
        test.game.run(60);
        EXPECT_TRUE(test.game.stage.find("hand")) << script;
    }
}

TEST(Lessons, NeverAskForACardWhileAScenesBarsCoverIt) {
    NewGame game;
    BattleHost host;
    GameEngine battle(game, game.stage, setupOfLevel(game, "level3"), host);
    Pupil pupil{game, battle};
    ASSERT_TRUE(pupil.playUntil([&] { return game.cards.getMagicCardsArray().size() == 1; }));
    // The card has just been given, so its lesson is due. As long as the bars are up it must not
    // pause the battle, and once they are gone it has to be completed after all.
    battle.cutScene().addRect();
    game.run(1000);
    EXPECT_FALSE(battle.isPause()) << "the player could not reach the card under the bars";
    battle.cutScene().hideRect();
    EXPECT_TRUE(pupil.playUntil([&] { return game.data.hasSeen("HELP_GIVE_RABITS"); }, 2000));
}

TEST(Lessons, DoNotLetThePlayerZoomWhileACardIsExplained) {
    NewGame game;
    BattleHost host;
    GameEngine battle(game, game.stage, setupOfLevel(game, "level3"), host);
    // The pause is the sign that the explanation has begun.
    ASSERT_TRUE((Pupil{game, battle}.playUntil([&] { return battle.isPause(); })));
    game.run(30);
    const float scaleBefore = battle.subBackModel->xScale;
    game.stage.wheel({{GW, 0}, 12});
    // Compared exactly, because the wheel must have no effect at all, not just a small one.
    EXPECT_EQ(battle.subBackModel->xScale, scaleBefore);
}

TEST(Lessons, AboutMovingGoOnThoughTheKnightsTowerWasUpgraded) {
    NewGame game;
    BattleHost host;
    GameEngine battle(game, game.stage, setupOfLevel(game, "level2"), host);
    Pupil pupil{game, battle};
    ASSERT_TRUE(pupil.playUntil([&] { return game.stage.find("hand") != nullptr; }));
    Tower& tower = levels::towerAt(battle, 3);
    // The upgrade comes while the hand is already showing how to move. The lesson must neither end
    // by it nor lose its knight, so the pupil can still finish it.
    tower.grade(*tower.card(), 2);
    game.run(60);
    EXPECT_TRUE(game.stage.find("hand")) << "nobody has moved yet";
    EXPECT_TRUE(pupil.playUntil([&] { return game.data.hasSeen("HELP_RIVER_LEVEL"); }, 2000));
}

TEST(Lessons, AboutMovingCloseARingThatHidesTheKnight) {
    NewGame game;
    BattleHost host;
    GameEngine battle(game, game.stage, setupOfLevel(game, "level2"), host);
    game.run(60);
    const TowerMenu& menu = levels::towerAt(battle, 3).menu();
    // Opened before the hand appears, so it is the lesson that has to close the ring. When the
    // hand is first seen, the menu must already be gone.
    levels::towerAt(battle, 3).menu().showMenu();
    waitFor(game, "the lesson's hand", [&] { return game.stage.find("hand") != nullptr; });
    EXPECT_FALSE(menu.isMenuShowed());
}

/// This player has no wheel to zoom with, either.
TEST(FirstLevel, CanBeLearntByCopyingOnlyTheHand) {
    NewGame game;
    BattleHost host;
    GameEngine battle(game, game.stage, setupOfLevel(game), host);
    // Unlike the pupil, the copier is given only the game and not the battle.
    Copier copier(game);
    const auto isTaught = [&] { return game.data.hasSeen("HELP_FIRST_LEVEL"); };
    // Gives up after 300 seconds of game time.
    for (int second = 0; second < 300 && !isTaught(); ++second) copier.watch(FRAMES_PER_SECOND);
    EXPECT_TRUE(isTaught());
}

TEST(FirstLevel, TeachesToBuildThoughThePlayerZoomsBeforeEachStep) {
    for (const Vec2 corner :
         {Vec2{10, 10}, Vec2{GW - 10, 10}, Vec2{10, GH - 10}, Vec2{GW - 10, GH - 10}}) {
        NewGame game;
        BattleHost host;
        GameEngine battle(game, game.stage, setupOfLevel(game), host);
        Copier copier(game);
        const auto isTaught = [&] {
            return std::ranges::count(game.data.strings, "13_grade_archer") > 0;
        };
        for (int step = 0; step < 50 && !isTaught(); ++step) {
            game.run(40);
            // Zooms out at the centre before zooming in at the corner, so that each step starts
            // from a similar view instead of adding to the zoom of the step before.
            game.stage.wheel({SCREEN_CENTRE, -30});
            game.stage.wheel({corner, 30});
            // Watches for 25 frames only, then the view changes again. The lesson has to move its
            // hand to the right place each time.
            copier.watch(25);
        }
        EXPECT_TRUE(isTaught()) << corner.x << ", " << corner.y;
    }
}

TEST(FirstLevel, AcceptsATapOnTheUpgradeMarkerInsteadOfTheTower) {
    NewGame game;
    BattleHost host;
    GameEngine battle(game, game.stage, setupOfLevel(game), host);
    Pupil pupil{game, battle};
    const auto isAsked = [&] {
        return std::ranges::count(game.data.strings, "11_grade_help_show") > 0;
    };
    ASSERT_TRUE(pupil.playUntil(isAsked));
    // The marker is about an upgrade, so the player gets enough money for one, and 60 frames for
    // the marker to appear.
    battle.setMoney(1000);
    game.run(60);
    const TowerMenu& menu = levels::towerAt(battle, 3).menu();
    game.tap(battle.subBackModel->localToContent(menu.markerBox().centre()));
    EXPECT_TRUE(menu.isOpen());
}

TEST(FirstLevel, PreventsCallingAWaveBeforeItsGreeting) {
    NewGame game;
    BattleHost host;
    GameEngine battle(game, game.stage, setupOfLevel(game), host);
    for (int frame = 0; frame < 60; ++frame) {
        game.frame();
        // Taps the place of the attack button after each of the first 60 frames, so that no single
        // moment of the opening is left out.
        game.tap(battle.timeController().getAttackPosition());
        ASSERT_FALSE(battle.waves().isWaveGoTime()) << frame;
    }
}

TEST(FirstLevel, TeachesOnlyOnce) {
    NewGame game;
    BattleHost host;
    // Has to be set before the battle is made, so that its script finds the lesson already done
    // when it starts.
    game.data.markSeen("HELP_FIRST_LEVEL");
    GameEngine battle(game, game.stage, setupOfLevel(game), host);
    game.run(60);
    EXPECT_FALSE(game.stage.find("help"));
    // Nobody has built anything in this test, so the tower must have been put there by the battle
    // itself.
    EXPECT_FALSE(battle.towerArray()[5]->isStartTower());
    battle.waves().startNextWave();
    EXPECT_TRUE(battle.waves().isWaveGoTime());
}

}  // namespace
}  // namespace ravel
