/*
 * Converts the record of a place on the map to JSON and back. `forEachField` names the keys for
 * each kind of place, and three visitors run through it: `FieldWriter` stores the values,
 * `FieldReader` loads them, and `FieldEraser` removes from a copy of the JSON what was read. The
 * rest of that copy travels along in `record.unknown`, and `writeNode` starts from it, so content
 * that this code can't interpret survives a load and a save. `readNode` begins with the start
 * values of the place and finally limits the numbers to what its data allows.
 */
#include "model/map/NodeSave.h"

#include <charconv>

#include "model/cards/CardDefinitions.h"
#include "model/cards/CardSave.h"
#include "model/map/NodeData.h"
#include "services/saves/SaveValue.h"

namespace ravel {
namespace {

bool isOneOf(NodeKind kind, std::initializer_list<NodeKind> kinds) {
    return std::ranges::count(kinds, kind) > 0;
}

bool keepsTime(NodeKind kind) {
    using enum NodeKind;
    return isOneOf(kind, {avanpost, pudgeIslend, timeEvent, tournament, bridge, towerBridge, mine,
                          adsChest, forge, changer, kazanova, adsSlot});
}

/// Calls `field(key, value)` for each field that this kind of place saves.
template <class Stored, class Field>
void forEachField(Stored& record, Field&& field) {
    // `record.type` must be set before the visit, because it decides which keys are touched. When
    // reading, it comes from `getStartData` and not from the stored JSON.
    if (keepsTime(record.type)) field("time", record.time);
    switch (record.type) {
        case NodeKind::level:
        case NodeKind::towerLevel:
            field("progress", record.progress);
            field("mod", record.mod);
            break;
        case NodeKind::avanpost:
            field("runEnd", record.runEnd);
            field("day", record.day);
            field("level", record.level);
            field("bestDay", record.bestDay);
            // The key "cards" has a different format for each kind of place: here it is an object
            // with a card for each day, while a kazanova or a cardsShop uses an array. The type of
            // the field selects the matching overload of the visitor.
            field("cards", record.dayCards);
            break;
        case NodeKind::pudgeIslend:
            field("progress", record.progress);
            field("winCount", record.winCount);
            break;
        case NodeKind::survivalLevel:
            field("wave", record.wave);
            field("score", record.score);
            break;
        case NodeKind::timeEvent:
            field("zone", record.zone);
            field("winCount", record.winCount);
            field("level", record.level);
            field("levels", record.levels);
            field("offer", record.offer);
            break;
        case NodeKind::tournament: field("rank", record.rank); break;
        case NodeKind::story:
        case NodeKind::starBridge:
        case NodeKind::cardBridge:
        case NodeKind::heroBridge: field("isOpen", record.isOpen); break;
        case NodeKind::tower: field("level", record.level); break;
        case NodeKind::adsChest: field("counter", record.counter); break;
        case NodeKind::forge: field("card", record.card); break;
        case NodeKind::changer:
            field("card", record.card);
            field("isOpen", record.isOpen);
            break;
        case NodeKind::kazanova:
            field("cards", record.wonCards);
            field("counter", record.counter);
            field("offer", record.offer);
            break;
        case NodeKind::adsSlot:
            field("positions", record.positions);
            field("paid", record.paidReels);
            field("coins", record.coins);
            field("isReady", record.isReady);
            break;
        case NodeKind::cardsShop:
            field("cards", record.boughtCards);
            field("count", record.count);
            break;
        default: break;
    }
}

/// True if the save also contains the kind. Nothing reads it, but these places have always saved
/// it.
bool storesKind(NodeKind kind) {
    using enum NodeKind;
    return isOneOf(kind, {level, mine, forge, heroItemsShop, unitItemsShop});
}

// The template takes every type that has no overload of its own; for the other types, the compiler
// prefers the overload that isn't a template. The same holds for `FieldEraser`.
struct FieldWriter {
    Json& stored;

