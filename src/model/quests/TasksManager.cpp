/*
 * Keeps the player's quests from unlocking to completion, and stores them in the save. addTask
 * puts a name into the pool `addedTasks_`, getNextTask picks the first suitable one for a level,
 * and setNextTask makes a Quest of it in that level's slot. The name stays in the pool while the
 * quest is on the board. removeTask moves it to `tasksDone_`, which keeps it from being added
 * again. `listening_` has a scope by quest name, used first for the unlocking event and then for a
 * goal that counts before the quest's turn.
 */
#include "model/quests/TasksManager.h"

#include "engine/Log.h"
#include "services/analytics/DataSender.h"
#include "services/events/QuestEvents.h"
#include "services/online/BackEndClient.h"
#include "services/outside/GamesService.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {

TasksManager::TasksManager(Scope& scope, Log& log, Observer& observer, LoadSave& saves,
                           const GameData& data, DataSender& analytics, GamesService& gamesService,
                           const BackEndClient& backEnd, const TaskDefinitions& quests)
    : definitions(quests),
      scope_(scope),
      log_(log),
      observer_(observer),
      data_(data),
      analytics_(analytics),
      gamesService_(gamesService),
      backEnd_(backEnd) {
    gamesService.achievements = quests.achievements;
    // `isRestless` is true during battles, because the quests then change with every blow.
    saves.addSection({.write = [this](Json& record) { write(record); },
                      .read = [this](const Json& record) { read(record); },
                      .newGame = [this] { reset(); },
                      .isRestless = [&data] { return data.isGame; }});
    // Reports the quest as soon as it is finished. Claiming it reports it again through
    // removeComplettedTask, so unlock can get the same name more than once.
    observer.addEventListener(scope, TASK_DONE, [this](const std::string& name) {
        analytics_.send(DataSender::TASK_DONE, {{"task", name}});
        addAchievement(name);
    });
}

// ---- the pool

void TasksManager::addTask(const std::string& name) {
    const TaskDefinition* quest = findOrWarn(name);
    // Names in `tasksDone_` are refused too, so a claimed or skipped quest can't return.
    if (!quest || isAddedOrDone(name)) return;
    addedTasks_.push_back(name);
    Scope& listeners = renewListeners(*quest);
    // A quest with `isEnded` can be done only once, perhaps before it is on the board. So it counts
    // at once; other quests count only on the board.
    const bool countsBeforeItsTurn = quest->isEnded;
    if (countsBeforeItsTurn) {
        // Waits for one round of the events, after which the quest can be done without ever having
        // had a slot. This progress isn't saved, so it starts from zero after loading.
        taskCheck(listeners, observer_, quest->events,
                  [this, quest] { removeComplettedTask(quest->name); });
    }
}

// Takes the name by value, because a reference could point to an element of the lists that change
// here.
void TasksManager::removeTask(std::string name) {
    listening_.erase(name);
    std::erase(addedTasks_, name);
    // The name has just left the pool, so this check only keeps it from entering `tasksDone_`
    // twice.
    if (!isAddedOrDone(name)) tasksDone_.push_back(std::move(name));
}

void TasksManager::removeComplettedTask(const std::string& name) {
    addAchievement(name);
    removeTask(name);
}

void TasksManager::checkAchievements() {
    for (const std::string& name : tasksDone_) addAchievement(name);
}

void TasksManager::addAchievement(const std::string& name) {
    gamesService_.unlock(name);
    log_.info("Achievement name = " + name);
}

bool TasksManager::isAddedOrDone(const std::string& name) const {
    const bool isAdded = std::ranges::count(addedTasks_, name) > 0;
    const bool isDone = std::ranges::count(tasksDone_, name) > 0;
    return isAdded || isDone;
}

Scope& TasksManager::renewListeners(const TaskDefinition& quest) {
    // Without this, try_emplace would return the old scope with its listeners still in it.
    listening_.erase(quest.name);
    return listening_.try_emplace(quest.name, scope_).first->second;
}

// A new quest is added immediately, so that it is saved together with the event that unlocked it.
// That event can't finish the quest as well, since new listeners only get later events.
void TasksManager::addTasksListeners() {
    for (const TaskDefinition& quest : definitions.autoUnlock) {
        // Checked before renewListeners, which would otherwise drop the goal listeners of a quest
        // that is already in the pool.
        if (!quest.addEvent || isAddedOrDone(quest.name)) continue;
        taskEvent(renewListeners(quest), observer_, *quest.addEvent,
                  [this, &quest] { addTask(quest.name); });
    }
}

const TaskDefinition* TasksManager::findOrWarn(const std::string& name) const {
    const TaskDefinition* quest = definitions.find(name);
    if (!quest) log_.warning("There is no quest " + name);
    return quest;
}

// ---- the board

bool TasksManager::isPossible(const TaskDefinition& quest) const {
    return !quest.needsServer || backEnd_.isOk();
}

Quest* TasksManager::getCurrentTask(std::string_view name) const {
    for (const auto& quest : slots_) {
        if (quest && quest->data.name == name) return quest.get();
    }
    return nullptr;
}

