/*
 * Keeps the records of all open places in lists, one for the world map and one for each tower, and
 * opens places as levels are won. A name has at most one record across all lists; both `addLevel`
 * and `read` check this. The result of a level waits in `lastPlayed_`, a separate copy, until
 * `storeLastPlayed` writes it to the record and opens the successors. Questions about progress
 * therefore may have to look at both. The save contains the lists and the copy, so a waiting
 * result survives a restart.
 */
#include "model/map/LevelsManager.h"

#include "engine/Log.h"
#include "model/map/MapDefinitions.h"
#include "model/map/NodeSave.h"
#include "services/constants/NewGame.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

bool hasStars(NodeKind kind) {
    return kind == NodeKind::level || kind == NodeKind::towerLevel || kind == NodeKind::pudgeIslend;
}

}  // namespace

LevelsManager::LevelsManager(Log& log, LoadSave& saves, const GameData& data,
                             const MapDefinitions& places, const CardDefinitions& cards)
    : definitions(places), log_(log), data_(data), cards_(cards) {
    // The callbacks keep `this`, so the object must stay at its address while they are in use. The
    // third one reads an empty record, which leaves the world map with just the first level.
    saves.addSection({[this](Json& record) { write(record); },
                      [this](const Json& record) { read(record); }, [this] { read({}); }});
}

const NodeData& LevelsManager::getLevelDataFile(std::string_view name) const {
    return definitions.get(name);
}

// ---- records

NodeRecord* LevelsManager::getLevelData(std::string_view name) {
    // The const version does the search. The cast is allowed because this object itself isn't
    // const here.
    return const_cast<NodeRecord*>(std::as_const(*this).getLevelData(name));
}

const NodeRecord* LevelsManager::getLevelData(std::string_view name) const {
    // Searches every list, so callers needn't know whether a place belongs to the world map or to
    // a tower.
    for (const List& list : lists_) {
        const auto found = std::ranges::find(list.levels, name, &NodeRecord::name);
        if (found != list.levels.end()) return &*found;
    }
    return nullptr;
}

std::vector<const NodeRecord*> LevelsManager::getLevelsByType(std::string_view list) const {
    std::vector<const NodeRecord*> records;
    if (const auto found = std::ranges::find(lists_, list, &List::type); found != lists_.end()) {
        for (const NodeRecord& record : found->levels) records.push_back(&record);
    }
    return records;
}

// The result follows the order of the lists, and within a list the order of opening. It isn't
// sorted by time across lists.
std::vector<const NodeRecord*> LevelsManager::getLevelsByLevelType(NodeKind kind) const {
    std::vector<const NodeRecord*> records;
    for (const List& list : lists_) {
        for (const NodeRecord& record : list.levels) {
            if (record.type == kind) records.push_back(&record);
        }
    }
    return records;
}

const NodeRecord* LevelsManager::getLastLevel(std::string_view list) const {
    const std::vector<const NodeRecord*> records = getLevelsByType(list);
    const auto isStillToWin = [](const NodeRecord* record) {
        return hasStars(record->type) && record->progress == 0;
    };
    // Records are appended as places open, so the search from the back finds the newest one first.
    // Kinds without stars, such as forges, are passed over.
    const auto newest = std::find_if(records.rbegin(), records.rend(), isStillToWin);
    return newest == records.rend() ? nullptr : *newest;
}

NodeRecord* LevelsManager::addLevel(std::string_view name, std::string_view list) {
    // An open place is found in whichever list it is, so it is neither added twice nor moved when
    // `list` names another one.
    if (NodeRecord* open = getLevelData(name)) {
        log_.info("LEVEL ALREADY ADDED!!! " + std::string(name));
        return open;
    }
    const NodeData* data = definitions.find(name);
    List* target = findList(list);
    if (!data || !target) {
        log_.warning("Can't open " + std::string(name) + " on the map " + std::string(list));
        return nullptr;
    }
    // Appending to a deque leaves the other records where they are, which keeps pointers to them
    // valid. A vector could move them.
    return &target->levels.emplace_back(getStartData(*data, data_.getTime()));
}