    template <class T>
    void operator()(const char* key, const T& value) const {
        stored[key] = value;
    }
    void operator()(const char* key, const std::optional<int>& number) const {
        // An empty number leaves no key behind, and `FieldReader` then keeps the start value.
        if (number) stored[key] = *number;
    }
    void operator()(const char* key, const std::optional<Card>& card) const {
        // Without a card, the key isn't touched, so an unknown card that came from
        // `record.unknown` stays in the save. A known card replaces it.
        if (card) stored[key] = writeCard(*card);
    }
    void operator()(const char* key, const std::map<int, std::string>& byDay) const {
        // Keys of a JSON object are text, so day 12 is stored as "12". `FieldReader` turns it back
        // into a number.
        Json& days = stored[key] = Json::object();
        for (const auto& [day, card] : byDay) days[std::to_string(day)] = card;
    }
    void operator()(const char* key, const std::vector<NodeRecord::EventBattle>& battles) const {
        Json& list = stored[key] = Json::array();
        for (const auto& [zone, level] : battles)
            list.push_back({{"zone", zone}, {"level", level}});
    }
    void operator()(const char* key, const std::vector<CardRecord>& cards) const {
        Json& list = stored[key];  // may already hold cards that this version doesn't know
        // `stored[key]` creates a null value if the key is missing, and this turns it into a list.
        // If unknown cards are there, the known ones are added after them.
        if (!list.is_array()) list = Json::array();
        for (const CardRecord& record : cards) {
            list.push_back(std::visit([](const auto& card) { return writeCard(card); }, record));
        }
    }
};

struct FieldReader {
    const Json& stored;
    const CardDefinitions& definitions;

    template <std::integral T>
    void operator()(const char* key, T& value) const {
        // The present value is the fallback, so a missing key keeps the start value. A negative
        // number becomes 0. Bools pass through here too and aren't changed by `max`.
        value = std::max(valueOr(stored, key, value), T{});
    }
    void operator()(const char* key, std::optional<int>& number) const {
        if (member(stored, key).is_number()) number = valueOr(stored, key, 0);
    }
    void operator()(const char* key, std::optional<Card>& card) const {
        // Unlike a number, a card is always overwritten: if none can be read, the field becomes
        // empty.
        card = readCard(member(stored, key), definitions);
    }
    void operator()(const char* key, std::vector<std::string>& names) const {
        names = textsAt(stored, key);
    }
    void operator()(const char* key, std::array<int, 3>& positions) const {
        const Json::array_t& list = entries(stored, key);
        // A list that is too short leaves the start values in the remaining places, and entries
        // after the third are ignored.
        for (std::size_t i = 0; i < std::min(list.size(), positions.size()); ++i) {
            positions.at(i) = std::max(valueOr(list[i], 1), 1);
        }
    }
    void operator()(const char* key, std::array<bool, 3>& marks) const {
        const Json::array_t& list = entries(stored, key);
        for (std::size_t i = 0; i < std::min(list.size(), marks.size()); ++i) {
            marks.at(i) = valueOr(list[i], false);
        }
    }
    void operator()(const char* key, std::map<int, std::string>& byDay) const {
        for (const auto& [text, card] : members(stored, key)) {
            int day = 0;
            // If the text doesn't begin with a number, or the number is too large for an int,
            // `day` stays 0 and the entry is skipped below. Days below 1 are skipped as well.
            std::from_chars(text.data(), text.data() + text.size(), day);
            if (day > 0 && card.is_string()) byDay[day] = card.get<std::string>();
        }
    }
    void operator()(const char* key, std::vector<NodeRecord::EventBattle>& battles) const {
        for (const Json& battle : entries(stored, key)) {
            battles.push_back(
                {valueOr(battle, "zone", 1), valueOr<std::string>(battle, "level", "")});
        }
    }
    void operator()(const char* key, std::vector<CardRecord>& cards) const {
        for (const Json& entry : entries(stored, key)) {
            // Currencies and cards share one list, so the name is first looked up as a currency.
            // An entry that is neither is left out of the record; `FieldEraser` decides whether it
            // stays in the save.
            if (const auto currency = currencyByName(valueOr<std::string>(entry, "name", ""))) {
                cards.emplace_back(ThingCard{*currency, std::max(valueOr(entry, "count", 0), 0)});
            } else if (const std::optional<Card> card = readCard(entry, definitions)) {
                cards.emplace_back(*card);
            }
        }
    }
};

/// Removes from a stored record what was read, but leaves cards that this version doesn't know.
struct FieldEraser {
    Json& stored;
    const CardDefinitions& definitions;

