// The player's quests: those that are available, the three on the board, and those that are over.
// The keys that quests have paid are also counted here. This object listens to the events that
// unlock and finish quests, and reports achievements. The game owns it, and it is part of the save.
#pragma once

#include <array>
#include <map>
#include <nlohmann/json_fwd.hpp>

#include "model/quests/Quest.h"

namespace ravel {

class BackEndClient;
class DataSender;
class GameData;
class GamesService;
class LoadSave;
class Log;

class TasksManager {
public:
    TasksManager(Scope& scope, Log& log, Observer& observer, LoadSave& saves, const GameData& data,
                 DataSender& analytics, GamesService& gamesService, const BackEndClient& backEnd,
                 const TaskDefinitions& quests);

    const TaskDefinitions& definitions;

    // ---- available quests

    /// Returns the names of all available quests, including those on the board.
    const std::vector<std::string>& addedTasks() const { return addedTasks_; }
    /// Quests that are over because they were claimed, skipped or, with `isEnded`, finished. They
    /// never come back.
    const std::vector<std::string>& tasksDone() const { return tasksDone_; }
    /// Makes a quest available. Does nothing if it is available or over already.
    void addTask(const std::string& name);
    /// Ends a quest that was skipped, without reporting an achievement.
    void removeTask(std::string name);
    /// Ends a quest that the player has completed, and reports its achievement.
    void removeComplettedTask(const std::string& name);
    /// Reports again the achievements of all quests that are over, even of skipped ones. For use
    /// after a sign-in.
    void checkAchievements();

    // ---- the board

    /// Returns the quest of this level on the board, or null if there is none. Only quests on the
    /// board count events, except for quests with `isEnded`.
    Quest* slot(int level) const { return slots_.at(level - 1).get(); }
    /// Returns the quest with this name, or null if it isn't on the board.
    Quest* getCurrentTask(std::string_view name) const;
    /// Returns the next quest for this slot that is available and can be done now, or null if there
    /// is none.
    const TaskDefinition* getNextTask(int level) const;
    /// Puts the next quest into the slot. If there is no next quest, returns false and changes
    /// nothing.
    bool setNextTask(int level);
    /// To be called when the board is opened. Fills empty slots, and replaces quests that can't be
    /// done now.
    void addDefaultTasks();
    /// Replaces claimed quests whose wait is over. Returns true if at least one quest was replaced.
    bool isNewTask();

    // ---- keys

    int partsCount = 0;  ///< the keys that the player has
    int currentChest = 1;
    /// Returns how many keys open this chest. Chests are counted from 1.
    int getMaxPartsCount(int chest) const;
    int getMaxPartsCount() const { return getMaxPartsCount(currentChest); }

private:
    bool isPossible(const TaskDefinition& quest) const;
    void addAchievement(const std::string& name);
    bool isAddedOrDone(const std::string& name) const;
    Scope& renewListeners(const TaskDefinition& quest);
    void addTasksListeners();
    const TaskDefinition* findOrWarn(const std::string& name) const;

    void clear();
    void reset();
    void write(nlohmann::json& record) const;
    void read(const nlohmann::json& record);

    Scope& scope_;
    Log& log_;
    Observer& observer_;
    const GameData& data_;
    DataSender& analytics_;
    GamesService& gamesService_;
    const BackEndClient& backEnd_;

    std::vector<std::string> addedTasks_;
    std::vector<std::string> tasksDone_;
    std::array<std::unique_ptr<Quest>, TASK_LEVELS> slots_;
    /// For each quest: the listeners that unlock it or, once it is available, the listeners that
    /// finish it.
    std::map<std::string, Scope> listening_;
};

}  // namespace ravel
