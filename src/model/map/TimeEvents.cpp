/*
 * Opens and closes the event gate by the clock, draws the fields of its battles and pays for the
 * wins. `visitEvent` keeps the record up to date, `prepareEvent` starts a battle, `winEvent`
 * stores the win and an offer, and `pickEventPrize` ends that offer. They share the record: `time`
 * is when the gate closes, `level` counts the battles won since it opened and is also the index of
 * the next one, and `levels` holds the drawn fields.
 */
#include "model/map/TimeEvents.h"

#include "engine/Log.h"
#include "model/Draws.h"
#include "model/Game.h"
#include "model/cards/CardTypes.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelsManager.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

/// Returns the number of the player's present zone, counted from 1. The first zone is open to
/// everybody, even if the record says 0.
int zoneNumber(const Game& game, const NodeData& event) {
    // Limits the zone at both ends, so a record with zone 7 still works when the data has 5 zones.
    // The event needs at least one zone.
    const int last = static_cast<int>(event.as<node::TimeEvent>().events.size());
    return std::clamp(recordOf(game, event).zone, 1, last);
}

bool isWon(const Game& game, const NodeData& event) {
    // `win` has one entry for each battle, so with 5 entries the event is won at level 5.
    return recordOf(game, event).level >= std::ssize(eventZone(game, event).win);
}

void openGate(Game& game, const NodeData& event) {
    const auto& settings = event.as<node::TimeEvent>();
    NodeRecord& record = recordOf(game, event);
    // When the gate opens for the very first time, zone 1 is used, because it suits beginners.
    const bool isFirstOpening = record.time == 0;
    if (!isFirstOpening) {
        const auto isReached = [&game](const node::TimeEvent::Zone& zone) {
            return game.levels.isDone(zone.check);
        };
        // The number of reached zones serves as the zone number, which assumes that they are
        // reached in order. If none is reached this gives 0, which `zoneNumber` reads as 1.
        record.zone = static_cast<int>(std::ranges::count_if(settings.events, isReached));
        game.log.info("RESER zone: " + std::to_string(record.zone));
    }
    record.time = game.timers.steadyTime() + settings.openTime;
    record.winCount = 0;
    record.level = 0;
    // With no fields, `nextEventBattle` returns null and `prepareEvent` draws new ones. `offer`
    // isn't cleared, so a choice that is still waiting outlives the opening.
    record.levels.clear();
}

/// Draws a random field for each battle, from the fields of this zone and all zones before it. A
/// field is repeated only after all these fields have been drawn.
std::vector<NodeRecord::EventBattle> drawFields(Game& game, const NodeData& event) {
    std::vector<NodeRecord::EventBattle> all;
    for (int zone = 1; zone <= zoneNumber(game, event); ++zone) {
        for (const std::string& level : event.as<node::TimeEvent>().events[zone - 1].levels)
            all.push_back({zone, level});
    }
    const std::size_t battleCount = eventZone(game, event).win.size();
    std::vector<NodeRecord::EventBattle> unused, drawn;
    while (drawn.size() < battleCount) {
        // With 3 fields and 7 battles, the first three battles have different fields, so do the
        // next three, and the seventh starts another round.
        if (unused.empty()) unused = all;
        const int last = static_cast<int>(unused.size()) - 1;
        const auto chosen = unused.begin() + game.random.integer(0, last);
        drawn.push_back(*chosen);
        unused.erase(chosen);
    }
    return drawn;
}

/// False if the battle comes from a save of another version, and this version doesn't have its
/// field or zone.
bool isInThisVersion(const Game& game, const NodeData& event,
                     const NodeRecord::EventBattle& battle) {
    return game.levelDefinitions.has(battle.level) && battle.zone >= 1 &&
           battle.zone <= std::ssize(event.as<node::TimeEvent>().events);
}

}  // namespace

// ---- the calendar

EventPhase visitEvent(Game& game, const NodeData& event) {
    const auto& settings = event.as<node::TimeEvent>();
    NodeRecord& record = recordOf(game, event);
    const Seconds now = game.data.getTime();
    if (record.time == 0) openGate(game, event);
    const bool closesEarly = isWon(game, event);
    // The first visit after the last win moves the closing time to now. Later visits keep that
    // earlier time, so the closed period isn't started anew by each visit.
    if (closesEarly) record.time = std::min(record.time, game.timers.steadyTime());

    const Seconds longest = closesEarly ? 0 : settings.openTime;
    const Seconds untilClosing = game.timers.periodLeft(record.time, longest);
    if (untilClosing > 0) return {.isOpen = true, .end = now + untilClosing};
    // `untilClosing` is zero or negative here. If the gate closed 1 hour ago and stays closed for
    // 3, `closedFor` is 1 hour and the gate opens in 2.
    const Seconds closedFor = -untilClosing;
    const Seconds untilOpening = settings.closeTime - closedFor;
    if (untilOpening > 0) return {.isOpen = false, .end = now + untilOpening};

    // The full opening time counts from this visit, even if the gate could have opened long ago.
    openGate(game, event);
    return {.isOpen = true, .end = now + settings.openTime};
}

