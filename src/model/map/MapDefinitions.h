// All of data/map but its decorations, read once and never changed. Every prize in it is sure to
// make a card.
#pragma once

#include "engine/Record.h"
#include "model/map/NodeData.h"

namespace ravel {

class CardTypes;

/// Holds if the place `done` is won, `notDone` isn't, and `unlocked` is open. What it doesn't name
/// doesn't count.
struct MapCondition {
    std::optional<std::string> done, notDone, unlocked;
};

/// The map as a whole.
struct World {
    std::string lastLevel;  ///< where the road stops; it is never played
    /// The place that the first win opens. Until the player has seen it, the map is new to him.
    std::string firstGoal;
    std::vector<std::string> previews;  ///< places that are shown from the start, locked
    std::vector<Vec2> clearPoints;      ///< where there is never a cloud
    std::string music, rainMusic;
    std::map<std::string, MapCondition> when;
    std::vector<int> SLOTS_STARS_OPEN;
    Seconds MAR_RESET_ITEMS_TIME = 0;  ///< until a gem that was found on the map comes back
    Seconds RATE_GAME_TIME = 0;
};

class MapDefinitions {
public:
    MapDefinitions(const std::string& dataFolder, const CardTypes& cardTypes);

    /// Null if there is no such place.
    const NodeData* find(std::string_view name) const;
    /// Throws DataError if there is none.
    const NodeData& get(std::string_view name) const;
    /// The battles come first, in the order of the journey.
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
