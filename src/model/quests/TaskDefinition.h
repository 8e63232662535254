// What quests ask for, as data/quests/quests.json tells it. An event or a fact that does not exist
// is a DataError: its quest could never be finished.
#pragma once

#include "services/events/Observer.h"

namespace ravel {

class Record;

/// The rows of the board.
inline constexpr int TASK_LEVELS = 3;

struct EventSpec {
    NamedEvent event;
    Facts params{};
    int count = 1;

    bool matches(const Facts* facts) const;
};

/// For whatever an event starts.
EventSpec readTrigger(const Record& name, const std::optional<Record>& params);

struct TaskDefinition {
    std::string name;
    int level = 1;
    int maxCount = 1;
    std::vector<EventSpec> events{};
    std::vector<EventSpec> noEvents{};       ///< any of them fails the quest
    std::optional<EventSpec> updateEvent{};  ///< none: a failed quest starts afresh at once
    bool isEnded = false;                    ///< a deed done once: also counts while it waits
    bool needsServer = false;                ///< can't be done while there is none
    std::optional<EventSpec> addEvent{};
};

/// What the keys of quests open, and the waits of the board.
struct KeyChests {
    struct Draw {
        std::string deck;
        std::optional<int> count;
        bool isAll = false;
    };
    std::vector<int> maxPartsCounts;  ///< the last holds for all later chests
    std::vector<Draw> first, later;
    /// Seconds until the next quest takes the place of a claimed one.
    int NEXT_TASK_READY_TIME = 0;
    /// Seconds until a quest that has taken the place of a skipped one can be skipped itself.
    int NEXT_TASK_SKIP_TIME = 0;
    int RESET_TASK_GEMS = 0;  ///< the price of skipping a quest
};

struct TaskDefinitions {
    explicit TaskDefinitions(const std::string& dataFolder);
    TaskDefinitions(const Record& quests, const Record& chests);

    /// Null if there is no such quest.
    const TaskDefinition* find(std::string_view name) const;

    std::vector<TaskDefinition> newGame, autoUnlock;
    std::vector<TaskDefinition> spare;  ///< never offered
    KeyChests keyChests;
    /// The quests that the games service knows.
    std::vector<std::string> achievements;
};

}  // namespace ravel
