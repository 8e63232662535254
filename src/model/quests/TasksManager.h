// The player's quests: those on offer, the three on the board, those that are over, and the keys
// that they have paid. It hears by itself what unlocks and what finishes a quest, and reports
// achievements. The game owns it, and it is part of the save.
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

    // ---- the pool. A quest stays in it while it is on the board.

    const std::vector<std::string>& addedTasks() const { return addedTasks_; }
    /// Claimed, skipped, or done before it reached the board; never offered again.
    const std::vector<std::string>& tasksDone() const { return tasksDone_; }
    /// Offers it, unless it is on offer or over.
    void addTask(const std::string& name);
    /// The quest was skipped: it is over, and earns nothing.
    void removeTask(std::string name);
    /// The quest was claimed: it is over, and earns its achievement.
    void removeComplettedTask(const std::string& name);
    /// After a sign-in: reports all that are over once more.
    void checkAchievements();

    // ---- the board. Only a quest in its slot counts; slot n takes quests of level n.

    /// Null while it is empty.
    Quest* slot(int level) const { return slots_.at(level - 1).get(); }
    /// Null if no slot holds it.
    Quest* getCurrentTask(std::string_view name) const;
    /// Null if none waits that can be done now.
    const TaskDefinition* getNextTask(int level) const;
    /// False if none waits; the slot then keeps what it has.
    bool setNextTask(int level);
    /// Fills the empty slots: all of them when the board is first opened, and later those whose
    /// quest can't be done now.
    void addDefaultTasks();
    /// Replaces the claimed quests whose wait is over, and answers whether there was one to
    /// replace.
    bool isNewTask();

    // ---- keys

    int partsCount = 0;  ///< the keys that the player has
    int currentChest = 1;
    /// The keys that open a chest; the first chest is 1.
    int getMaxPartsCount(int chest) const;
    int getMaxPartsCount() const { return getMaxPartsCount(currentChest); }

private:
    bool isPossible(const TaskDefinition& quest) const;
    void addAchievement(const std::string& name);
    bool isAddedOrDone(const std::string& name) const;
    Scope& listenAnew(const TaskDefinition& quest);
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
    /// By quest: for its unlocking, or, once it is in the pool, for its deed.
    std::map<std::string, Scope> listening_;
};

}  // namespace ravel
