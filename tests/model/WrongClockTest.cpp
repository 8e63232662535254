// Tests a device whose clock is wrong for some starts of the game, for example after a flat
// battery.
#include "model/heroes/HeroDataManager.h"
#include "model/map/LevelsManager.h"
#include "model/map/Outposts.h"
#include "model/map/PortalWaits.h"
#include "model/map/TimeEvents.h"
#include "model/shop/HeroOffersManager.h"
#include "model/shop/PassManager.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

/// What the player finds when he opens the map.
struct Belongings {
    // The first is what getDaysLeft tells of the pass, the second the days for which gems can be
    // taken now.
    int passDays = 0, gemDays = 0;
    OutpostState outpost{};
    int day = 0;
    bool isGateOpen = false;
    int gateWins = 0;
    std::size_t offers = 0;  ///< offers that still run

    friend bool operator==(const Belongings&, const Belongings&) = default;
    // GoogleTest finds this function by its name and argument types, and uses it to print both
    // sides of a failed comparison.
    friend void PrintTo(const Belongings& all, std::ostream* out) {
        *out << all.passDays << " days of a pass and gems for " << all.gemDays << ", outpost "
             << static_cast<int>(all.outpost) << " on day " << all.day << ", gate "
             << all.isGateOpen << " with " << all.gateWins << " wins, " << all.offers << " offers";
    }
};

// Simulates restarts of one device: the folder with the save lives as long as the test, while
// start() replaces the game and gives it a clock of any time. What a test does between two starts
// therefore has to survive through the save.
struct WrongClock : testing::Test {
    /// Restarts the game at that time of the device's clock, and returns what the player has.
    Belongings start(Seconds clock) {
        // The old game has to exit and be destroyed before the next one opens the same folder.
        if (game) game->exit();
        game.reset();
        Platform platform = testPlatform(documents.path);
        platform.calendar = Calendar(clock);
        game.emplace(std::move(platform));
        game->saves.init();
        // Both places are added at every start, so the first start of a test needs no separate
        // setup.
        for (const char* place : {"avanpost1", "timeEvent1"}) game->levels.addLevel(place);
        return look();
    }
    Belongings look() {
        // The order of the fields matters: they are evaluated from top to bottom, so the outpost
        // and the gate are visited, which may change their records, before the day and the wins
        // are read.
        Belongings all{.passDays = game->passes.getDaysLeft(PASS_VIP),
                       .gemDays = game->passes.getDaysPass(PASS_VIP),
                       .outpost = visitOutpost(*game, outpost()).state,
                       .day = record(outpost()).day,
                       .isGateOpen = visitEvent(*game, gate()).isOpen,
                       .gateWins = record(gate()).level};
        // An offer whose end is 0 is not counted.
        for (const auto& shown : game->timedOffers.check()) all.offers += shown.end > 0 ? 1 : 0;
        game->run(60);  // by then all is saved
        return all;
    }

    const NodeData& outpost() const { return game->levels.getLevelDataFile("avanpost1"); }
    const NodeData& gate() const { return game->levels.getLevelDataFile("timeEvent1"); }
    NodeRecord& record(const NodeData& of) const { return *game->levels.getLevelData(of.name); }

    // Declared before the game, so that the folder outlives the last game that uses it.
    TempFolder documents;
    std::optional<TestGame> game;
};

