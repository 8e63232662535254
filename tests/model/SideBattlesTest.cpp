// Tests of the battles beside the road. Players with different habits visit them 60 times.
#include <gmock/gmock.h>

#include "model/Costs.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/map/Arenas.h"
#include "model/map/IslandRuns.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/map/Outposts.h"
#include "model/map/TimeEvents.h"
#include "services/outside/Notifications.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using testing::ElementsAre;
using testing::Pair;

// A game with four places beside the road, kept on a temporary save folder. The folder stays when
// restart() replaces the game, so the new game finds what the old one stored.
struct SideBattles : testing::Test {
    SideBattles() { restart(); }

    /// Restarts the game without changing the time.
    void restart() {
        // The time has to be read before reset() destroys the calendar. The constructor's call
        // finds no game yet and starts at TEST_TIME.
        const Seconds now = game ? game->calendar.now() : TEST_TIME;
        // The old game is destroyed before the next one is built, so two games never use the save
        // folder at once.
        game.reset();
        Platform platform = testPlatform(documents.path);
        platform.calendar = Calendar(now);
        game = std::make_unique<TestGame>(std::move(platform));
        game->saves.init();
        // This runs after init() at each restart, when the places may already have loaded records.
        // Adding them again must keep those records, as the 60 visits compare them across
        // restarts.
        for (const char* name : {"avanpost1", "pudgeIslend1", "survivalLevel1", "timeEvent1"})
            game->levels.addLevel(name);
    }

    const NodeData& place(const char* name) const { return game->levels.getLevelDataFile(name); }
    const NodeData& outpost() const { return place("avanpost1"); }
    const NodeData& island() const { return place("pudgeIslend1"); }
    const NodeData& arena() const { return place("survivalLevel1"); }
    const NodeData& event() const { return place("timeEvent1"); }
    // The place must have been added, since the pointer is dereferenced unchecked. Tests write
    // through this reference to set up a day or a stage. It belongs to the present game, so copy
    // the record if it is needed after restart().
    NodeRecord& record(const NodeData& of) const { return *game->levels.getLevelData(of.name); }

    // Declared before the game and so destroyed after it: the folder still exists while the game
    // shuts down.
    TempFolder documents;
    std::unique_ptr<TestGame> game;
};

// ---- 60 visits

struct Habit {
    // Becomes the end of the test's name, where GoogleTest accepts only letters, digits and
    // underscores.
    const char* name;
    Seconds shortest, longest;  ///< time between two visits, by the device's clock
    int daysHeld;               ///< days that the outpost is held in a row at the end; -1: unknown
};

// Plays one visit to each place per round. The visits share a pattern: check the wait, leave if
// the battle is closed, note the purse, win, and compare the purse with the prizes that the win
// reported. A prize that is reported but not paid, or paid twice, shows up as a difference.
struct SixtyVisits : SideBattles, testing::WithParamInterface<Habit> {
    /// What the player owns. In these tests only prizes change it.
    struct Purse {
        std::size_t cards = 0;
        int gems = 0;
        friend bool operator==(const Purse&, const Purse&) = default;
    };
    Purse purse() const { return {game->cards.getMyCards().size(), game->data.gems()}; }
    // Raises the purse by what these cards should bring. Anything but a ThingCard counts as one
    // card, gems count by their number, and other things are ignored. A hero card with 20 gems
    // thus adds 1 card and 20 gems.
    static void add(const std::vector<CardRecord>& cards, Purse& purse) {
        for (const CardRecord& record : cards) {
            const auto* thing = std::get_if<ThingCard>(&record);
            if (!thing) ++purse.cards;
            if (thing && thing->name == Currency::THING_GEM) purse.gems += thing->count;
        }
    }
    // The purse is passed by value: the prizes are added to this copy, which then is the purse the
    // player should have now.
    void expectPaid(Purse before, const SideWin& win) const {
        add(win.reward.cards, before);
        add(win.chest, before);
        EXPECT_EQ(purse(), before);
    }

