// The definitions of quests in data/quests/quests.json. Reading throws a DataError if a quest names
// an unknown event or fact, since the player could never finish it.
#pragma once

#include "services/events/Observer.h"

namespace ravel {

class Record;

/// The board has a row for each level of quests: 1, 2 and 3.
inline constexpr int TASK_LEVELS = 3;

struct EventSpec {
    NamedEvent event;
    Facts neededFacts{};  ///< the facts that the event must have
    int count = 1;

    bool matches(const Facts* facts) const;
};

/// Reads the name of an event that triggers something, and the facts that the event must have.
EventSpec readTrigger(const Record& name, const std::optional<Record>& neededFacts);

struct TaskDefinition {
    std::string name;
    int level = 1;
    int maxCount = 1;
    std::vector<EventSpec> events{};
    std::vector<EventSpec> noEvents{};  ///< any of them fails the quest
    /// The event that restarts the quest. If it is empty, the quest restarts as soon as it fails.
    std::optional<EventSpec> updateEvent{};
    bool isEnded = false;  ///< can be done only once, so it also counts before it is on the board
    bool needsServer = false;  ///< can't be done without a server
    std::optional<EventSpec> addEvent{};
};

/// The chests that players open with the keys from quests, and the waits of the quest board.
struct KeyChests {
    struct Draw {
        std::string deck;
        std::optional<int> count;
        bool isAll = false;
    };
    /// The number of keys for the first chest, the second chest and so on. Chests for which there
    /// is no number cost as much as the last of these.
    std::vector<int> maxPartsCounts;
    std::vector<Draw> first, later;
    /// Seconds until the next quest replaces a claimed one.
    int NEXT_TASK_READY_TIME = 0;
    /// Seconds until a quest that has replaced a skipped one can be skipped itself.
    int NEXT_TASK_SKIP_TIME = 0;
    int RESET_TASK_GEMS = 0;  ///< the price of skipping a quest, in gems
};

struct TaskDefinitions {
    explicit TaskDefinitions(const std::string& dataFolder);
    TaskDefinitions(const Record& quests, const Record& chests);

    /// Null if there is no such quest.
    const TaskDefinition* find(std::string_view name) const;

    std::vector<TaskDefinition> newGame, autoUnlock;
    std::vector<TaskDefinition> spare;  ///< never offered
    KeyChests keyChests;
    /// The quests that are also achievements of the games service.
    std::vector<std::string> achievements;
};

}  // namespace ravel
