// The quest board: three quests, what they pay, and the keys that have been collected for the next
// chest. All that it does is done and saved by `QuestBoard.h`; a row is only shown anew.
#pragma once

#include "model/quests/TaskDefinition.h"
#include "ui/Room.h"

namespace ravel {

class TasksMenu final : public Room {
public:
    explicit TasksMenu(Game& game);

private:
    void showRows();
    void showKeys();
    void openChest();
    void onClose() override;

    float rowWidth_ = 0;
    /// Whether there was a film as each quest's wait came into view.
    std::array<std::optional<bool>, TASK_LEVELS> isAdOffered_;
    Ref<Group> rows_, keys_;
};

}  // namespace ravel
