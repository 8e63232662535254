// The quest board: three quests with their rewards, and the keys that the player has collected for
// the next chest. `QuestBoard.h` changes and saves the quests; this window only shows them.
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
    /// For each level: whether an ad was available when the wait for the next quest was first
    /// shown. Empty if the slot isn't waiting.
    std::array<std::optional<bool>, TASK_LEVELS> isAdOffered_;
    Ref<Group> rows_, keys_;
};

}  // namespace ravel