    void visitOutpostToday() {
        const auto& settings = outpost().as<node::Outpost>();
        const auto [state, end] = visitOutpost(*game, outpost());
        // The end is a point in time, so the time left is measured against the game's own clock.
        const Seconds left = end - game->data.getTime();
        if (state == OutpostState::Resting) {
            EXPECT_GT(left, 0);
            EXPECT_LE(left, settings.TIME_PAUSE);
            return;
        }
        // Only an attack has a deadline to check. On the first day the end is not looked at.
        if (state == OutpostState::Attacked) {
            EXPECT_GT(left, 0);
            EXPECT_LE(left, settings.TIME_24);
        }
        // Must be read before the win, which moves the record to the next day; the list would then
        // begin with tomorrow's prizes.
        const std::vector<OutpostDay> shown = updateOutpostDays(*game, outpost());
        // Taken before the battle is prepared, so a change made by the preparation would be
        // noticed too.
        const Purse before = purse();
        const int day = record(outpost()).day;
        prepareOutpost(*game, outpost());
        const SideWin win = winOutpost(*game, outpost());
        expectPaid(before, win);
        // If the first prize is secret, the comparison is skipped. Otherwise the reward must begin
        // with the very card that was shown.
        if (!shown.front().prizes.front().isSecret)
            EXPECT_EQ(win.reward.cards.front(), shown.front().prizes.front().card);
        EXPECT_EQ(record(outpost()).day, day + 1);
        EXPECT_EQ(visitOutpost(*game, outpost()).state, OutpostState::Resting);
    }

    void visitIslandToday() {
        const auto& settings = island().as<node::Island>();
        const int stages = record(island()).progress;
        const Seconds wait = islandWait(*game, island());
        EXPECT_GE(wait, 0);
        // The limit grows by one share for ten won stages, with the division rounding down: 9
        // stages allow 9 / 10 + 1 = 1 share, 10 stages allow 2 and 20 allow 3.
        EXPECT_LE(wait, settings.TIME * settings.ten * (stages / 10 + 1));
        if (wait > 0 || isIslandWon(*game, island())) return;
        islandStreak(*game, island());
        const Purse before = purse();
        prepareIsland(*game, island());
        expectPaid(before, winIsland(*game, island()));
        EXPECT_EQ(record(island()).progress, stages + 1);
        // This is expected after the last stage as well, so a wait can run on an island that is
        // already won.
        EXPECT_GT(islandWait(*game, island()), 0);
    }

    void visitEventToday(bool isInterrupted) {
        const auto& settings = event().as<node::TimeEvent>();
        const auto [isOpen, end] = visitEvent(*game, event());
        const Seconds left = end - game->data.getTime();
        EXPECT_GT(left, 0);
        // The end means closing time while the gate is open and opening time while it is closed,
        // hence the two limits.
        EXPECT_LE(left, isOpen ? settings.openTime : settings.closeTime);
        if (!isOpen) return;
        Purse before = purse();
        prepareEvent(*game, event());
        const SideWin win = winEvent(*game, event());
        expectPaid(before, win);
        EXPECT_EQ(win.offer.size(), 3);
        // The player leaves between the win and the choice of a prize. The new game can know the
        // offer only from the saves, and it must be the same offer.
        if (isInterrupted) restart();
        EXPECT_EQ(eventOffer(*game, event()), win.offer);
        // The prizes of the win are settled. The purse is read again so that the next comparison
        // covers the picked card alone.
        before = purse();
        const CardRecord picked = game->cardTypes.getCardByName(win.offer.back());
        // Two thumbs tap the card at once. The second call must pay nothing, because the purse is
        // expected to grow by just one card.
        for (int thumb = 0; thumb < 2; ++thumb) pickEventPrize(*game, event(), picked);
        expectPaid(before, {.reward = {{picked}}});
        EXPECT_TRUE(eventOffer(*game, event()).empty());
    }

    // Ends a run at the given wave, with ten seconds for each wave. The prizes are added up over
    // the 60 visits, so the test can compare their sum with the best wave at the end.
    void visitArenaToday(int wave) {
        const Purse before = purse();
        const ArenaRun run = endArena(*game, arena(), wave, 10 * wave);
        expectPaid(before, {.reward = run.reward});
        add(run.reward.cards, arenaPrizes);
    }
    // Belongs to the fixture and not to the game, so the sum survives restart().
    Purse arenaPrizes{};
};

