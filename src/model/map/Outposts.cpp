/*
 * Leads the player through a run of days at the outpost, with a rest after each win and a time
 * limit for the next one. The state lives in the place's record: a `time` of 0 means that no run
 * is under way, otherwise it is the end of the rest, and `runEnd` also limits the time to win.
 * `visitOutpost` resets a lost run, `prepareOutpost` plans the battle, and `winOutpost` pays the
 * prizes and moves on to the next day. `updateOutpostDays` stores the cards that lie face up, and
 * `cardOfDay` finds them again when the day is won.
 */
#include "model/map/Outposts.h"

#include "model/Costs.h"
#include "model/Draws.h"
#include "model/Game.h"
#include "model/cards/CardTypes.h"
#include "model/levels/LevelDefinitions.h"
#include "model/levels/Loadout.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "services/analytics/DataSender.h"
#include "services/events/ResultEvents.h"
#include "services/outside/Notifications.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr const char* WAVE_SET = "Avanpost1";
constexpr int DAYS_AHEAD = 4;
// With the step below, the big days are 40, 75, 110 and so on.
constexpr int FIRST_BIG_DAY = 40;
constexpr int BIG_DAY_STEP = 35;

// ---- what a day pays

bool isBigDay(int day) { return day >= FIRST_BIG_DAY && (day - FIRST_BIG_DAY) % BIG_DAY_STEP == 0; }

struct DayDeck {
    const char* name;
    bool isSecret;
};

// The order of the tests decides when several fit: day 75 is a big day although 3 divides it, and
// day 21 takes the deck of the seventh days, not that of the third ones.
DayDeck deckOf(int day) {
    if (isBigDay(day)) return {"avanpost40", true};
    if (day % 7 == 0) return {"avanpost7", false};
    if (day % 3 == 0) return {"avanpost3", false};
    return {"avanpost1", true};
}

/// Returns the number of gems that the player wins on this day in addition to the card. From day 8
/// on, there are gems on days with a hidden card; on other days this is 0.
int gemsOf(int day) {
    const bool hasGems = deckOf(day).isSecret && day > 7;
    // Day 8 gives 2 * 4 = 8 gems and day 10 gives 12. The limit of 20 is reached from day 14 on,
    // so day 16 and day 40 both give 20.
    return hasGems ? 2 * std::min(day - 4, 10) : 0;
}

/// Returns the card for this day: the one that the player has already seen, or else a new random
/// one.
std::string cardOfDay(Game& game, const NodeRecord& record, int day) {
    const DayDeck deck = deckOf(day);
    const auto shown = record.dayCards.find(day);
    const bool wasShown = !deck.isSecret && shown != record.dayCards.end();
    // A stored card that no longer exists in the card types is replaced by a new draw. Hidden
    // cards are drawn anew on each call.
    if (wasShown && game.cardTypes.has(shown->second)) return shown->second;
    return getCardByArray(game, game.cardTypes.getDeck(deck.name)).names.front();
}

/// Returns the next special day that comes after `lastShown`.
int milestoneAfter(int lastShown) {
    for (const int day : {7, 14}) {
        if (day > lastShown) return day;
    }
    // The result is strictly later than `lastShown`, so no day appears twice in the calendar:
    // after day 14 comes 40, and after day 40 comes 75.
    int day = FIRST_BIG_DAY;
    while (day <= lastShown) day += BIG_DAY_STEP;
    return day;
}

}  // namespace

// ---- the calendar

OutpostPhase phaseOf(Game& game, const NodeData& outpost) {
    const auto& settings = outpost.as<node::Outpost>();
    NodeRecord& record = recordOf(game, outpost);
    const bool isFirstDay = record.time == 0;
    if (isFirstDay) return {};
    const bool isResting = game.timers.waitLeft(record.time, settings.TIME_PAUSE) > 0;
    if (isResting) return {.state = OutpostState::Resting, .end = record.time};
    const Seconds runLeft = game.timers.periodLeft(record.runEnd, settings.TIME_24);
    // `winOutpost` sets `runEnd` by `steadyTime`, but the phase is measured by `getTime`. So the
    // time left is taken from the one clock and added to the other. The later of the two limits
    // counts, and a run is lost only when both are over.
    const Seconds runEnd = game.data.getTime() + runLeft;
    return {.state = OutpostState::Attacked,
            .end = std::max(record.time + settings.TIME_24, runEnd)};
}

OutpostPhase visitOutpost(Game& game, const NodeData& outpost) {
    const OutpostPhase phase = phaseOf(game, outpost);
    const bool isRunLost =
        phase.state == OutpostState::Attacked && phase.end <= game.data.getTime();
    if (!isRunLost) return phase;
    NodeRecord& record = recordOf(game, outpost);
    // `bestDay` stays as it is, because `continuePrice` compares it with the new day 1. A `time`
    // of 0 is what makes `phaseOf` report the first day again.
    record.dayCards.clear();
    record.day = 1;
    record.time = 0;
    record.runEnd = 0;
    return {};
}

