/*
 * Turns the player's actions at the board into changes of TasksManager, analytics records and
 * events. When a quest's count is full, claimQuest adds keys and leaves the claimed quest in its
 * slot; after the wait, isNewTask puts the next one there. The meaning of `timer` depends on
 * `isDone`: for a claimed quest it ends the wait for the next one, otherwise it ends the ban on
 * skipping. openKeyChest spends the keys.
 */
#include "model/quests/QuestBoard.h"

#include "model/Draws.h"
#include "model/Game.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/quests/TasksManager.h"
#include "services/analytics/DataSender.h"
#include "services/events/QuestEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

bool isWaiting(const Game& game, const Quest& quest) { return quest.timer > game.data.getTime(); }

Deck drawKeyChest(Game& game) {
    const KeyChests& chests = game.tasks.definitions.keyChests;
    const bool isFirstChest = game.tasks.currentChest == 1;
    const std::vector<KeyChests::Draw>& draws = isFirstChest ? chests.first : chests.later;
    Deck names;
    for (const KeyChests::Draw& draw : draws) {
        const Deck& deck = game.cardTypes.getDeck(draw.deck);
        // `isAll` wins over `count`, and a draw with neither takes one card.
        const int count = draw.isAll ? static_cast<int>(deck.size()) : draw.count.value_or(1);
        const Deck drawn = getCardsByArray(game, deck, count).names;
        names.insert(names.end(), drawn.begin(), drawn.end());
    }
    return names;
}

}  // namespace

SlotState stateOf(const Game& game, const Quest& quest) {
    if (quest.isDone) {
        // A claimed quest whose wait is over is also Empty, until isNewTask replaces it.
        const bool hasNext = isWaiting(game, quest) && game.tasks.getNextTask(quest.data.level);
        return hasNext ? SlotState::Waiting : SlotState::Empty;
    }
    const bool isFinished = quest.count() >= quest.data.maxCount;
    return isFinished ? SlotState::Done : SlotState::Running;
}

bool canSkip(const Game& game, int level) {
    const Quest* quest = game.tasks.slot(level);
    return quest && !isWaiting(game, *quest) && game.tasks.getNextTask(level);
}

bool isAnyCalling(const Game& game) {
    for (int level = 1; level <= TASK_LEVELS; ++level) {
        const Quest* quest = game.tasks.slot(level);
        if (!quest) continue;
        const bool canBeClaimed = stateOf(game, *quest) == SlotState::Done;
        if (canBeClaimed && !isWaiting(game, *quest)) return true;
    }
    return false;
}

void claimQuest(Game& game, int level) {
    TasksManager& tasks = game.tasks;
    Quest* quest = tasks.slot(level);
    // A claimed quest is no longer Done, so a second claim gives no keys. The timer isn't checked,
    // so a replacement that is finished during its skip ban can still be claimed.
    if (!quest || stateOf(game, *quest) != SlotState::Done) return;
    const std::string name = quest->data.name;
    quest->timer = game.data.getTime() + tasks.definitions.keyChests.NEXT_TASK_READY_TIME;
    quest->isDone = true;
    game.analytics.send(DataSender::TASK_GETTED, {{"name", name}, {"level", level}});
    tasks.removeComplettedTask(name);
    tasks.partsCount += level;
    if (isChestPaid(game))
        game.analytics.send(DataSender::QUESTS_CHEST_READY, {{"chest", tasks.currentChest}});
    game.observer.dispatchEvent(TASK_GET, {name, level});
}

void skipQuest(Game& game, int level) {
    TasksManager& tasks = game.tasks;
    // Checked before anything is removed. Without a next quest, setNextTask would leave the slot
    // as it is, and `replacement` would be the skipped quest itself.
    if (!tasks.slot(level) || !tasks.getNextTask(level)) return;
    const std::string name = tasks.slot(level)->data.name;
    game.analytics.send(DataSender::TASK_SKIPED, {{"name", name}, {"level", level}});
    tasks.removeTask(name);
    tasks.setNextTask(level);
    Quest* replacement = tasks.slot(level);
    replacement->timer = game.data.getTime() + tasks.definitions.keyChests.NEXT_TASK_SKIP_TIME;
    game.observer.dispatchEvent(TASK_RESET, {name, level});
}

void endQuestWait(Game& game, int level) {
    Quest* quest = game.tasks.slot(level);
    if (!quest || !quest->isDone) return;
    quest->timer = game.data.getTime();
    // Sent before isNewTask, which may destroy `quest`.
    game.observer.dispatchEvent(TASK_TIME_OUT, {quest->data.name, level});
    game.tasks.isNewTask();
}

bool isChestPaid(const Game& game) {
    return game.tasks.partsCount >= game.tasks.getMaxPartsCount();
}

std::vector<CardRecord> openKeyChest(Game& game) {
    TasksManager& tasks = game.tasks;
    if (!isChestPaid(game)) return {};
    const SaveScope oneSave(game.saves);
    const std::vector<CardRecord> prizes = game.cardTypes.getCards(drawKeyChest(game));
    game.analytics.send(DataSender::QUESTS_CHEST_OPENED, {{"chest", tasks.currentChest}});
    // Keys beyond the price stay: with 7 keys and a price of 5, 2 are left for the next chest. The
    // draw above must come before `currentChest` goes up, since drawKeyChest chooses its list by
    // that number.
    tasks.partsCount -= tasks.getMaxPartsCount();
    ++tasks.currentChest;
    game.cards.grantCards(prizes);
    return prizes;
}

}  // namespace ravel