/// Each visit checks that the prizes are those that were shown and come only once, and that every
/// wait ends.
TEST_P(SixtyVisits, PayOnceForEachWinAndAlwaysOpenAgain) {
    // The fixed seed gives each player the same sequence of numbers at every run of the test, so a
    // failure can be repeated.
    Random habit(7);
    for (int visit = 0; visit < 60; ++visit) {
        visitOutpostToday();
        visitIslandToday();
        // The visits 19, 39 and 59 are interrupted by a restart before the prize is picked.
        visitEventToday(visit % 20 == 19);
        // The upper bound rises from 5 to 64 over the visits, so later runs can pass the best wave
        // while others stay below it and must not be paid again.
        visitArenaToday(habit.integer(1, 5 + visit));
        // Ten restarts in all, after the visits 5, 11 and so on up to 59.
        if (visit % 6 == 5) {
            const Purse before = purse();
            // Copies and not references, because restart() destroys the records they come from.
            const NodeRecord oldOutpost = record(outpost()), oldIsland = record(island()),
                             oldEvent = record(event()), oldArena = record(arena());
            restart();
            EXPECT_EQ(purse(), before);
            EXPECT_EQ(record(outpost()), oldOutpost);
            EXPECT_EQ(record(island()), oldIsland);
            EXPECT_EQ(record(event()), oldEvent);
            EXPECT_EQ(record(arena()), oldArena);
        }
        const double share = habit.real();
        const auto [name, shortest, longest, days] = GetParam();
        // A share of 0.5 moves the clock by 2 + 0.5 * 3 = 3.5 days for SkippingDays and by -40 +
        // 0.5 * 82 = 1 day for the clock that jumps. For the latter, a share below 40 / 82 turns
        // the clock back.
        game->calendar.advance(
            shortest + static_cast<Seconds>(share * static_cast<double>(longest - shortest)));
    }
    // With a steady clock the result is known. Sixty daily wins lead to day 61. Gaps of two days
    // or more lose the outpost, so each visit begins at day 1 and its win leads to day 2.
    if (GetParam().daysHeld >= 0) {
        EXPECT_EQ(record(island()).progress, 30) << "there was time for all of it";
        EXPECT_EQ(record(outpost()).day, GetParam().daysHeld + 1);
    }
    Purse reached{};
    // One prize step is due for five waves, up to the number of steps the arena has. A best wave
    // of 63 gives 63 / 5 = 12 steps, or fewer if the list ends sooner.
    const int steps = std::min<int>(record(arena()).wave / 5, std::ssize(arena().win));
    for (int step = 0; step < steps; ++step) add(drawPrizes(*game, arena().win[step]), reached);
    // The sum over many runs must equal what a single run to the best wave would bring. Cards are
    // compared by number and gems by amount, not by name.
    EXPECT_EQ(arenaPrizes, reached);
    // However the clock has jumped, every battle is open one real day after the next visit.
    visitOutpost(*game, outpost());
    islandWait(*game, island());
    game->calendar.advance(DAY);
    EXPECT_NE(visitOutpost(*game, outpost()).state, OutpostState::Resting);
    EXPECT_EQ(islandWait(*game, island()), 0);
    EXPECT_TRUE(visitEvent(*game, event()).isOpen);
}

// Daily has equal bounds, so its gap never varies. The third player's range reaches below zero,
// which covers a device clock that is set back.
INSTANTIATE_TEST_SUITE_P(Players, SixtyVisits,
                         testing::Values(Habit{"Daily", DAY, DAY, 60},
                                         Habit{"SkippingDays", 2 * DAY, 5 * DAY, 1},
                                         Habit{"WithAClockThatJumps", -40 * DAY, 42 * DAY, -1}),
                         [](const auto& info) { return std::string(info.param.name); });

// ---- the outpost

TEST_F(SideBattles, TheOutpostShowsFiveDaysAndThenTheNextBigOne) {
    std::map<int, int> milestones;
    for (const int day : {1, 3, 10, 36, 71}) {
        record(outpost()).day = day;
        const std::vector<OutpostDay> days = updateOutpostDays(*game, outpost());
        EXPECT_EQ(days.size(), 6);
        EXPECT_EQ(days.front().day, day);
        // The last entry is the next big day beyond the five days shown. From day 3 the list
        // covers 3 to 7, so 7 is already in it and 14 follows. From day 10 it reaches 14, and 40
        // follows.
        milestones[day] = days.back().day;
    }
    EXPECT_THAT(milestones,
                ElementsAre(Pair(1, 7), Pair(3, 14), Pair(10, 40), Pair(36, 75), Pair(71, 110)));
}

