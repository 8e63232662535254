// What the player has done at one place of the map. Each kind of place uses a few of the fields,
// and only those are saved: `forEachField` in NodeSave.cpp lists them.
#pragma once

#include <array>
#include <map>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <vector>

#include "model/cards/Card.h"
#include "model/map/NodeKind.h"
#include "services/state/Calendar.h"

namespace ravel {

struct NodeData;

/// What the map shows of a level's `progress` and `mod`.
struct ShownWins {
    int progress = 0;
    int mod = 0;

    friend bool operator==(const ShownWins&, const ShownWins&) = default;
};

struct NodeRecord {
    struct EventBattle {
        int zone = 1;
        std::string level;

        friend bool operator==(const EventBattle&, const EventBattle&) = default;
    };

    std::string name;
    NodeKind type = NodeKind::level;
    int progress = 0;  ///< a level's stars, 0 to 3; an island's stages
    int mod = 0;       ///< harder modes won
    Seconds time = 0;  ///< of the game clock, mostly the end of a wait; 0: none
    int winCount = 0;  ///< wins in a row
    int level = 0;     ///< outpost: which of `levelsArray` comes next, from 1; event: battles won
    int counter = 0;   ///< chest and ladder: ads watched
    bool isOpen = false;
    std::optional<Card> card{};  ///< what a forge is making

    // outpost
    Seconds runEnd = 0;  ///< until then the next day must be won; 0 in older saves
    int day = 1;
    int bestDay = 0;
    std::map<int, std::string> dayCards{};  ///< prizes that were shown face up
    // arena: the best so far
    int wave = 0;
    int score = 0;
    // event
    int zone = 1;  ///< 0 if none was reached when the gate opened
    std::vector<EventBattle> levels{};
    // tournament
    std::optional<int> rank{};
    // ladder and event: names of cards, of which the player is still to pick one
    std::vector<std::string> offer{};
    // ladder
    std::vector<CardRecord> wonCards{};
    // card shop
    std::vector<std::string> boughtCards{};
    int count = 0;  ///< wares that the player has seen
    // slot machine
    std::array<int, 3> positions{1, 1, 1};
    std::array<bool, 3> paidReels{};
    int coins = 0;
    bool isReady = true;

    /// It has opened, and the map has not shown that yet.
    bool isUnseen = false;
    /// As the map has last shown the level, if that has changed. For a tournament: its battle is
    /// over, and the map has to open its window. Both wait in the save until that has happened.
    std::optional<ShownWins> shown{};

    /// Fields that another version of the game has saved. They are written back as they came.
    std::shared_ptr<const nlohmann::json> unknown{};

    friend bool operator==(const NodeRecord&, const NodeRecord&) = default;
};

/// The record of a place that opens now.
NodeRecord getStartData(const NodeData& data, Seconds now);
/// Takes over what a result may change, by the rule of the place's kind. Stars and bests never
/// fall. Only levels, arenas and outposts hand in results so; the others change their record.
void setProgressData(NodeRecord& stored, const NodeRecord& result);

}  // namespace ravel