std::vector<std::string> LevelsManager::addSuccessors(std::string_view name) {
    // Successors go into the list that holds the place itself, so the floors of a tower stay in
    // the tower's list. If the place isn't open, nothing opens.
    const auto list = std::ranges::find_if(lists_, [name](const List& candidate) {
        return std::ranges::count(candidate.levels, name, &NodeRecord::name) > 0;
    });
    std::vector<std::string> opened;
    if (list == lists_.end()) return opened;
    for (const std::string& next : definitions.get(name).levels) {
        // This must be asked before `addLevel`, which also returns a record for a place that was
        // open already. Such a place would otherwise be reported as new.
        const bool wasOpen = getLevelData(next) != nullptr;
        if (wasOpen) continue;
        const bool isOpen = addLevel(next, list->type) != nullptr;
        if (isOpen) opened.push_back(next);
    }
    return opened;
}

void LevelsManager::addLevelType(std::string_view list) {
    if (findList(list)) return log_.info("LEVEL TYPE ALREADY ADDED " + std::string(list));
    lists_.push_back({.type = std::string(list)});
}

void LevelsManager::setLevelProgress(const NodeRecord& result) {
    NodeRecord* stored = getLevelData(result.name);
    // A place that isn't open has no record to change, so its result is dropped with a warning.
    if (!stored) return log_.warning("NO LEVEL ADDED " + result.name);
    setProgressData(*stored, result);
}

LevelsManager::List* LevelsManager::findList(std::string_view type) {
    const auto found = std::ranges::find(lists_, type, &List::type);
    return found == lists_.end() ? nullptr : &*found;
}

// ---- the last battle

void LevelsManager::setLastPlayed(std::string_view name) {
    // Throws for an unknown name before anything is stored or replaced.
    const NodeData& data = definitions.get(name);
    // The waiting result must be stored before `lastPlayed_` is overwritten. The record is read
    // only afterwards, so when the same level is played again, the new copy includes that result.
    storeLastPlayed();
    const NodeRecord* stored = getLevelData(name);
    lastPlayed_ = stored ? *stored : getStartData(data, data_.getTime());
}

std::vector<std::string> LevelsManager::storeLastPlayed() {
    // The copy starts with the stars won earlier, so a level that was won before passes this test
    // even without a new win. Its successors are then checked again, and any that aren't open yet
    // are opened.
    const bool isWinWaiting = lastPlayed_.type == NodeKind::level && lastPlayed_.progress > 0;
    if (!isWinWaiting) return {};
    setLevelProgress(lastPlayed_);
    return addSuccessors(lastPlayed_.name);
}

// ---- progress

int LevelsManager::getProgress(std::string_view name) const {
    const NodeRecord* record = getLevelData(name);
    return record ? record->progress : 0;
}

bool LevelsManager::isDone(std::string_view name) const {
    // A win may still be only in the copy, so the copy is checked along with the record.
    const bool isWinWaiting = lastPlayed_.name == name && lastPlayed_.progress > 0;
    return isWinWaiting || getProgress(name) > 0;
}

bool LevelsManager::isConditionMet(const std::string& condition) const {
    const auto found = definitions.world().when.find(condition);
    if (found == definitions.world().when.end())
        throw DataError("The map has no condition " + condition);
    // Each of the three parts is optional, and all that are given must hold. `unlocked` only asks
    // whether the place is open, not whether it was won.
    const auto& [done, notDone, unlocked] = found->second;
    if (done && !isDone(*done)) return false;
    if (notDone && isDone(*notDone)) return false;
    return !unlocked || getLevelData(*unlocked);
}

