// How far the player has come: a record for every place that is open. The game owns it, and it is
// part of the save. Records stay where they are until the next load or new game. Those of places
// that this version has not are kept in the save, and never shown.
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
    /// The list of the world map. A tower's own map has a list under the tower's name.
    static constexpr std::string_view MAIN = "main";

    LevelsManager(Log& log, LoadSave& saves, const GameData& data, const MapDefinitions& places,
                  const CardDefinitions& cards);

    const MapDefinitions& definitions;
    /// Throws DataError if there is no such place.
    const NodeData& getLevelDataFile(std::string_view name) const;

    // ---- records

    /// Null while the place is not open.
    NodeRecord* getLevelData(std::string_view name);
    const NodeRecord* getLevelData(std::string_view name) const;
    /// In the order of their opening; none if there is no such list.
    std::vector<const NodeRecord*> getLevelsByType(std::string_view list = MAIN) const;
    /// Out of all lists.
    std::vector<const NodeRecord*> getLevelsByLevelType(NodeKind kind) const;
    /// The newest place that has stars to win and none yet; null if there is none.
    const NodeRecord* getLastLevel(std::string_view list = MAIN) const;

    /// Opens the place unless it is open, and answers its record. Null, with a warning, if there is
    /// no such place or list.
    NodeRecord* addLevel(std::string_view name, std::string_view list = MAIN);
    /// Opens what an open place leads to, in its list, and answers those that were not open yet.
    std::vector<std::string> addSuccessors(std::string_view name);
    /// Makes the list unless there is one.
    void addLevelType(std::string_view list);
    /// Merges a result into the record of its name.
    void setLevelProgress(const NodeRecord& result);

    // ---- the last battle

    /// The place of the last battle, as a copy of its record. A level's result is collected in this
    /// copy until `storeLastPlayed`; places of other kinds change their own record directly.
    NodeRecord& lastPlayedLevel() { return lastPlayed_; }
    const NodeRecord& lastPlayedLevel() const { return lastPlayed_; }
    /// When a battle starts there. A result that is still waiting is stored first.
    void setLastPlayed(std::string_view name);
    /// Stores the stars and the mode that wait, if any do, and answers the places that they open.
    std::vector<std::string> storeLastPlayed();

    /// The place whose comic is due, since its battle was won; empty if none is. It is saved until
    /// the player has read it or begins another battle.
    std::string comicAfter;

    // ---- progress

    /// 0 for a place that is not open.
    int getProgress(std::string_view name) const;
    /// Won at least once, even if the result is still waiting.
    bool isDone(std::string_view name) const;
    /// Whether a condition of `when` in data/map/world.json holds. Throws if there is none such.
    bool holds(const std::string& condition) const;
    int getProgressByLevelType(NodeKind kind) const;
    /// Stars and modes of levels, and stages of islands.
    int getStars() const;
    std::vector<Card> cardsInForges() const;

private:
    struct List {
        std::string type;
        std::deque<NodeRecord> levels{};
        std::vector<std::shared_ptr<const nlohmann::json>> strangers{};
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