std::vector<OutpostDay> updateOutpostDays(Game& game, const NodeData& outpost) {
    NodeRecord& record = recordOf(game, outpost);
    // On day 3, the row covers days 3 to 7, and the special day after it is 14.
    const int lastInRow = record.day + DAYS_AHEAD;
    std::vector<OutpostDay> days;
    std::map<int, std::string> cardsFaceUp;
    const auto addDay = [&](int day) {
        const std::string card = cardOfDay(game, record, day);
        const bool isSecret = deckOf(day).isSecret;
        if (!isSecret) cardsFaceUp[day] = card;
        const PrizeSample prize{.card = game.cardTypes.getCardByName(card), .isSecret = isSecret};
        days.push_back({.day = day, .prizes = {prize}});
    };
    for (int day = record.day; day <= lastInRow; ++day) {
        addDay(day);
        if (const int gems = gemsOf(day); gems > 0) {
            const ThingCard card{Currency::THING_GEM, gems};
            days.back().prizes.push_back({.card = card, .isSecret = true});
        }
    }
    addDay(milestoneAfter(lastInRow));
    // The stored cards are replaced only now, since `cardOfDay` reads them for every day above.
    // Days that have left the calendar drop out.
    record.dayCards = std::move(cardsFaceUp);
    return days;
}

// ---- guests

void inviteGuest(Game& game, const std::string& hero) {
    changeChoice(game, [&hero](BattleChoice& choice) {
        std::vector<std::string>& guests = choice.adsHeros;
        // A hero who is already invited, or one too many, is ignored without a message to the
        // caller.
        if (guests.size() < MOST_GUESTS && std::ranges::count(guests, hero) == 0)
            guests.push_back(hero);
    });
}

void dismissGuests(Game& game) {
    changeChoice(game, [](BattleChoice& choice) { choice.adsHeros.clear(); });
}

// ---- before the battle

const std::string& outpostField(const Game& game, const NodeData& outpost) {
    // `level` counts the battles from 1, but `nextOf` counts from 0.
    const int turn = std::max(recordOf(game, outpost).level - 1, 0);
    return nextOf(outpost.as<node::Outpost>().levelsArray, turn);
}

void prepareOutpost(Game& game, const NodeData& outpost) {
    // The plan must be made before `level` moves on, because `outpostField` reads it.
    BattlePlan plan = game.levelDefinitions.planOf(outpostField(game, outpost));
    NodeRecord& record = recordOf(game, outpost);
    const int fieldCount = static_cast<int>(outpost.as<node::Outpost>().levelsArray.size());
    // With 3 fields, a `level` of 4 means field 1 again, and 2 is stored for the next battle.
    const int presentField = record.level > fieldCount ? 1 : record.level;
    record.level = presentField + 1;
    const int day = record.day;
    // Day 25 starts with 1025 money, 5 waves and 1250 more hps. The number of waves stops growing
    // at 7, on day 40.
    fillBalance(
        game, plan, game.levelDefinitions.waveSet(WAVE_SET),
        {.startMoney = 400 + 25 * day, .waves = std::min(3 + day / 10, 7), .moreHps = 50 * day});
    prepareSideBattle(game, outpost, std::move(plan));
}

int continuePrice(const Game& game, const NodeData& outpost) {
    const NodeRecord& record = recordOf(game, outpost);
    const bool isFirstDay = record.time == 0;
    const int skippedDays = record.bestDay - record.day;
    if (!isFirstDay || skippedDays <= 0) return 0;
    const auto& price = game.costs.avanpostContinue;
    return std::min(price.start + price.perDay * skippedDays, price.max);
}

// Takes no gems itself. The price has to be asked for before this call, since `continuePrice`
// returns 0 once the day equals the best day.
void continueFromBestDay(Game& game, const NodeData& outpost) {
    NodeRecord& record = recordOf(game, outpost);
    // The day is set first, because `prepareOutpost` derives the strength of the battle from it.
    record.day = record.bestDay;
    prepareOutpost(game, outpost);
}

// ---- after the battle

SideWin winOutpost(Game& game, const NodeData& outpost) {
    const auto& settings = outpost.as<node::Outpost>();
    const SaveScope oneSave(game.saves);
    // This is a copy: the changes below reach the game through `setLevelProgress`.
    NodeRecord result = recordOf(game, outpost);
    // The card and the gems belong to the day just won, so both are determined before the day goes
    // up.
    std::vector<CardRecord> prizes{
        game.cardTypes.getCardByName(cardOfDay(game, result, result.day))};
    if (const int gems = gemsOf(result.day); gems > 0)
        prizes.emplace_back(ThingCard{Currency::THING_GEM, gems});

    ++result.day;
    result.time = game.data.getTime() + settings.TIME_PAUSE;
    result.runEnd = game.timers.steadyTime() + settings.TIME_PAUSE + settings.TIME_24;
    game.levels.setLevelProgress(result);
    // The reminder comes one hour before the time to win the next day is over.
    const Seconds untilLastHour = settings.TIME_PAUSE + settings.TIME_24 - HOUR;
    game.notifications.update(outpost.name, "notification_avanpost", untilLastHour);
    const SideWin win{.reward = payReward(game, std::move(prizes))};
    // The day has already gone up here: a win on day 5 reports 6, and so does the event below.
    game.analytics.send(DataSender::AVANPOST_WIN, {{"day", result.day}});
    game.observer.dispatchEvent(WIN_AVANPOST, {result.day});
    return win;
}

}  // namespace ravel
