/*
 * Lets the player start a battle at an outpost and shows the prizes of the coming days. The
 * picture and the description are added once, while all that depends on the outpost's state is
 * rebuilt by `showPhase` into `phase_` and `prizes_`. The countdown and the tester's row call
 * `showPhase` again, so the window follows the state while it stays open.
 */
#include "screens/sidebattles/StartAvanpostMenu.h"

#include "model/map/LevelsManager.h"
#include "model/map/Outposts.h"
#include "screens/sidebattles/PrizeStrip.h"
#include "screens/sidebattles/TesterRow.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/state/GameData.h"
#include "ui/BtnNew.h"
#include "ui/Countdown.h"

namespace ravel {
namespace {

constexpr float PRIZES_Y = 136;
constexpr float GAP = 6;
constexpr float DESCRIPTION_Y = -196;
constexpr float NEWS_Y = -100;
constexpr float COUNTDOWN_Y = -58;

}  // namespace

StartAvanpostMenu::StartAvanpostMenu(Game& game, const NodeData& outpost)
    : StartBattleMenu(game, outpost, 0) {
    addPicture(*body, outpostField(game, outpost));
    addDescription(DESCRIPTION_Y, 90);
    showPhase();
    game.analytics.send(DataSender::AVANPOST_OPEN);
}

void StartAvanpostMenu::showPhase() {
    // Both are null on the first call, from the constructor.
    if (phase_) phase_->removeSelf();
    if (prizes_) prizes_->removeSelf();
    const auto [state, end] = visitOutpost(game, levelData);
    phase_ = body->add<Group>();
    showWinPrices();
    if (game.flags.isTest) addTesterRow();
    // The first day has no time limit to show, so there is neither news nor a countdown.
    if (state != OutpostState::FirstDay) {
        const char* news =
            state == OutpostState::Resting ? "avanpost_next_fight" : "avanpost_defend_time";
        phase_->addAt<Text>({RIGHT_COLUMN, NEWS_Y}, game.texts.getText(news),
                            game.texts.brown(23, Face::Title).fitted(370));
        // When the time is up, the callback removes `phase_`, and with it this countdown, before
        // it builds the next phase.
        phase_->addAt<Countdown>({RIGHT_COLUMN, COUNTDOWN_Y}, game, end, [this] { showPhase(); });
    }
    // A resting outpost shows its prizes and the time of the next fight, but can't be started.
    if (state == OutpostState::Resting) return;
    const int price = continuePrice(game, levelData);
    if (price > 0) showContinue(*phase_, price);
    addStart(*phase_, {0, FOOT}, [this] {
        // Read at the tap and before `prepareOutpost` runs, so the event reports the day as it was
        // when the player pressed the button.
        const int day = game.levels.getLevelData(levelData.name)->day;
        startForEnergy([this, day] {
            prepareOutpost(game, levelData);
            game.analytics.send(DataSender::AVANPOST_START, {{"day", day}});
        });
    });
}

void StartAvanpostMenu::showContinue(Group& parent, int gems) {
    // Kept by value, so that the event names the same day as the text even after the record has
    // changed.
    const int bestDay = game.levels.getLevelData(levelData.name)->bestDay;
    parent.addAt<Text>({RIGHT_COLUMN, NEWS_Y}, game.texts.getText("avanpost_Continue", {bestDay}),
                       game.texts.brown(23, Face::Title).fitted(370));
    const Price price{
        .gems = gems, .itemType = DataSender::type_pay_for, .itemId = "avanpost_day_reset"};
    const auto prepareBestDay = [this, gems, bestDay] {
        continueFromBestDay(game, levelData);
        // The balance is sent less the price: 100 gems and a price of 30 are reported as 70. This
        // counts on the action running before the gems are taken.
        game.analytics.send(DataSender::AVANPOST_BUY,
                            {{"day", bestDay}, {"cost", gems}, {"gems", game.data.gems() - gems}});
    };
    const auto button =
        parent.addAt<BtnNew>({RIGHT_COLUMN, COUNTDOWN_Y + 8}, game, gemPrice(gems),
                             [this, price, prepareBestDay] { startFor(price, prepareBestDay); });
    button->name = "crystal";
}

void StartAvanpostMenu::showWinPrices() {
    constexpr float WIDTH = 800;
    prizes_ = body->addAt<Group>({0, PRIZES_Y});
    // Needs at least one day, since `lastDay` is an unsigned size less one.
    const std::vector<OutpostDay> days = updateOutpostDays(game, levelData);
    const auto addDay = [&](const OutpostDay& day, float scale) {
        const auto note = prizes_->add<PrizeNote>(game, PrizeNote::Kind::Day,
                                                  game.texts.getText("day", {day.day}), day.prizes);
        note->setScale(scale);
        return note;
    };
    const float size = PrizeNote::sizeOf(PrizeNote::Kind::Day).x;
    float left = -WIDTH / 2;
    const std::size_t lastDay = days.size() - 1;
    for (std::size_t later = 0; later < lastDay; ++later) {
        // Later days get smaller: scales 1, 0.9, 0.85 and so on. The first note has its centre at
        // -400 + 68 = -332, and the next begins at -400 + 136 + 6 = -258.
        const float scale = later == 0 ? 1 : 0.95F - 0.05F * static_cast<float>(later);
        addDay(days[later], scale)->x = left + size * scale / 2;
        left += size * scale + GAP * scale;
    }
    // The last day stands apart at the right end in full size, from 264 to 400, however many days
    // come before it.
    const float leftOfLastDay = WIDTH / 2 - size;
    addDay(days[lastDay], 1)->x = leftOfLastDay + size / 2;
    // The dots stand midway between the earlier notes and the last one: with two notes before it,
    // at (-130.2 + 264) / 2 = 66.9.
    prizes_->addAt<Text>({(left + leftOfLastDay) / 2, 0}, "…", game.texts.brown(28, Face::Title));
}

void StartAvanpostMenu::addTesterRow() {
    // The row belongs to `phase_`, so it is replaced along with the phase and shows the new day.
    const auto row = phase_->add<TesterRow>(game, levelData, [this] { showPhase(); });
    row->addWords(std::to_string(recordOf(game, levelData).day));
    row->addSteps(&NodeRecord::day, 1, std::numeric_limits<int>::max());
    // Sets the outpost's time to the present.
    row->addButton("Reset Time",
                   [this](NodeRecord& outpost) { outpost.time = game.data.getTime(); });
}

void StartAvanpostMenu::onClose() { game.analytics.send(DataSender::AVANPOST_CLOSE); }

}  // namespace ravel