// Offers quests in the order in which they were added. One that isn't possible now is passed over
// but stays in the pool.
const TaskDefinition* TasksManager::getNextTask(int level) const {
    for (const std::string& name : addedTasks_) {
        // Not null, because addTask lets only defined names into the pool.
        const TaskDefinition* quest = definitions.find(name);
        if (quest->level == level && isPossible(*quest) && !getCurrentTask(name)) return quest;
    }
    return nullptr;
}

bool TasksManager::setNextTask(int level) {
    const TaskDefinition* next = getNextTask(level);
    if (!next) {
        analytics_.send(DataSender::TASK_NO_MORE, {{"level", level}});
        return false;
    }
    // Destroys the slot's previous quest, so pointers to it become invalid. The new quest's timer
    // is 0, so it can be skipped at once unless the caller sets the timer, as skipQuest does.
    slots_.at(level - 1) = std::make_unique<Quest>(scope_, observer_, *next);
    analytics_.send(DataSender::TASK_ADDED, {{"name", next->name}, {"level", level}});
    return true;
}

void TasksManager::addDefaultTasks() {
    for (int level = 1; level <= TASK_LEVELS; ++level) {
        const Quest* quest = slot(level);
        const bool isFinished = quest && quest->count() >= quest->data.maxCount;
        // A quest that can't go on without the server gives way to another one. It stays in the
        // pool and can come back, but with a count of 0. Finished quests are kept, and claimed
        // ones are left to isNewTask.
        const bool isStuck = quest && !isFinished && !isPossible(quest->data);
        if (!quest || isStuck) setNextTask(level);
    }
}

bool TasksManager::isNewTask() {
    bool isChanged = false;
    for (int level = 1; level <= TASK_LEVELS; ++level) {
        Quest* quest = slot(level);
        if (!quest) continue;
        const KeyChests& times = definitions.keyChests;
        const Seconds longestWait =
            quest->isDone ? times.NEXT_TASK_READY_TIME : times.NEXT_TASK_SKIP_TIME;
        // `waitLeft` is called for every quest, because it also corrects the timer if the clock was
        // set back.
        const bool isWaitOver = data_.timers.waitLeft(quest->timer, longestWait) == 0;
        // If there is no next quest, the claimed one stays in its slot, and each later call tries
        // again.
        if (isWaitOver && quest->isDone) isChanged |= setNextTask(level);
    }
    return isChanged;
}

int TasksManager::getMaxPartsCount(int chest) const {
    const std::vector<int>& counts = definitions.keyChests.maxPartsCounts;
    // With the counts 3, 5 and 8, chest 2 costs 5, and chest 7 is clamped to 3 and costs 8.
    return counts[std::clamp(chest, 1, static_cast<int>(counts.size())) - 1];
}

// ---- the save

void TasksManager::clear() {
    slots_ = {};
    listening_.clear();
    addedTasks_.clear();
    tasksDone_.clear();
    partsCount = 0;
    currentChest = 1;
}

void TasksManager::reset() {
    clear();
    for (const TaskDefinition& quest : definitions.newGame) addTask(quest.name);
    addTasksListeners();
}

void TasksManager::write(Json& record) const {
    Json& stored = objectAt(record, "tasks");
    stored["addedTasks"] = addedTasks_;
    stored["tasksDone"] = tasksDone_;
    stored["currentChest"] = currentChest;
    stored["partsCount"] = partsCount;
    Json& board = stored["tasks"];
    // Starts from an empty list, since push_back would add to entries that are already in the
    // record.
    board = Json::array();
    // Empty slots leave no entry, so the position of an entry doesn't tell its level. `count`
    // holds only complete rounds; a round in progress starts again after loading.
    for (const auto& quest : slots_) {
        if (!quest) continue;
        board.push_back({{"name", quest->data.name},
                         {"count", quest->count()},
                         {"timer", quest->timer},
                         {"isDone", quest->isDone}});
    }
}

void TasksManager::read(const Json& record) {
    const Json& stored = member(record, "tasks");
    if (!stored.is_object()) return reset();
    clear();
    // Must come before the calls of addTask, so that a name in both lists counts as done.
    tasksDone_ = textsAt(stored, "tasksDone");
    for (const std::string& name : textsAt(stored, "addedTasks")) addTask(name);
    currentChest = std::max(valueOr(stored, "currentChest", 1), 1);
    partsCount = std::max(valueOr(stored, "partsCount", 0), 0);
    // Each quest is put into the slot of its level. An invalid entry therefore doesn't move other
    // quests to a wrong slot.
    for (const Json& entry : entries(stored, "tasks")) {
        const TaskDefinition* data = findOrWarn(valueOr<std::string>(entry, "name", ""));
        if (!data) continue;
        // The count is limited in case it doesn't fit the definition: a stored 8 with a `maxCount`
        // of 5 becomes 5, and the quest is finished.
        auto quest = std::make_unique<Quest>(
            scope_, observer_, *data, std::clamp(valueOr(entry, "count", 0), 0, data->maxCount));
        quest->timer = valueOr<Seconds>(entry, "timer", 0);
        quest->isDone = valueOr(entry, "isDone", false);
        // If two entries have the same level, the later one stays.
        slots_.at(data->level - 1) = std::move(quest);
    }
    addTasksListeners();
}

}  // namespace ravel
