// What the player has done at one place on the map. Each kind of place uses only some of the
// fields, and only those are saved; `forEachField` in NodeSave.cpp lists them.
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

/// The `progress` and `mod` of a level as the map has last shown them.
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
    int progress = 0;  ///< stars of a level, 0 to 3; stages won on an island
    int mod = 0;       ///< the highest of the harder modes that was won; 0: none
    Seconds time = 0;  ///< a time of the game clock, mostly the end of a wait; 0: none
    int winCount = 0;  ///< wins in a row
    int level = 0;     ///< outpost: its next battle, from 1; event: battles won
    int counter = 0;   ///< chest and ladder: how many ads were watched
    bool isOpen = false;
    std::optional<Card> card{};  ///< what a forge is making

    // outpost
    Seconds runEnd = 0;  ///< until then the next day must be won; 0 in older saves
    int day = 1;
    int bestDay = 0;
    std::map<int, std::string> dayCards{};  ///< the cards that were shown face up, by day
    // arena: the best results so far
    int wave = 0;
    int score = 0;
    // event
    int zone = 1;  ///< 0 if the player had reached no zone when the gate opened
    std::vector<EventBattle> levels{};
    // tournament
    std::optional<int> rank{};
    // ladder and event: names of cards, one of which the player may still choose
    std::vector<std::string> offer{};
    // ladder
    std::vector<CardRecord> wonCards{};  ///< step by step; the chosen card follows the drawn ones
    // card shop
    std::vector<std::string> boughtCards{};
    int count = 0;  ///< how many cards on sale the player has seen
    // slot machine
    std::array<int, 3> positions{1, 1, 1};
    std::array<bool, 3> paidReels{};
    int coins = 0;
    bool isReady = true;

    /// True if the place is open, but the map hasn't shown that yet.
    bool isUnseen = false;
    /// For a level: what the map has shown of its progress, if the progress has changed since then.
    /// For a tournament: has a value if the map must open the tournament's window after a battle.
    /// The map clears this field when it has shown the news.
    std::optional<ShownWins> shown{};

    /// Fields saved by another version of the game. They are written back unchanged.
    std::shared_ptr<const nlohmann::json> unknown{};

    friend bool operator==(const NodeRecord&, const NodeRecord&) = default;
};

/// Returns the record of a place that opens at the time `now`.
NodeRecord getStartData(const NodeData& data, Seconds now);
/// Copies those fields from `result` to `stored` that can change at this kind of place. Stars and
/// best results never decrease. Only levels, arenas and outposts store their results with this
/// function; other kinds of places change their record directly.
void setProgressData(NodeRecord& stored, const NodeRecord& result);

}  // namespace ravel
