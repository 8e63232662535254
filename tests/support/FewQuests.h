// Keeps tests of quests apart from which of them a new game begins with.
#pragma once

#include "model/quests/TasksManager.h"

namespace ravel {

/// Drops the quests of a new game, but for that one.
inline void keepOnly(TasksManager& tasks, std::string_view name = {}) {
    for (const TaskDefinition& quest : tasks.definitions.newGame) {
        if (quest.name != name) tasks.removeTask(quest.name);
    }
}

}  // namespace ravel
