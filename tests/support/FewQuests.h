// Makes tests of quests independent of the quests with which a new game begins.
#pragma once

#include "model/quests/TasksManager.h"

namespace ravel {

/// Removes the quests with which a new game begins, except the one of that name.
inline void keepOnly(TasksManager& tasks, std::string_view name = {}) {
    for (const TaskDefinition& quest : tasks.definitions.newGame) {
        if (quest.name != name) tasks.removeTask(quest.name);
    }
}

}  // namespace ravel
