/*
 * Builds an island's start window from two groups that are rebuilt independently: one for the wins
 * in a row, one for the next stage with its picture, prizes and start button or wait. The stage
 * group is drawn from the `progress` of the player's record, so code that changes this number has
 * to call `showStage` afterwards. Starting for energy and paying to end the wait both lead to
 * `prepareIsland`. Opening, starting, paying, watching films and closing are reported to
 * analytics.
 */
#include "screens/sidebattles/StartPudgeMenu.h"

#include "model/levels/LevelDefinitions.h"
#include "model/map/IslandRuns.h"
#include "model/map/LevelsManager.h"
#include "screens/map/SkipWait.h"
#include "screens/sidebattles/PrizeStrip.h"
#include "screens/sidebattles/TesterRow.h"
#include "screens/sidebattles/WinCounter.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/state/GameData.h"

namespace ravel {

StartPudgeMenu::StartPudgeMenu(Game& game, const NodeData& island) : StartBattleMenu(game, island) {
    addDescription(WinLayout::DESCRIPTION_Y, 64);
    showStreak();
    showStage();
    game.analytics.send(DataSender::PUDGE_OPEN);
}

void StartPudgeMenu::showStreak() {
    const Combo& combo = levelData.as<node::Island>().combo;
    // An island without chests gets no counter and no tester row, so `longestStreak` is not asked
    // about an empty combo here or in `addTesterRow`.
    if (combo.empty()) return;
    if (streak_) streak_->removeSelf();
    streak_ = body->add<Group>();
    streak_->addAt<WinCounter>({RIGHT_COLUMN, WinLayout::STREAK_Y}, game,
                               islandStreak(game, levelData), longestStreak(combo), combo);
    if (game.flags.isTest) addTesterRow();
}

void StartPudgeMenu::showStage() {
    if (stage_) stage_->removeSelf();
    stage_ = body->add<Group>();
    addPicture(*stage_, nextOf(levelData.as<node::Island>().levelsArray,
                               recordOf(game, levelData).progress));
    showWinPrices();
    showStartOrWait();
}

void StartPudgeMenu::showWinPrices() {
    std::vector<PrizeStrip::Note> notes;
    const int won = game.levels.getLevelData(levelData.name)->progress;
    // `progress` counts the stages won, while stages are numbered from 1 and `win` from 0. With 2
    // of 5 stages won, the strip shows days 3, 4 and 5, and day 3 takes its prizes from `win[2]`.
    // Once all are won, the strip has no notes.
    for (int stage = won + 1; stage <= std::ssize(levelData.win); ++stage) {
        notes.push_back(
            {game.texts.getText("day", {stage}), samplePrizes(game, levelData.win[stage - 1])});
        if (game.flags.isTest) notes.back().onTap = [this, stage] { chooseStage(stage); };
    }
    stage_->addAt<PrizeStrip>({0, WinLayout::STRIP_Y}, game, WinLayout::STRIP_WIDTH,
                              PrizeNote::Kind::Stage, std::move(notes));
}

void StartPudgeMenu::showStartOrWait() {
    // A won island gets neither a button nor a wait. The wait calls this method again when it is
    // over, and the start button then joins the same `stage_`, without redrawing the picture and
    // the prizes.
    if (isIslandWon(game, levelData)) return;
    if (islandWait(game, levelData) > 0) return showWait();
    addStart(*stage_, {0, FOOT}, [this] {
        startForEnergy([this] {
            const int progress = game.levels.getLevelData(levelData.name)->progress;
            prepareIsland(game, levelData);
            game.analytics.send(DataSender::PUDGE_START, {{"progress", progress}});
        });
    });
}

void StartPudgeMenu::showWait() {
    const SkipWait::Look look{.countdown = {RIGHT_COLUMN, WinLayout::TIME_Y},
                              .buttonsY = FOOT,
                              .text = game.texts.getText("b_start"),
                              .placement = "Rew_" + levelData.name};
    const auto filmSeen = [this](int count) {
        game.analytics.send(
            DataSender::PUDGE_ADS,
            {{"count", count}, {"level", levelData.name}, {"gems", game.data.gems()}});
    };
    stage_->add<SkipWait>(game, levelData, ISLAND_WAIT, look,
                          SkipWait::Answers{.pay = [this] { eventContinue(); },
                                            .filmSeen = filmSeen,
                                            .over = [this] { showStartOrWait(); }});
}

void StartPudgeMenu::eventContinue() {
    const auto quote = [this]() -> std::optional<Price> {
        // Once the wait has run out there is nothing left to pay for, so no price is given.
        if (islandWait(game, levelData) == 0) return std::nullopt;
        return Price{.gems = islandSkipPrice(game, levelData),
                     .itemType = DataSender::type_wait,
                     .itemId = "pudge_level"};
    };
    startFor(Quote(quote), [this] {
        // The price and the progress are read before `endWait` and `prepareIsland`, so that the
        // report describes the state in which the player paid.
        const int gems = islandSkipPrice(game, levelData);
        const int progress = game.levels.getLevelData(levelData.name)->progress;
        endWait(game, levelData);
        prepareIsland(game, levelData);
        game.analytics.send(
            DataSender::PUDGE_BUY,
            {{"progress", progress}, {"cost", gems}, {"gems", game.data.gems() - gems}});
    });
}

void StartPudgeMenu::addTesterRow() {
    const auto row = streak_->add<TesterRow>(game, levelData, [this] { showStreak(); });
    // The steps stop one win short of the longest streak: if that is 5, the tester can set 0 to 4.
    row->addSteps(&NodeRecord::winCount, 0, longestStreak(levelData.as<node::Island>().combo) - 1);
    row->addButton("Reset Day", [this](NodeRecord& island) {
        island.progress = 0;
        // The row's own callback rebuilds just the streak, so the stage has to be redrawn here.
        showStage();
    });
}

void StartPudgeMenu::chooseStage(int stage) {
    int& stagesWon = recordOf(game, levelData).progress;
    // The strip begins at the next stage, so earlier ones can't be tapped. Tapping stage 4 sets 3
    // stages won; tapping it again sets 1, which brings stages 2 and 3 back.
    const bool isNextAlready = stagesWon == stage - 1;
    stagesWon = isNextAlready ? 1 : stage - 1;
    showStage();
}

void StartPudgeMenu::onClose() { game.analytics.send(DataSender::PUDGE_CLOSE); }

}  // namespace ravel