TEST_F(WrongClock, TakesNothingThatBelongsToThePlayer) {
    constexpr Seconds TODAY = TEST_TIME;
    // At TODAY the pass is 17 days and 19 hours old, and 18 of its days count as used.
    start(TODAY - 18 * DAY + 5 * HOUR);
    game->passes.add(PASS_VIP);
    const int days = game->passes.data(PASS_VIP).days;
    // The pause after this win ends two hours before TODAY, so the outpost is attacked again by
    // then, and the win has raised the day from 11 to 12.
    start(TODAY - outpost().as<node::Outpost>().TIME_PAUSE - 2 * HOUR);
    record(outpost()).day = 11;
    winOutpost(*game, outpost());
    start(TODAY - HOUR);
    // Takes the gems an hour before TODAY, so that none are due at the comparison.
    game->passes.giveThisPass(PASS_VIP);
    while (record(gate()).level < 2) winEvent(*game, gate());
    game->levels.addLevel("level5")->progress = 1;  // where the offers begin
    // Checks the offers with the new progress and runs the game long enough to save them before
    // the restart.
    look();
    const Belongings before = start(TODAY);
    ASSERT_EQ(before, (Belongings{days - 18, 0, OutpostState::Attacked, 12, true, 2, 1}));

    // Each list is a series of starts with a wrong clock. They cover a small and a large step
    // back, a clock that runs on and then falls back further, one that restarts from zero, and one
    // below zero.
    const std::vector<Seconds> cases[] = {
        {TODAY - HOUR},
        {TODAY - 2 * DAY},
        {TODAY - 2 * DAY, TODAY - 2 * DAY + HOUR, TODAY - 40 * DAY},
        {0, 10, 0},
        {-2 * DAY},
    };
    Seconds now = TODAY;
    for (const std::vector<Seconds>& clocks : cases) {
        for (const Seconds wrong : clocks) {
            // While the clock is wrong, the days of the pass, the day of the outpost and the wins
            // must stay. The other fields are compared after the correction.
            const Belongings meanwhile = start(wrong);
            EXPECT_EQ(meanwhile.passDays, before.passDays) << wrong;
            EXPECT_EQ(meanwhile.day, before.day) << wrong;
            EXPECT_EQ(meanwhile.gateWins, before.gateWins) << wrong;
        }
        // The right time moves on a little with each case, as on a real device, yet too little to
        // change what the player has.
        now += MINUTE;
        EXPECT_EQ(start(now), before) << testing::PrintToString(clocks);
    }
}

TEST_F(WrongClock, KeepsWhatIsWonAndBoughtMeanwhile) {
    Seconds now = TEST_TIME;
    start(now);
    // Both rounds use the same save, so the second one begins with what the first has left.
    for (const Seconds wrong : {now - 2 * DAY, Seconds{0}}) {
        start(wrong);
        record(outpost()).day = 11;
        winOutpost(*game, outpost());
        record(gate()).time = 0;  // the gate opens again
        visitEvent(*game, gate());
        winEvent(*game, gate());
        game->passes.add(PASS_NORMAL, DAY + HOUR);
        now += 30 * MINUTE;
        const Belongings after = start(now);
        EXPECT_EQ(after.day, 12);
        // This holds in the second round too, because a gate that opens again counts its wins from
        // the start.
        EXPECT_EQ(after.gateWins, 1);
        // The first round leaves 24.5 of the 25 bought hours, which is one full day. The second
        // adds 25 hours to the rest, about 49 in all, and so two days.
        EXPECT_EQ(game->passes.getDaysLeft(PASS_NORMAL), wrong == 0 ? 2 : 1);
    }
}

TEST_F(WrongClock, MakesNothingLastLonger) {
    start(TEST_TIME);
    game->passes.add(PASS_VIP);
    record(outpost()).day = 11;
    winOutpost(*game, outpost());
    winEvent(*game, gate());
    // Counted after the battles, so that their prizes do not mix with the gems of the pass.
    const int gems = game->data.gems(), days = game->passes.data(PASS_VIP).days;
    const Seconds lastYear = TEST_TIME - 365 * DAY;
    // The clock falls back by a year and then runs on from there, so time has to be counted by its
    // steps and not by the stored dates.
    start(lastYear);
    const auto& times = outpost().as<node::Outpost>();
    // After the pause and the time that follows it, the outpost is back at day 1 and the wins of
    // the gate are gone, as they would be with a right clock.
    const Belongings later = start(lastYear + times.TIME_PAUSE + times.TIME_24);
    EXPECT_EQ(later.day, 1);
    EXPECT_EQ(later.gateWins, 0);
    // The pass loses one day per day of the wrong clock and stays at 0 for the last ten rounds.
    for (int day = 5; day <= days + 10; ++day) {
        EXPECT_EQ(start(lastYear + day * DAY).passDays, std::max(days - day, 0));
        game->passes.giveThisPass(PASS_VIP);
    }
    start(TEST_TIME + 40 * DAY);
    game->passes.giveThisPass(PASS_VIP);
    // After the return to the right time, the gems taken add up to exactly what the pass pays for
    // its full length, with no day lost or paid twice.
    EXPECT_EQ(game->data.gems() - gems, game->passes.getGemsCount(PASS_VIP, days));
}

