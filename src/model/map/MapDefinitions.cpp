/*
 * Builds the map's data in one pass of the constructor; afterwards it is only looked up. Each node
 * file adds its places to `nodes_`, while `indexOf_` maps a name to a position in that vector.
 * Roads and world data come last because they refer to places by name and are checked against that
 * index. A wrong name or a surplus key stops the loading.
 */
#include "model/map/MapDefinitions.h"

#include "model/map/NodeReader.h"

namespace ravel {
namespace {

// The order matters: places enter `nodes_` file by file, and `all()` hands them out in that order.
constexpr const char* NODE_FILES[] = {
    "meadows",    "badlands", "islands", "magicForest", "spiderWoods",
    "duskIsles",  "roadsEnd", "locks",   "buildings",   "outpost",
    "islandRuns", "arenas",   "event",   "tournament",  "tower",
};

}  // namespace

MapDefinitions::MapDefinitions(const std::string& dataFolder, const CardTypes& cardTypes) {
    const auto load = [&](const std::string& name) {
        return Record::load(dataFolder + "/map/" + name + ".json");
    };
    const NodeReader reader(cardTypes, load("streakChests"));
    for (const char* fileName : NODE_FILES) {
        const Record file = load(fileName);
        const Record common = file.get("common", Record());
        for (const auto& [name, place] : file["nodes"].members()) {
            // The index is taken before the place is added, so the first place gets 0. `emplace`
            // keeps an existing entry and reports false, which also catches a name used in two
            // different files.
            const bool isNameFree = indexOf_.emplace(name, nodes_.size()).second;
            if (!isNameFree) place.fail("the name is taken");
            nodes_.push_back(reader.read(name, place.withDefaults(common)));
        }
        // Must follow the reading of `common` and `nodes`, since it rejects keys that haven't been
        // read yet.
        file.expectNoMoreKeys();
    }
    readRoads(load("roads"));
    readWorld(load("world"));
}

const NodeData* MapDefinitions::find(std::string_view name) const {
    const auto found = indexOf_.find(name);
    // The pointer leads into `nodes_`, which stops growing when the constructor ends, so it holds
    // as long as this object stays in place.
    return found == indexOf_.end() ? nullptr : &nodes_[found->second];
}

const NodeData& MapDefinitions::get(std::string_view name) const {
    if (const NodeData* node = find(name)) return *node;
    throw DataError("The map has no place " + std::string(name));
}

void MapDefinitions::readRoads(const Record& file) {
    for (const auto& [name, runs] : file["dots"].members()) {
        if (!find(name)) runs.fail("there is no such place");
        // `find` returns a const place, but the dots must be added to it, so the index is used
        // directly.
        NodeData& node = nodes_[indexOf_.at(name)];
        // The points of a run share one picture: a run with three points in `at` adds three dots,
        // after those of earlier runs.
        for (const Record& run : runs.items()) {
            const auto picture = run.get<std::string>("name");
            for (const Vec2 point : run.get<std::vector<Vec2>>("at")) {
                node.dots.push_back({point, picture});
            }
            run.expectNoMoreKeys();
        }
    }
    file.expectNoMoreKeys();
}

void MapDefinitions::readWorld(const Record& file) {
    world_.lastLevel = readPlace(file["lastLevel"]);
    world_.firstGoal = readPlace(file["firstGoal"]);
    for (const Record& name : file["previews"].items()) world_.previews.push_back(readPlace(name));
    world_.clearPoints = file.get<std::vector<Vec2>>("clearPoints");
    world_.music = file.get<std::string>("music");
    world_.rainMusic = file.get<std::string>("rainMusic");
    for (const auto& [feature, record] : file["when"].members()) {
        // Creates the entry even if the record is empty; such a condition has no fields to check.
        MapCondition& condition = world_.when[feature];
        if (const auto name = record.find("done")) condition.done = readPlace(*name);
        if (const auto name = record.find("notDone")) condition.notDone = readPlace(*name);
        if (const auto name = record.find("unlocked")) condition.unlocked = readPlace(*name);
        record.expectNoMoreKeys();
    }
    world_.SLOTS_STARS_OPEN = file.get<std::vector<int>>("SLOTS_STARS_OPEN");
    world_.MAR_RESET_ITEMS_TIME = file.get<int>("MAR_RESET_ITEMS_TIME");
    world_.RATE_GAME_TIME = file.get<int>("RATE_GAME_TIME");
    file.expectNoMoreKeys();
}

// Returns the name only if the place exists, so a misspelt name fails at loading and not later on
// the map.
std::string MapDefinitions::readPlace(const Record& name) const {
    auto place = name.as<std::string>();
    if (!find(place)) name.fail("there is no such place");
    return place;
}

}  // namespace ravel