    bool isUnknown(const Json& entry) const {
        // A currency has already been read into the record. If it also stayed among the unknown
        // entries, `FieldWriter` would append it a second time, and it would double with each load
        // and save.
        return isUnknownCard(entry, definitions) &&
               !currencyByName(valueOr<std::string>(entry, "name", ""));
    }
    template <class T>
    void operator()(const char* key, const T& /*value*/) const {
        stored.erase(key);
    }
    void operator()(const char* key, const std::optional<Card>& /*card*/) const {
        if (!isUnknown(member(stored, key))) stored.erase(key);
    }
    void operator()(const char* key, const std::vector<CardRecord>& /*cards*/) const {
        // The unknown entries are copied first, since the loop walks through the list that is
        // erased afterwards.
        Json unknownCards = Json::array();
        for (const Json& entry : entries(stored, key)) {
            if (isUnknown(entry)) unknownCards.push_back(entry);
        }
        stored.erase(key);
        if (!unknownCards.empty()) stored[key] = std::move(unknownCards);
    }
};

/// The number of days is limited, since prices and enemies grow with it.
constexpr int MOST_DAYS = 10'000;

/// Limits numbers that are counted as stars or used as an index into the place's data.
void keepInRange(NodeRecord& record, const NodeData& data, const CardDefinitions& cards) {
    const auto sizeOf = [](const auto& list) { return static_cast<int>(list.size()); };
    // `FieldReader` has already raised negative numbers to 0, so an upper limit is enough here.
    // With 5 wins in the data, a stored 9 becomes 5.
    record.progress = std::min(record.progress, sizeOf(data.win));
    record.day = std::clamp(record.day, 1, MOST_DAYS);
    record.bestDay = std::min(record.bestDay, MOST_DAYS);
    // A forge makes its card out of two cards of the level below, so the card has level 2 at least.
    if (record.type == NodeKind::forge && record.card) {
        const int highest = cards.getCardData(*record.card).maxLevel;
        // A card that has no second level keeps level 1: with a `maxLevel` of 1, `lowest` is 1
        // too.
        const int lowest = std::min(2, highest);
        record.card->level = std::max(record.card->level, lowest);
    }
    if (const auto* ladder = std::get_if<node::Ladder>(&data.settings)) {
        // The counter must be limited before the lookup below. An offer is dropped if no main
        // prize belongs to this counter; otherwise `climbLadder` would refuse to go on until the
        // player had picked from it.
        record.counter = std::min(record.counter, sizeOf(data.win));
        const bool hasPrizeToPick = ladder->mainPrize.contains(record.counter);
        if (!hasPrizeToPick) record.offer.clear();
    }
    if (const auto* level = std::get_if<node::Level>(&data.settings)) {
        record.mod = std::min(record.mod, sizeOf(level->mods));
    } else if (const auto* event = std::get_if<node::TimeEvent>(&data.settings)) {
        const int zones = sizeOf(event->events);
        // Zones count from 1. With 3 zones, a stored 4 starts again at 1 instead of stopping at 3.
        if (record.zone > zones) record.zone = 1;
        const auto isStillInData = [&](const NodeRecord::EventBattle& battle) {
            const bool isZone = battle.zone >= 1 && battle.zone <= zones;
            // `isZone` has to come first, because it keeps the index `zone - 1` inside the list.
            return isZone &&
                   std::ranges::count(event->events[battle.zone - 1].levels, battle.level) > 0;
        };
        // If the list is empty, the next battle of the event draws new fields.
        if (!std::ranges::all_of(record.levels, isStillInData)) record.levels.clear();
    }
    if (record.shown) {
        // These limits rely on `progress` and `mod` being limited already. The shown values don't
        // pass through `FieldReader`, so they need a lower limit as well.
        record.shown->progress = std::clamp(record.shown->progress, 0, record.progress);
        record.shown->mod = std::clamp(record.shown->mod, 0, record.mod);
    }
}

/// Older saves store how many prizes an arena has paid. Now its best wave decides that, so it is
/// set to a wave by which no prize is paid twice or lost.
void setPaidWave(NodeRecord& record, const NodeData& data, const Json& stored) {
    const auto* arena = std::get_if<node::Arena>(&data.settings);
    if (!arena) return;
    const int prizeCount = static_cast<int>(data.win.size());
    // For example, with 3 prizes, a `priceStep` of 5 and 1 paid prize, the last paid wave is 5 and
    // the next prize comes at 10. A best wave of 12 becomes 9, and a best wave of 3 becomes 5.
    const int paidCount = std::clamp(valueOr(stored, "paidSteps", 0), 0, prizeCount);
    const int waveOfLastPaid = paidCount * arena->priceStep;
    const int waveOfNextPrize = waveOfLastPaid + arena->priceStep;
    // Once all prizes are paid, none can be lost, so the upper limit doesn't apply.
    if (paidCount < prizeCount) record.wave = std::min(record.wave, waveOfNextPrize - 1);
    record.wave = std::max(record.wave, waveOfLastPaid);
}

}  // namespace

Json writeNode(const NodeRecord& record) {
    // The unknown content goes in first, so that the known fields are written over it or added to
    // it.
    Json stored = record.unknown ? *record.unknown : Json::object();
    stored["name"] = record.name;
    if (storesKind(record.type)) stored["type"] = nameOf(record.type);
    forEachField(record, FieldWriter{stored});
    if (record.isUnseen) stored["isUnseen"] = true;
    if (const auto& shown = record.shown)
        stored["shown"] = {{"progress", shown->progress}, {"mod", shown->mod}};
    return stored;
}

NodeRecord readNode(const Json& stored, const NodeData& data, Seconds now,
                    const CardDefinitions& cards) {
    NodeRecord record = getStartData(data, now);
    if (!stored.is_object()) return record;
    forEachField(record, FieldReader{stored, cards});
    // This corrects the wave, so the fields must have been read before. The key is erased from the
    // leftovers below, so the next save lacks it and the correction isn't repeated.
    if (stored.contains("paidSteps")) setPaidWave(record, data, stored);
    record.isUnseen = valueOr(stored, "isUnseen", false);
    if (const Json& shown = member(stored, "shown"); shown.is_object())
        record.shown = ShownWins{valueOr(shown, "progress", 0), valueOr(shown, "mod", 0)};
    keepInRange(record, data, cards);

    Json unknown = stored;
    for (const char* key : {"name", "isUnseen", "shown"}) unknown.erase(key);
    // For other kinds, a stored type stays among the leftovers and is written back unchanged.
    if (storesKind(record.type)) unknown.erase("type");
    // The visit goes through the same keys as the reading above, so a field added to
    // `forEachField` is also removed here.
    forEachField(record, FieldEraser{unknown, cards});
    // Only older versions use these keys.
    for (const char* key : {"guests", "paidSteps"}) unknown.erase(key);
    if (record.type == NodeKind::cardsShop) {
        // `keepsTime` leaves out this shop, so `FieldEraser` doesn't remove its old time.
        for (const char* key : {"items", "time"}) unknown.erase(key);
    }
    // Copies of the record share this JSON, which is possible because it is const. The pointer
    // stays null if nothing is left over.
    if (!unknown.empty()) record.unknown = std::make_shared<const Json>(std::move(unknown));
    return record;
}

}  // namespace ravel