TEST_F(WrongClock, GivesNoAdditionalTimeWhenItIsCorrected) {
    const struct {
        Seconds fast;
        // The number of hours after the purchase at which the clock is put right; 0 means at once.
        int hoursUntilRight;
    } cases[] = {{5 * HOUR, 0}, {5 * HOUR, 4}, {2 * DAY, 1}};
    Seconds now = TEST_TIME;
    for (const auto& [fast, hoursUntilRight] : cases) {
        start(now + fast);
        game->saves.resetData();
        game->levels.addLevel("level5")->progress = 1;
        // The length is measured by the fast clock, by which the offer has begun.
        const Seconds length = game->timedOffers.check().front().end - game->data.getTime();
        game->passes.add(PASS_NORMAL);
        for (int hour = 0; hour <= 24; ++hour) {
            // At the hour of the correction both lines run: the game starts with the fast clock
            // and then with the right one. With 5 hours fast and 4 until right, the clock shows
            // hour 9 and then hour 4.
            if (hour <= hoursUntilRight) start(now + hour * HOUR + fast);
            if (hour >= hoursUntilRight) start(now + hour * HOUR);
            const Seconds end = game->timedOffers.check().front().end;
            // What is left may depend on the hours that have really passed and not on the jump
            // back; an offer that is over counts as 0.
            EXPECT_EQ(std::max<Seconds>(end - game->data.getTime(), 0),
                      std::max<Seconds>(length - hour * HOUR, 0))
                << fast << " s fast, hour " << hour;
            // The gems of a day come due after 24 real hours, so the result is 0 up to hour 23 and
            // then 1.
            EXPECT_EQ(game->passes.getDaysPass(PASS_NORMAL), hour / 24) << hour;
        }
        now += 30 * DAY;
    }
}

TEST_F(WrongClock, ChangesNothingAfterItWasFastForAWhile) {
    std::vector<std::string> usual;
    // The first round has a right clock and supplies the course with which the later ones are
    // compared.
    for (const Seconds fast : {Seconds{0}, 2 * HOUR, 30 * HOUR, 9 * DAY}) {
        start(TEST_TIME);
        game->saves.resetData();
        game->passes.add(PASS_VIP);
        // The game is started once with the fast clock and once with the right one, and nothing is
        // played between.
        start(TEST_TIME + fast);
        start(TEST_TIME);
        game->passes.add(PASS_NORMAL);
        std::vector<std::string> course;
        for (int hour = 0; hour < 35 * 24; ++hour) {
            if (hour == 0) record(gate()).time = 0;  // the gate opens again
            const bool isOpen = visitEvent(*game, gate()).isOpen;
            // The gate has one list of prizes for each battle, so their number is the number of
            // wins to reach.
            const int battles = static_cast<int>(eventZone(*game, gate()).win.size());
            while (isOpen && record(gate()).level < battles) winEvent(*game, gate());
            // One line of text for each hour holds the gate and both passes, so a failure can show
            // the first hour that differs.
            std::string now = std::to_string(hour) + (isOpen ? " open" : " shut");
            for (const char* pass : {PASS_VIP, PASS_NORMAL}) {
                now += ", " + std::to_string(game->passes.getDaysPass(pass)) + " of " +
                       std::to_string(game->passes.getDaysLeft(pass));
                game->passes.giveThisPass(pass);
            }
            course.push_back(now);
            game->calendar.advance(HOUR);
        }
        if (usual.empty()) usual = course;
        // Both courses have 840 entries, so if one iterator is not at its end, the other can be
        // read as well.
        const auto [here, there] = std::ranges::mismatch(course, usual);
        if (here != course.end())
            ADD_FAILURE() << fast << " s fast: " << *here << ", not " << *there;
    }
}

TEST_F(WrongClock, OpensNoPortalWithoutThePlacesBehindIt) {
    constexpr const char* PORTAL = "bridge1_2";
    // With a clock below zero, the end of a wait that is just over would be below zero too, but
    // the restart must still find a time above 0 in the record.
    start(-2 * DAY);
    game->levels.addLevel(PORTAL);
    const NodeData& portal = game->levels.getLevelDataFile(PORTAL);
    while (portalWait(*game, portal) > 0) shortenPortalWait(*game, portal, false);
    start(-2 * DAY);
    EXPECT_GT(game->levels.getLevelData(PORTAL)->time, 0)
        << "a wait that ends at 0 would count as an open portal";
}

}  // namespace
}  // namespace ravel