TEST_F(SideBattles, TheOutpostPaysFromTheDeckOfItsDayAndGemsWithHiddenCards) {
    // One day with the deck its card must come from. Zero gems means that the card is the only
    // prize.
    struct Case {
        int day;
        const char* deck;
        int gems;
    };
    for (const auto& [day, deck, gems] : std::initializer_list<Case>{{5, "avanpost1", 0},
                                                                     {8, "avanpost1", 8},
                                                                     {9, "avanpost3", 0},
                                                                     {21, "avanpost7", 0},
                                                                     {40, "avanpost40", 20},
                                                                     {60, "avanpost3", 0},
                                                                     {75, "avanpost40", 20},
                                                                     {80, "avanpost1", 20}}) {
        // Set anew for each case, because winOutpost moves the day on.
        record(outpost()).day = day;
        const std::vector<CardRecord> paid = winOutpost(*game, outpost()).reward.cards;
        const std::vector<CardRecord> all = game->cardTypes.getCards(game->cardTypes.getDeck(deck));
        // The test does not rely on which card is drawn, only on its being in the deck of that
        // day.
        EXPECT_TRUE(std::ranges::count(all, paid.front())) << day;
        EXPECT_EQ(paid.size(), gems > 0 ? 2 : 1) << day;
        // Gems come after the card, so the card is the front entry and the gems are the back one.
        if (gems > 0) EXPECT_EQ(paid.back(), CardRecord(ThingCard{Currency::THING_GEM, gems}));
    }
}

TEST_F(SideBattles, ALostRunCanBeContinuedFromItsBestDayForGems) {
    const auto& settings = outpost().as<node::Outpost>();
    // After a win the outpost first rests and can then be attacked. It falls only when both times
    // have passed.
    const Seconds end = settings.TIME_PAUSE + settings.TIME_24;
    // There is no lost run yet, so there is nothing to pay for.
    EXPECT_EQ(continuePrice(*game, outpost()), 0);
    // The win moves this day to 9, which becomes the best day that the run can be continued from.
    record(outpost()).day = 8;
    winOutpost(*game, outpost());
    EXPECT_EQ(game->notifications.notificationsData().at("avanpost1").time,
              game->calendar.now() + end - HOUR)
        << "an hour before the outpost would fall";
    // Moves exactly to the end, which already counts as too late.
    game->calendar.advance(end);
    EXPECT_EQ(visitOutpost(*game, outpost()).state, OutpostState::FirstDay);
    EXPECT_EQ(record(outpost()).day, 1);
    // The run was lost at this very moment, and the price is at its highest.
    EXPECT_EQ(continuePrice(*game, outpost()), game->costs.avanpostContinue.max);
    continueFromBestDay(*game, outpost());
    EXPECT_EQ(record(outpost()).day, 9);
    // The battle is not prepared separately here, so continuing has to set it up for day 9, with
    // 400 + 225 = 625 money.
    EXPECT_EQ(game->nextBattle->balance.startMoney, 400 + 25 * 9);
}

// ---- the islands

TEST_F(SideBattles, OnAnIslandEveryThirdWinInARowBringsAChest) {
    std::vector<int> chests;
    for (int win = 1; win <= 13; ++win) {
        // Called before each win, as in the daily visits, so the streak is up to date when the win
        // decides about a chest. The clock stands still, since winIsland does not demand that the
        // wait is over.
        islandStreak(*game, island());
        if (!winIsland(*game, island()).chest.empty()) chests.push_back(win);
    }
    // Chests are 3, 3 and 4 wins apart. The tenth win brings the last one of the round, so the
    // next is due three wins later, at 13.
    EXPECT_THAT(chests, ElementsAre(3, 6, 10, 13)) << "after the last chest the count begins again";
}

TEST_F(SideBattles, AnIslandsLastStageEndsWithItsBoss) {
    const auto& settings = island().as<node::Island>();
    // Prepares the next stage and looks at the group that ends its last wave. The island must name
    // a boss, because BOSS is dereferenced unchecked.
    const auto hasBoss = [&] {
        prepareIsland(*game, island());
        return game->nextBattle->balance.enemys.back().front().back() ==
               WaveGroup{*settings.BOSS, 1};
    };
    // The progress counts won stages, so 28 means that stage 29 is next, and 29 means the last
    // one, stage 30.
    record(island()).progress = 28;
    EXPECT_FALSE(hasBoss());
    record(island()).progress = 29;
    EXPECT_TRUE(hasBoss());
    // Still looks at the battle that the second hasBoss() call prepared.
    EXPECT_EQ(game->nextBattle->balance.enemys.size(), 5);
    winIsland(*game, island());
    EXPECT_TRUE(isIslandWon(*game, island()));
    EXPECT_TRUE(winIsland(*game, island()).reward.cards.empty()) << "there is no stage left";
}

