// Stores how far the player has come: a record for every place on the map that is open. The game
// owns this object, and it is part of the save. Pointers to records stay valid until a save is
// loaded or a new game begins. Records of places that this version doesn't know stay in the save,
// but are never shown.
#pragma once

#include <deque>

#include "model/map/NodeRecord.h"

namespace ravel {

class CardDefinitions;
class GameData;
class LoadSave;
class Log;
class MapDefinitions;

class LevelsManager {
public:
    /// The name of the world map's list of records. A tower has a list of its own, under the
    /// tower's name.
    static constexpr std::string_view MAIN = "main";

    LevelsManager(Log& log, LoadSave& saves, const GameData& data, const MapDefinitions& places,
                  const CardDefinitions& cards);

    const MapDefinitions& definitions;
    /// Throws DataError if there is no such place.
    const NodeData& getLevelDataFile(std::string_view name) const;

    // ---- records

    /// Returns null if the place isn't open.
    NodeRecord* getLevelData(std::string_view name);
    const NodeRecord* getLevelData(std::string_view name) const;
    /// Returns the records of one list, in the order in which the places have opened. Returns
    /// nothing if there is no such list.
    std::vector<const NodeRecord*> getLevelsByType(std::string_view list = MAIN) const;
    /// Returns the records of this kind from all lists.
    std::vector<const NodeRecord*> getLevelsByLevelType(NodeKind kind) const;
    /// Returns the place that has opened last among those where the player can win stars but has
    /// none yet. Returns null if there is no such place.
    const NodeRecord* getLastLevel(std::string_view list = MAIN) const;

    /// Opens the place unless it is open already, and returns its record. If there is no such place
    /// or list, it logs a warning and returns null.
    NodeRecord* addLevel(std::string_view name, std::string_view list = MAIN);
    /// Opens the places that follow after an open place, in the same list. Returns those that were
    /// not open before.
    std::vector<std::string> addSuccessors(std::string_view name);
    /// Adds an empty list unless there is one of this name.
    void addLevelType(std::string_view list);
    /// Stores a result in the record of the same name. Stars and best results never decrease.
    void setLevelProgress(const NodeRecord& result);

    // ---- the last battle

    /// A copy of the record of the place where the last battle was fought. The result of a level is
    /// collected in this copy until `storeLastPlayed` is called. Other kinds of places change their
    /// own record directly.
    NodeRecord& lastPlayedLevel() { return lastPlayed_; }
    const NodeRecord& lastPlayedLevel() const { return lastPlayed_; }
    /// To be called when a battle starts at this place. If the result of an earlier battle isn't
    /// stored yet, it is stored first.
    void setLastPlayed(std::string_view name);
    /// Stores the stars and the mode that were won in the last battle, if there are any. Returns
    /// the places that they open.
    std::vector<std::string> storeLastPlayed();

    /// The place whose comic must be shown because its battle was won; empty if there is none. It
    /// is saved until the player has read the comic or begins another battle.
    std::string comicAfter;

    // ---- progress

    /// Returns the `progress` in the place's record, or 0 if the place isn't open.
    int getProgress(std::string_view name) const;
    /// True if the level, floor or island was won at least once, even if that isn't stored yet.
    bool isDone(std::string_view name) const;
    /// True if the condition of this name is met. `when` in data/map/world.json lists all
    /// conditions. Throws if there is no such condition.
    bool isConditionMet(const std::string& condition) const;
    int getProgressByLevelType(NodeKind kind) const;
    /// Returns the number of stars and modes that were won in levels, plus the number of stages
    /// that were won on islands.
    int getStars() const;
    std::vector<Card> cardsInForges() const;

private:
    struct List {
        std::string type;
        std::deque<NodeRecord> levels{};
        std::vector<std::shared_ptr<const nlohmann::json>> unknownPlaces{};
    };

    List* findList(std::string_view type);
    void write(nlohmann::json& record) const;
    void read(const nlohmann::json& record);
    std::optional<NodeRecord> readRecord(const nlohmann::json& stored) const;

    Log& log_;
    const GameData& data_;
    const CardDefinitions& cards_;
    std::deque<List> lists_;
    NodeRecord lastPlayed_;
};

}  // namespace ravel