// A level with 3 stars and mode 2 adds 5 to the sum.
int LevelsManager::getProgressByLevelType(NodeKind kind) const {
    int sum = 0;
    for (const NodeRecord* record : getLevelsByLevelType(kind))
        sum += record->progress + record->mod;
    return sum;
}

// Floors of towers aren't counted, although they can have stars as well.
int LevelsManager::getStars() const {
    return getProgressByLevelType(NodeKind::level) + getProgressByLevelType(NodeKind::pudgeIslend);
}

std::vector<Card> LevelsManager::cardsInForges() const {
    std::vector<Card> cards;
    for (const NodeRecord* forge : getLevelsByLevelType(NodeKind::forge)) {
        // A forge without a card adds nothing.
        if (forge->card) cards.push_back(*forge->card);
    }
    return cards;
}

// ---- the save

void LevelsManager::write(Json& record) const {
    Json& lists = record["levels"] = Json::array();
    for (const List& list : lists_) {
        Json& stored = lists.emplace_back();
        stored["type"] = list.type;
        Json& levels = stored["levels"] = Json::array();
        for (const NodeRecord& node : list.levels) levels.push_back(writeNode(node));
        // Unknown places are written back just as they were read, after the known ones of their
        // list.
        for (const auto& place : list.unknownPlaces) levels.push_back(*place);
    }
    // This copy can hold a win that isn't in the lists yet, so it is saved separately.
    record["lastPlayedLevel"] = writeNode(lastPlayed_);
    record["comicAfter"] = comicAfter;
}

void LevelsManager::read(const Json& record) {
    comicAfter = valueOr<std::string>(record, "comicAfter", "");
    // From here on, all pointers to earlier records are invalid.
    lists_.clear();
    // The world map's list is added before the save is read, because it must exist even for an
    // empty save and takes in the places of lists that aren't shown.
    addLevelType(MAIN);
    for (const Json& group : entries(record, "levels")) {
        const auto type = valueOr(group, "type", std::string(MAIN));
        // The list is created even if its known places move to the world map, because its unknown
        // places stay under the original name.
        if (!findList(type)) addLevelType(type);
        const NodeData* owner = definitions.find(type);
        const bool isTower = owner && owner->type == NodeKind::tower;
        // The game only shows the lists of the world map and of towers. Places in any other list
        // are moved to the world map.
        List& shownList = *findList(isTower ? type : MAIN);
        for (const Json& stored : entries(group, "levels")) {
            if (std::optional<NodeRecord> node = readRecord(stored)) {
                // The check covers all lists read so far. If a place occurs twice in the save, the
                // first record wins.
                const bool isRepeated = getLevelData(node->name) != nullptr;
                if (!isRepeated) shownList.levels.push_back(std::move(*node));
            } else if (member(stored, "name").is_string()) {
                // Only entries with a text as their name are kept; others are dropped.
                findList(type)->unknownPlaces.push_back(std::make_shared<const Json>(stored));
            }
        }
    }
    // A save without the first level gets this level, because otherwise there would be nothing to
    // play.
    if (!getLevelData(FIRST_LEVEL)) addLevel(FIRST_LEVEL);
    // This relies on the definitions containing FIRST_LEVEL. Without it, `addLevel` returns null
    // and there would be no record to refer to.
    const NodeRecord& first = *getLevelData(FIRST_LEVEL);
    // If the save has no last played level, or names a place that isn't defined, a copy of the
    // first level's record takes its place.
    lastPlayed_ = readRecord(member(record, "lastPlayedLevel")).value_or(first);
}

std::optional<NodeRecord> LevelsManager::readRecord(const Json& stored) const {
    const NodeData* data = definitions.find(valueOr<std::string>(stored, "name", ""));
    // `read` takes an empty result as the sign of an unknown place and keeps the stored entry
    // instead of a record.
    if (!data) return std::nullopt;
    return readNode(stored, *data, data_.getTime(), cards_);
}

}  // namespace ravel
