// The player's quests: those that are available, the three on the board, and those that are over;
// also the keys that quests have paid. This object listens to the events that unlock and finish
// quests, and reports achievements. The game owns it, and it is part of the save.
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

    // ---- available quests. Those on the board are among them.

    const std::vector<std::string>& addedTasks() const { return addedTasks_; }
    /// Quests that were claimed, skipped, or finished before they reached the board. They never
    /// return.
    const std::vector<std::string>& tasksDone() const { return tasksDone_; }
    /// Makes a quest available, unless it is already or is over.
    void addTask(const std::string& name);
    /// Ends a quest that was skipped. It earns no achievement.
    void removeTask(std::string name);
    /// Ends a quest that was claimed. It earns its achievement.
    void removeComplettedTask(const std::string& name);
    /// Reports all quests that are over as achievements again, skipped ones, too. For use after a
    /// sign-in.
    void checkAchievements();

    // ---- the board. Slot n has a quest of level n. Only quests on the board count events, except
    // for those with `isEnded`.

    /// Returns null if the slot is empty.
    Quest* slot(int level) const { return slots_.at(level - 1).get(); }
    /// Returns null if the quest isn't on the board.
    Quest* getCurrentTask(std::string_view name) const;
    /// Returns the next available quest that can be done now, or null if there is none.
    const TaskDefinition* getNextTask(int level) const;
    /// Puts the next quest into the slot. If there is none, returns false and changes nothing.
    bool setNextTask(int level);
    /// Called when the board is opened: fills empty slots, and replaces quests that can't be done
    /// now.
    void addDefaultTasks();
    /// Replaces claimed quests whose wait is over. Returns true if there was another quest for one.
    bool isNewTask();

    // ---- keys

    int partsCount = 0;  ///< the keys that the player has
    int currentChest = 1;
    /// Returns the keys that open a chest. Chests count from 1.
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
    /// For each quest, the listeners that unlock it or, once it is available, those that finish it.
    std::map<std::string, Scope> listening_;
};

}  // namespace ravel
