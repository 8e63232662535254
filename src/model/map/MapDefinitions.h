// All data in data/map except the decorations, read once and never changed. Reading it fails if a
// prize names a card that doesn't exist.
#pragma once

#include "engine/Record.h"
#include "model/map/NodeData.h"

namespace ravel {

class CardTypes;

/// A condition. It is met if the place `done` is won, `notDone` isn't won and `unlocked` is open.
/// Fields without a value are ignored.
struct MapCondition {
    std::optional<std::string> done, notDone, unlocked;
};

/// Data that belongs to no single place.
struct World {
    std::string lastLevel;  ///< where the road ends; it is never played
    /// The place that opens with the player's first win. Until the player has seen this place, the
    /// map counts as new to him.
    std::string firstGoal;
    std::vector<std::string> previews;  ///< places that are shown from the start, but locked
    std::vector<Vec2> clearPoints;      ///< points that clouds never cover
    std::string music, rainMusic;
    std::map<std::string, MapCondition> when;
    std::vector<int> SLOTS_STARS_OPEN;
    Seconds MAR_RESET_ITEMS_TIME = 0;  ///< until a gem found on the map may appear again
    Seconds RATE_GAME_TIME = 0;
};

class MapDefinitions {
public:
    MapDefinitions(const std::string& dataFolder, const CardTypes& cardTypes);

    /// Returns null if there is no such place.
    const NodeData* find(std::string_view name) const;
    /// Throws DataError if there is no such place.
    const NodeData& get(std::string_view name) const;
    /// The levels come first, in the order in which the player reaches them.
    const std::vector<NodeData>& all() const { return nodes_; }
    const World& world() const { return world_; }

private:
    void readRoads(const Record& file);
    void readWorld(const Record& file);
    std::string readPlace(const Record& name) const;

    std::vector<NodeData> nodes_;
    std::map<std::string, std::size_t, std::less<>> indexOf_;
    World world_;
};

}  // namespace ravel