// ---- before the battle

const node::TimeEvent::Zone& eventZone(const Game& game, const NodeData& event) {
    return event.as<node::TimeEvent>().events[zoneNumber(game, event) - 1];
}

const NodeRecord::EventBattle* nextEventBattle(const Game& game, const NodeData& event) {
    const NodeRecord& record = recordOf(game, event);
    const int last = static_cast<int>(eventZone(game, event).win.size()) - 1;
    // After the last win `level` is one past the end, so the last battle is returned again.
    const int next = std::clamp(record.level, 0, last);
    const bool isDrawn = next < std::ssize(record.levels);
    // One unusable field is enough to return null, and `prepareEvent` then draws all fields again.
    // The returned pointer leads into `levels`, so don't keep it when they are replaced.
    if (!isDrawn || !isInThisVersion(game, event, record.levels[next])) return nullptr;
    return &record.levels[next];
}

void prepareEvent(Game& game, const NodeData& event) {
    const auto& settings = event.as<node::TimeEvent>();
    if (recordOf(game, event).zone == 0) game.log.info("ERROR: NO FIRST ZONE");
    // A new draw leaves `level` as it is, so the player goes on with the same battle number. There
    // is a field for each battle, so the index fits afterwards.
    if (!nextEventBattle(game, event)) recordOf(game, event).levels = drawFields(game, event);
    const auto& [fieldZone, field] = *nextEventBattle(game, event);
    const node::TimeEvent::Zone& presentZone = eventZone(game, event);
    const WaveSet& strength = game.levelDefinitions.waveSet(presentZone.survivalData);
    // A copy, because three values are replaced. In zone 3 with a field of zone 1, the wave set is
    // that of zone 1, except for the start hps, last pick and hps coefficient of zone 3.
    WaveSet set = game.levelDefinitions.waveSet(settings.events[fieldZone - 1].survivalData);
    set.SurvivalStartHps = strength.SurvivalStartHps;
    set.SurvivalLastLevelPick = strength.SurvivalLastLevelPick;
    set.SurvivalNextHpsCoeficient = strength.SurvivalNextHpsCoeficient;

    BattlePlan plan = game.levelDefinitions.eventPlan(event.name, field);
    const int won = recordOf(game, event).level;
    // Each win makes the next battle richer and harder. With 100 coins at the start, 20 more per
    // win and 2 wins, the player begins with 140. `fillBalance` adds `moreHps` to the start hps
    // set above.
    fillBalance(game, plan, std::move(set),
                {.startMoney = strength.SurvivalLevelStartMoney + won * strength.dayAddMoneyCount,
                 .waves = presentZone.waves,
                 .moreHps = won * strength.dayAddHpsCount,
                 .lives = settings.monstersPassMaxCount});
    prepareSideBattle(game, event, std::move(plan));
}

// ---- after the battle

SideWin winEvent(Game& game, const NodeData& event) {
    // Without this, `level` would be past the end of `win` below, and a further win would pay
    // again.
    if (isWon(game, event)) return {};
    const SaveScope oneSave(game.saves);
    NodeRecord& record = recordOf(game, event);
    const node::TimeEvent::Zone& zone = eventZone(game, event);
    const PrizeChoice& prize = zone.win[record.level];
    // The prize is that of the battle just won, so it has to be taken before `level` goes up.
    ++record.level;
    record.offer = getCardsByArray(game, prize.cards, prize.count).names;
    // Just the star is paid now. The card follows in `pickEventPrize`.
    SideWin win{.stars = 1, .reward = payReward(game, {}, 1), .offer = record.offer};
    ++record.winCount;
    // The count already includes this win, so the third win in a row looks for the chest for 3.
    win.chest = payStreak(game, zone.combo, record.winCount);
    return win;
}

std::vector<std::string> eventOffer(const Game& game, const NodeData& event) {
    std::vector<std::string> offer = recordOf(game, event).offer;
    // Cards unknown to `cardTypes` are removed from the copy, not from the record. The result can
    // thus be empty while the record still has an offer, which `pickEventPrize` ends when called
    // without a card.
    std::erase_if(offer, [&game](const std::string& card) { return !game.cardTypes.has(card); });
    return offer;
}

void pickEventPrize(Game& game, const NodeData& event, const std::optional<CardRecord>& card) {
    std::vector<std::string>& offer = recordOf(game, event).offer;
    // A second call for the same offer stops here and grants nothing.
    if (offer.empty()) return;
    const SaveScope oneSave(game.saves);
    offer.clear();
    if (card) payReward(game, {*card});
}

}  // namespace ravel
