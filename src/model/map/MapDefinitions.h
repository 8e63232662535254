// All of data/map but its decorations, read once and never changed. Every prize in it is sure to
// make a card.
#pragma once

#include "engine/Record.h"
#include "model/map/NodeData.h"

namespace ravel {

class CardTypes;

/// On the player's progress: each of the places that it names must be so.
struct MapCondition {
    std::optional<std::string> done, notDone, unlocked;
};

/// The map as a whole.
struct World {
    std::string lastLevel;  ///< where the road stops; it is never played
    std::vector<std::string> previews;
    std::vector<Vec2> clearPoints;
    /// Points of each land.
    std::map<std::string, std::vector<Vec2>> countries;
    std::string music, rainMusic;
    std::map<std::string, MapCondition> when;
    std::vector<int> SLOTS_STARS_OPEN;
    Seconds MAR_RESET_ITEMS_TIME = 0;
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