TEST_F(SideBattles, FilmsShortenTheWaitUntilTheyPause) {
    // With 20 stages won the wait is long enough for two films not to use it up, so the whole
    // saving can be measured.
    record(island()).progress = 19;
    winIsland(*game, island());
    const Seconds wait = islandWait(*game, island());
    // Both films shorten the wait. The second is marked as the last one, and the pause is expected
    // after it.
    for (const bool isLast : {false, true}) shortenIslandWait(*game, island(), isLast);
    EXPECT_EQ(islandWait(*game, island()), wait - 2 * game->costs.ADS_SKIP_TIME * MINUTE);
    EXPECT_EQ(islandFilmPause(*game, island()), HOUR);
    // Turning the clock back a day must not stretch the pause to 25 hours. It stays at one hour
    // and ends one hour later by the new time.
    game->calendar.advance(-DAY);
    EXPECT_EQ(islandFilmPause(*game, island()), HOUR);
    game->calendar.advance(HOUR);
    EXPECT_EQ(islandFilmPause(*game, island()), 0);
}

// ---- the gate

TEST_F(SideBattles, TheGateClosesAfterItsHoursOrItsLastWinAndOpensToALaterZone) {
    const auto& settings = event().as<node::TimeEvent>();
    EXPECT_TRUE(visitEvent(*game, event()).isOpen);
    EXPECT_EQ(record(event()).zone, 1);
    // The gate is closed at the exact moment its hours are over, not just after it.
    game->calendar.advance(settings.openTime);
    EXPECT_FALSE(visitEvent(*game, event()).isOpen);
    winEvent(*game, event());  // the player entered the battle in time
    EXPECT_EQ(record(event()).level, 1);

    // Progress on these levels is what lets the gate open to zone 2 next time. The zone changes at
    // an opening, so the win above still counted for zone 1.
    for (const char* level : {"level7", "island3"}) game->levels.addLevel(level)->progress = 1;
    game->calendar.advance(settings.closeTime);
    EXPECT_TRUE(visitEvent(*game, event()).isOpen);
    EXPECT_EQ(record(event()).zone, 2);
    // The new opening counts its battles from zero, though one was won in the last.
    EXPECT_EQ(record(event()).level, 0);
    std::vector<int> chests;
    for (int battle = 1; battle <= 4; ++battle) {
        EXPECT_TRUE(visitEvent(*game, event()).isOpen);
        if (!winEvent(*game, event()).chest.empty()) chests.push_back(battle);
    }
    // This zone has four battles, with a chest after the second and the fourth. The clock does not
    // move in the loop, so it is the fourth win that closes the gate.
    EXPECT_THAT(chests, ElementsAre(2, 4));
    EXPECT_FALSE(visitEvent(*game, event()).isOpen);
    EXPECT_EQ(winEvent(*game, event()).stars, 0) << "there is no battle left";
}

TEST_F(SideBattles, BehindTheGateNoFieldIsRepeatedBeforeAllWerePlayedAndEachBattleIsHarder) {
    // The record is filled in by hand in place of a visit: the gate stays open for an hour, in a
    // zone chosen by the test.
    record(event()).time = game->data.getTime() + HOUR;
    record(event()).zone = 3;  // it has 5 battles, on the 10 fields of the zones up to here
    // Zones count from 1 and the list from 0, so zone 3 is found at index 2.
    const int usual = event().as<node::TimeEvent>().events.at(2).waves;
    std::set<std::string> fields;
    int money = 0;
    for (int battle = 0; battle < 5; ++battle) {
        prepareEvent(*game, event());
        // Asked after prepareEvent, which makes sure that there is a next battle to dereference.
        // The copy stays as it was when the second preparation below touches the record.
        const NodeRecord::EventBattle next = *nextEventBattle(*game, event());
        fields.insert(next.level);
        const WaveTable waves = game->nextBattle->balance.enemys;
        EXPECT_EQ(waves.size(), usual) << "as in the present zone, wherever the field is from";
        // The money must rise strictly from battle to battle. Starting at 0, the first battle
        // passes with any positive amount.
        EXPECT_GT(game->nextBattle->balance.startMoney, money);
        money = game->nextBattle->balance.startMoney;
        prepareEvent(*game, event());
        EXPECT_EQ(*nextEventBattle(*game, event()), next) << "a second try finds the same field";
        winEvent(*game, event());
    }
    // Five different names from five battles mean that no field came twice.
    EXPECT_EQ(fields.size(), 5);
}

