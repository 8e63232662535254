/*
 * Plays the quest slots and the key chest through a test game: battle events finish a quest, and
 * helpers then claim it, skip it or end its wait. The fixture trims the quests before it fills the
 * slots, so slot 2 starts with kill_gun_4 and has no successor. A test that needs a successor adds
 * it itself, and the point at which it does so decides what the slot may do next.
 */
#include "model/cards/CardTypes.h"
#include "model/quests/QuestBoard.h"
#include "services/events/BattleEvents.h"
#include "services/state/GameData.h"
#include "support/FewQuests.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

struct QuestBoard : testing::Test {
    QuestBoard() {
        keepOnly(tasks, "kill_gun_4");
        tasks.addDefaultTasks();
    }
    /// Sends the event that a battle sends for this quest.
    void finishSecondQuest() {
        ASSERT_EQ(game.tasks.slot(2)->data.name, "kill_gun_4");
        game.observer.dispatchEvent(KILL_GUN_4);
    }
    TestGame game;
    // Refers to a member of game, so it must be declared after it.
    TasksManager& tasks = game.tasks;
};

TEST_F(QuestBoard, PaysAQuestOnceAndThenRests) {
    // A claim before the quest is done pays nothing.
    claimQuest(game, 2);
    EXPECT_EQ(tasks.partsCount, 0);
    finishSecondQuest();
    EXPECT_EQ(stateOf(game, *tasks.slot(2)), SlotState::Done);
    claimQuest(game, 2);
    claimQuest(game, 2);
    EXPECT_EQ(tasks.partsCount, 2);
    EXPECT_EQ(stateOf(game, *tasks.slot(2)), SlotState::Empty)
        << "there is no other quest to wait for";

    // The claim has started a wait, so a newcomer doesn't enter the free slot at once.
    tasks.addTask("kill100Enemys");
    EXPECT_EQ(stateOf(game, *tasks.slot(2)), SlotState::Waiting);
    EXPECT_FALSE(tasks.isNewTask());
    endQuestWait(game, 2);
    EXPECT_EQ(tasks.slot(2)->data.name, "kill100Enemys");
    EXPECT_EQ(stateOf(game, *tasks.slot(2)), SlotState::Running);
}

TEST_F(QuestBoard, SkipsAQuestOnlyIfThereIsAnotherAndNotTwiceInARow) {
    EXPECT_FALSE(canSkip(game, 2));
    skipQuest(game, 2);
    EXPECT_EQ(tasks.slot(2)->data.name, "kill_gun_4");
    tasks.addTask("kill100Enemys");
    ASSERT_TRUE(canSkip(game, 2));
    skipQuest(game, 2);
    EXPECT_EQ(tasks.slot(2)->data.name, "kill100Enemys");
    // With a third quest in line, the skip just made is the only reason left to refuse.
    tasks.addTask("kill_minotaur");
    EXPECT_FALSE(canSkip(game, 2));
    EXPECT_EQ(tasks.partsCount, 0);
}

TEST_F(QuestBoard, WaitsNoLongerThanUsualEvenIfTheClockWasWrong) {
    const KeyChests& times = tasks.definitions.keyChests;
    finishSecondQuest();
    EXPECT_TRUE(isAnyCalling(game));
    // The claim happens a year ahead, so its wait would end a year late once the clock is back. It
    // must be cut to the usual length, counted from the present time.
    game.calendar.advance(365 * DAY);
    claimQuest(game, 2);
    tasks.addTask("kill100Enemys");
    game.calendar.advance(-365 * DAY);
    EXPECT_FALSE(tasks.isNewTask());
    game.calendar.advance(times.NEXT_TASK_READY_TIME);
    EXPECT_TRUE(tasks.isNewTask());
}

TEST_F(QuestBoard, AChestTakesItsKeysAndLeavesTheRest) {
    const std::vector<int>& keys = tasks.definitions.keyChests.maxPartsCounts;
    EXPECT_TRUE(openKeyChest(game).empty());
    // One part more than the price, so that exactly 1 remains.
    tasks.partsCount = keys[0] + 1;
    const int gems = game.data.gems();
    const std::vector<CardRecord> first = openKeyChest(game);
    EXPECT_EQ(first.size(), game.cardTypes.getDeck("chest_first_day").size() + 1)
        << "all that the first chest has, and one more card";
    EXPECT_GT(game.data.gems(), gems);
    EXPECT_EQ(tasks.partsCount, 1);
    EXPECT_EQ(tasks.currentChest, 2);
    EXPECT_EQ(tasks.getMaxPartsCount(), keys[1]);
    EXPECT_TRUE(openKeyChest(game).empty());
}

}  // namespace
}  // namespace ravel
