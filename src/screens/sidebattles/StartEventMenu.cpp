#include "screens/sidebattles/StartEventMenu.h"

#include "model/map/LevelsManager.h"
#include "model/map/TimeEvents.h"
#include "screens/sidebattles/PrizeStrip.h"
#include "screens/sidebattles/TesterRow.h"
#include "screens/sidebattles/WinCounter.h"
#include "services/Localization.h"
#include "ui/Countdown.h"

namespace ravel {

StartEventMenu::StartEventMenu(Game& game, const NodeData& event) : StartBattleMenu(game, event) {
    addDescription(WinLayout::DESCRIPTION_Y, 64);
    showNewOpening();
    // If the gate has closed since the player tapped on it, he may still fight.
    if (!progress_) showProgress();
    scope.every(ms(1000), [this] { showNewOpening(); });
    addStart(*body, {0, FOOT},
             [this] { startForEnergy([this] { prepareEvent(this->game, levelData); }); });
}

void StartEventMenu::showNewOpening() {
    const auto [isOpen, end] = visitEvent(game, levelData);
    const bool isShownAlready = end == end_;
    if (!isOpen || isShownAlready) return;
    end_ = end;
    showProgress();
    showTimeLeft();
}

void StartEventMenu::showProgress() {
    if (progress_) progress_->removeSelf();
    progress_ = body->add<Group>();
    if (const auto* next = nextEventBattle(game, levelData)) {
        addPicture(*progress_, next->level);
    } else {
        // The next battle isn't chosen yet, so its field can't be shown.
        game.effects.createAnim(*progress_, "TimePortal", PICTURE_PLACE + Vec2{0, 60}, "stay")
            ->setScale(1.4F);
    }
    const node::TimeEvent::Zone& zone = eventZone(game, levelData);
    progress_->addAt<WinCounter>({RIGHT_COLUMN, WinLayout::STREAK_Y}, game,
                                 game.levels.getLevelData(levelData.name)->winCount,
                                 static_cast<int>(zone.win.size()), zone.combo);
    showWinPrices();
    if (game.flags.isTest) addTesterRow();
}

void StartEventMenu::showWinPrices() {
    std::vector<PrizeStrip::Note> notes;
    const std::vector<PrizeChoice>& battles = eventZone(game, levelData).win;
    for (int won = game.levels.getLevelData(levelData.name)->level; won < std::ssize(battles);
         ++won) {
        notes.push_back({game.texts.getText("zone_level", {won + 1}),
                         samplePrizes(game, {battles[won].cards})});
        // The player will pick only one of several prizes, so none of them is certain.
        for (PrizeSample& prize : notes.back().prizes) prize.isSecret = true;
    }
    progress_->addAt<PrizeStrip>({0, WinLayout::STRIP_Y}, game, WinLayout::STRIP_WIDTH,
                                 PrizeNote::Kind::Stage, std::move(notes));
}

/// The gate may close while the window is open; the player may still fight then.
void StartEventMenu::showTimeLeft() {
    if (time_) time_->removeSelf();
    time_ = body->addAt<Group>({RIGHT_COLUMN, WinLayout::TIME_Y});
    constexpr float GAP = 12;
    const auto words =
        time_->add<Text>(game.texts.getText("ends_in"), game.texts.brown(23).fitted(200));
    const float half = words->bounds().width() / 2;
    words->x = -(Countdown::SIZE.x + GAP) / 2;
    time_->addAt<Countdown>({half + GAP / 2, 0}, game, end_,
                            [time = time_.get()] { time->removeSelf(); });
}

void StartEventMenu::addTesterRow() {
    const auto lastBattle = [this] {
        return static_cast<int>(eventZone(game, levelData).win.size()) - 1;
    };
    const auto row = progress_->add<TesterRow>(game, levelData, [this] { showProgress(); });
    row->addNumbers("PROGRESS", &NodeRecord::zone, 1,
                    static_cast<int>(levelData.as<node::TimeEvent>().events.size()),
                    [lastBattle](NodeRecord& event) {
                        event.levels.clear();
                        // If all battles were won, the gate would close, but the tester needs it
                        // open.
                        event.level = std::min(event.level, lastBattle());
                    });
    row->addNumbers("LEVEL", &NodeRecord::level, 0, lastBattle());
    row->addNumbers("WIN_STR", &NodeRecord::winCount, 0, lastBattle());
}

}  // namespace ravel