TEST_F(SideBattles, TheGateReplacesFieldsThatItDoesNotKnow) {
    visitEvent(*game, event());
    record(event()).zone = 99;
    record(event()).levels = {{1, "noSuchField"}, {77, "Ari1"}};
    prepareEvent(*game, event());
    // The record named zone 99 and held only two battles, yet preparing must leave a complete list
    // of 5.
    EXPECT_EQ(record(event()).levels.size(), 5);
}

// ---- the arenas

TEST_F(SideBattles, AnArenaPaysEachPrizeOnceAndKeepsTheBestResult) {
    // A copy with prizes of its own. It keeps the arena's name, so record(rock) is still the
    // record of the real arena.
    NodeData rock = arena();
    rock.settings = node::Arena{.priceStep = 5, .leaderboard = rock.name};
    // Nine steps at the waves 5, 10 and so on up to 45. They bring one card each, except the
    // second, which brings two.
    rock.win.assign(9, {Prize{"Ninja"}});
    rock.win[1] = {Prize{"Elf"}, Prize{"G6"}};
    struct Case {
        int wave, seconds;
        std::size_t cards;
        int bestWave, bestSeconds, next;
    };
    for (const auto& [wave, seconds, cards, bestWave, bestSeconds, next] :
         std::initializer_list<Case>{{4, 30, 0, 4, 35, 5},
                                     {12, 50, 3, 12, 50, 15},
                                     {9, 60, 0, 12, 60, 15},
                                     {15, 40, 1, 15, 60, 20},
                                     {200, 9000, 6, 200, 9000, 0}}) {
        EXPECT_EQ(endArena(*game, rock, wave, seconds).reward.cards.size(), cards) << wave;
        EXPECT_EQ(record(rock).wave, bestWave) << wave;
        EXPECT_EQ(record(rock).score, bestSeconds) << wave;
        const std::vector<ArenaPrize> ahead = arenaPrizes(*game, rock, 6);
        // Zero stands for no prize ahead, as after wave 200.
        EXPECT_EQ(ahead.empty() ? 0 : ahead.front().wave, next) << wave;
        EXPECT_LE(ahead.size(), 6);
    }
}

/// Older saves count the prizes that were paid, which may differ from those up to the best wave.
TEST_F(SideBattles, AnArenaOfAnOlderSavePaysNoPrizeTwiceAndKeepsThoseThatWait) {
    const NodeData& rock = arena();
    const int step = rock.as<node::Arena>().priceStep, prizes = static_cast<int>(rock.win.size());
    const int best = 4 * step;
    // The loaded wave is chosen to match the paid prizes. With a step of 5 the stored best is 20.
    // Two paid prizes lower it to 14, the highest wave that still counts as two steps, so the
    // third prize can be won. Five paid prizes raise it to 25, so the fifth is not paid again.
    const std::pair<int, int> cases[] = {
        {4, best}, {2, 3 * step - 1}, {5, 5 * step}, {prizes, prizes * step}};
    for (const auto& [paid, wave] : cases) {
        Json older = game->saves.getDataToSave();
        for (Json& stored : older["levels"][0]["levels"]) {
            // Replaces the arena's entry with one in the older form, where paidSteps stands beside
            // the best wave.
            if (stored["name"] == rock.name)
                stored = {{"name", rock.name}, {"wave", best}, {"score", 90}, {"paidSteps", paid}};
        }
        // The second round loads what the game itself wrote after the first, so the adjusted wave
        // must not be adjusted again.
        for (int start = 0; start < 2; ++start) {
            game->saves.loadThisData(older);
            EXPECT_EQ(record(rock).wave, wave) << paid;
            older = game->saves.getDataToSave();
        }
    }
}

}  // namespace
}  // namespace ravel
