/*
 * Reads the game's prices and rewards from several data files into one `Costs` object, and works
 * out what it costs to end a wait early. Loading is strict: each record is checked for keys that
 * nobody has read, and the wheel and the slot machine for their number of parts, so a mistake in
 * the data shows up at the start and not in the shop.
 */
#include "model/Costs.h"

#include <cmath>

#include "engine/Record.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardTypes.h"

namespace ravel {
namespace {

constexpr std::size_t WHEEL_SEGMENTS = 8;
constexpr std::size_t MACHINE_REELS = 3;
// A longer wait costs as much as one of 365 days.
constexpr Seconds LONGEST_PRICED_WAIT = 365 * DAY;

// Reads the whole record and then checks it for unread keys, so a new field of `BattleHelp` must
// be read before that check.
BattleHelp readHelp(const Record& file) {
    const BattleHelp help{.checkTime = file.get<int>("checkTime"),
                          .pointsLeft = file.get<int>("pointsLeft"),
                          .unitsCount = file.get<int>("unitsCount"),
                          .count = file.get<int>("count"),
                          .pause = file.get<int>("pause"),
                          .units = file.get<std::vector<int>>("units"),
                          .lifeTime = file.get<int>("lifeTime"),
                          .randomTime = file.get<int>("randomTime"),
                          .spread = file.get<int>("spread"),
                          .targetSpread = file.get<int>("targetSpread")};
    file.expectNoMoreKeys();
    return help;
}

}  // namespace

// `cards` and `prizes` are needed only to check the names on the slot machine's reels; nothing
// from them is kept in the result.
Costs Costs::load(const std::string& dataFolder, const CardDefinitions& cards,
                  const CardTypes& prizes) {
    const Record file = Record::load(dataFolder + "/shop/prices.json");
    Costs costs;

    const Record energy = file["energy"];
    costs.START_LEVEL_ENERGY = energy.get<int>("START_LEVEL_ENERGY");
    costs.RESTART_LEVEL_ENERGY = energy.get<int>("RESTART_LEVEL_ENERGY");
    costs.TIME_TO_ADD_ENERGY = energy.get<int>("TIME_TO_ADD_ENERGY");
    costs.RESET_ENERGY_GEMS_COUNT = energy.get<int>("RESET_ENERGY_GEMS_COUNT");
    energy.expectNoMoreKeys();

    const Record gems = file["gems"];
    costs.ADS_GEMS_BONUS = gems.get<int>("ADS_GEMS_BONUS");
    costs.BUY_GEMS_FREE_TIME = gems.get<int>("BUY_GEMS_FREE_TIME");
    costs.MAX_ADS_BONUS = gems.get<int>("MAX_ADS_BONUS");
    gems.expectNoMoreKeys();

    const Record wait = file["waitPrice"];
    costs.waitPrice = {.start = wait.get<double>("start"),
                       .change = wait.get<double>("change"),
                       .time = wait.get<int>("time")};
    wait.expectNoMoreKeys();

    const Record outpost = file["avanpostContinue"];
    costs.avanpostContinue = {.start = outpost.get<int>("start"),
                              .perDay = outpost.get<int>("perDay"),
                              .max = outpost.get<int>("max")};
    outpost.expectNoMoreKeys();

    const Record tournament = file["tournament"];
    costs.tournamentRestart = tournament.get<int>("restart");
    tournament.expectNoMoreKeys();
    // The check of the outer record comes after all five sections have been read from it, since a
    // section counts as a key too.
    file.expectNoMoreKeys();

    const Record ads = Record::load(dataFolder + "/shop/ads.json");
    costs.ADS_SKIP_TIME = ads.get<int>("ADS_SKIP_TIME");
    costs.ADS_START_BONUS = ads.get<double>("ADS_START_BONUS");
    costs.NEXT_TOWER_ADS_TIME = ads.get<int>("NEXT_TOWER_ADS_TIME");
    ads.expectNoMoreKeys();
    costs.battleHelp = readHelp(Record::load(dataFolder + "/shop/battleHelper.json"));

    const Record wheel = Record::load(dataFolder + "/shop/gemWheel.json");
    costs.gemWheel = wheel.get<std::vector<int>>("segments");
    if (costs.gemWheel.size() != WHEEL_SEGMENTS) wheel.fail("the wheel has eight segments");
    wheel.expectNoMoreKeys();

    const Record machine = Record::load(dataFolder + "/shop/adsSlot.json");
    costs.slotMachine = {.readyTime = machine.get<int>("readyTime"),
                         .restTime = machine.get<int>("restTime"),
                         .maxCoins = machine.get<int>("maxCoins"),
                         .packCount = machine.get<int>("packCount"),
                         .reels = machine.get<std::vector<std::vector<std::string>>>("reels")};
    machine.expectNoMoreKeys();
    // The reels are already stored as plain strings. They are read a second time as records
    // because `readName` takes a record.
    const std::vector<Record> reels = machine["reels"].items();
    if (reels.size() != MACHINE_REELS) machine.fail("the machine has three reels");
    for (const Record& reel : reels) {
        for (const Record& name : reel.items()) {
            // The cards on the slot machine's reels needn't be in the catalogue of prizes, since
            // some of them can be won nowhere else.
            const bool isCard = cards.find(name.as<std::string>()) != nullptr;
            // Called only for its check of the name; the result isn't used.
            if (!isCard) prizes.readName(name);
        }
    }
    return costs;
}

// The price follows a cubic curve that starts at `start`, reaches `start + change` when `time` is
// left, and is steepest for short waits. A wait that is already over is priced like one of zero
// seconds, so it still costs `start`.
int getCrystalsByTime(const Costs& costs, Seconds left) {
    // The names are bound by position, so they must stay in the order of the fields of
    // `waitPrice`.
    const auto& [start, change, time] = costs.waitPrice;
    // If the clock was set back, a wait can seem to last for years. Its price, which contains the
    // cube of the wait, would then overflow, and the wait would cost nothing.
    const Seconds pricedWait = std::clamp<Seconds>(left, 0, LONGEST_PRICED_WAIT);
    // With start 10, change 90 and time 100, a wait of 50 gives a share of 0.5 and a price of 10 +
    // 90 * (1 - 0.125) = 88.75, rounded to 89. The share isn't limited to 1: a wait of 200 gives
    // 10 + 90 * 2 = 190.
    const double share = static_cast<double>(pricedWait) / static_cast<double>(time);
    return roundHalfUp(start + change * (1 - std::pow(1 - share, 3)));
}

}  // namespace ravel
