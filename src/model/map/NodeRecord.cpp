/*
 * Creates the record of a newly opened place and merges later results into it. Both functions
 * choose by the kind of place which fields matter, and the other fields keep their values. A field
 * that a kind starts to use may therefore need a line in both.
 */
#include "model/map/NodeRecord.h"

#include <algorithm>

#include "model/map/NodeData.h"

namespace ravel {
namespace {

/// The first record in seconds, which the player has to beat. Without it, any first run would be a
/// record.
constexpr int ARENA_START_SCORE = 35;
constexpr Seconds SLOT_MACHINE_START_TIME = 20;

}  // namespace

// For places with a wait, `time` is the end of it: a bridge that opens at 1000 with a wait of 3600
// gets 4600.
NodeRecord getStartData(const NodeData& data, Seconds now) {
    NodeRecord record{.name = data.name, .type = data.type};
    switch (data.type) {
        case NodeKind::avanpost:
            record.time = now;
            record.level = 1;
            break;
        case NodeKind::pudgeIslend:
        case NodeKind::tournament: record.time = now; break;
        case NodeKind::survivalLevel: record.score = ARENA_START_SCORE; break;
        case NodeKind::bridge:
        case NodeKind::towerBridge: record.time = now + data.as<node::Lock>().time; break;
        case NodeKind::adsSlot: record.time = now + SLOT_MACHINE_START_TIME; break;
        default: break;
    }
    return record;
}

// Chooses by the type of `stored`; that of `result` isn't looked at. Best results use `max`, so 2
// stars after 3 leave 3. The state of a run is overwritten, even by lower values.
void setProgressData(NodeRecord& stored, const NodeRecord& result) {
    using enum NodeKind;
    switch (stored.type) {
        case level:
        case towerLevel:
            stored.progress = std::max(stored.progress, result.progress);
            stored.mod = std::max(stored.mod, result.mod);
            break;
        case avanpost:
            stored.time = result.time;
            stored.runEnd = result.runEnd;
            stored.day = result.day;
            stored.level = result.level;
            stored.dayCards = result.dayCards;
            // Compares with the day just reached, not with `result.bestDay`.
            stored.bestDay = std::max(stored.bestDay, result.day);
            break;
        case pudgeIslend:
            stored.time = result.time;
            stored.progress = result.progress;
            break;
        case survivalLevel:
            stored.wave = std::max(stored.wave, result.wave);
            stored.score = std::max(stored.score, result.score);
            break;
        case timeEvent:
            stored.time = result.time;
            stored.zone = result.zone;
            stored.winCount = result.winCount;
            stored.level = result.level;
            break;
        case story:
        case starBridge:
        case cardBridge:
        // Once open, a place stays open, even if `result` says otherwise.
        case heroBridge: stored.isOpen |= result.isOpen; break;
        case tower: stored.level = result.level; break;
        case bridge:
        case towerBridge:
        case mine: stored.time = result.time; break;
        // Falls through because a changer also stores a card and a time, as a forge does.
        case changer: stored.isOpen |= result.isOpen; [[fallthrough]];
        case forge:
            // A result without a card keeps the stored one, though the time is still replaced.
            if (result.card) stored.card = result.card;
            stored.time = result.time;
            break;
        default: break;
    }
}

}  // namespace ravel
