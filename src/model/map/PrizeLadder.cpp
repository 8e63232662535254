#include "model/map/PrizeLadder.h"

#include "model/Draws.h"
#include "model/Game.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/map/SideBattles.h"
#include "services/analytics/DataSender.h"
#include "services/outside/Notifications.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

bool isWaiting(Game& game, const NodeData& ladder) {
    NodeRecord& record = recordOf(game, ladder);
    const auto& settings = ladder.as<node::Ladder>();
    // `counter` is the number of ads that the player has watched. Each of them makes the delivery
    // of his prizes later by `addTime`. Without any, he waits until he may climb again.
    const bool isDelivery = record.counter > 0;
    const Seconds longest = isDelivery ? record.counter * settings.addTime : settings.dayTime;
    return game.timers.waitLeft(record.time, longest) > 0;
}

/// Stores the cards that were won on a step. If the ladder is fast, this also grants the cards, and
/// the ladder rests after its last step.
void settleStep(Game& game, const NodeData& ladder, const std::vector<CardRecord>& won) {
    NodeRecord& record = recordOf(game, ladder);
    record.wonCards.insert(record.wonCards.end(), won.begin(), won.end());
    if (!isLadderFast(game, ladder)) return;
    if (!won.empty()) game.cards.grantCards(won);
    const bool isAtTop = record.counter >= std::ssize(ladderSteps(game, ladder));
    const bool isFinished = isAtTop && record.offer.empty();
    if (!isFinished) return;
    record.time = game.data.getTime() + ladder.as<node::Ladder>().dayTime;
    record.wonCards.clear();
    record.counter = 0;
}

}  // namespace

std::vector<LadderStep> ladderSteps(const Game& game, const NodeData& ladder) {
    const auto& settings = ladder.as<node::Ladder>();
    const bool isForBeginners = game.levels.isConditionMet("ladderHelp");
    const auto& mainPrizes = isForBeginners ? settings.helpMainPrize : settings.mainPrize;
    std::vector<LadderStep> steps;
    for (const Prizes& win : isForBeginners ? settings.helpWin : ladder.win) {
        const auto mainPrize = mainPrizes.find(static_cast<int>(steps.size()) + 1);
        steps.push_back({&win, mainPrize == mainPrizes.end() ? nullptr : &mainPrize->second});
    }
    return steps;
}

LadderState ladderState(Game& game, const NodeData& ladder) {
    const NodeRecord& record = recordOf(game, ladder);
    if (record.counter == 0)
        return isWaiting(game, ladder) ? LadderState::Resting : LadderState::Open;
    // A fast ladder is only at the top while the player still chooses his last card, or if the save
    // is damaged. In a damaged save it delivers the prizes like a slow ladder.
    if (isLadderFast(game, ladder) && record.counter < std::ssize(ladder.win))
        return LadderState::Open;
    if (isWaiting(game, ladder)) return LadderState::Delivering;
    return record.offer.empty() ? LadderState::Arrived : LadderState::Open;
}

void makeLadderFast(Game& game, const NodeData& ladder) {
    game.data.data[ladder.name] = DataSender::K_FAST;
}

bool isLadderFast(const Game& game, const NodeData& ladder) {
    return game.data.isMarked(ladder.name, DataSender::K_FAST);
}

std::vector<CardRecord> climbLadder(Game& game, const NodeData& ladder) {
    const std::vector<LadderStep> steps = ladderSteps(game, ladder);
    NodeRecord& record = recordOf(game, ladder);
    if (!record.offer.empty() || record.counter >= std::ssize(steps)) return {};

    const SaveScope oneSave(game.saves);
    if (!isLadderFast(game, ladder)) {
        const Seconds now = game.data.getTime();
        const bool isDelivering = record.counter > 0 && isWaiting(game, ladder);
        const Seconds arrivalBefore = isDelivering ? record.time : now;
        record.time = arrivalBefore + ladder.as<node::Ladder>().addTime;
        game.notifications.update(ladder.name, "alert_notification_kazanova", record.time - now);
    }
    const LadderStep& step = steps[record.counter];
    ++record.counter;
    if (step.mainPrize) {
        record.offer = getCardsByArray(game, step.mainPrize->cards, step.mainPrize->count).names;
    }
    const std::vector<CardRecord> drawn = drawPrizes(game, *step.win);
    settleStep(game, ladder, drawn);
    // A step on which the player may choose a card isn't counted before he has chosen.
    const int stepsDone = record.counter - (record.offer.empty() ? 0 : 1);
    game.analytics.send(DataSender::KAZANOVA_ADS, {{"count", stepsDone}});
    game.saves.save();
    return drawn;
}

void pickPrize(Game& game, const NodeData& ladder, const std::optional<CardRecord>& card) {
    NodeRecord& record = recordOf(game, ladder);
    if (record.offer.empty()) return;
    const SaveScope oneSave(game.saves);
    record.offer.clear();
    std::vector<CardRecord> picked;
    if (card) picked.push_back(*card);
    settleStep(game, ladder, picked);
    game.saves.save();
}

StepPrizes wonOnStep(const Game& game, const NodeData& ladder, int step) {
    // The cards of the lowest step come first. On each step, the drawn cards come before the card
    // that the player has picked.
    const std::vector<CardRecord>& all = recordOf(game, ladder).wonCards;
    const std::vector<LadderStep> steps = ladderSteps(game, ladder);
    std::size_t first = 0;
    for (int lower = 0; lower < step - 1; ++lower)
        first += steps[lower].win->size() + (steps[lower].mainPrize ? 1 : 0);

    const LadderStep& wanted = steps[step - 1];
    const std::size_t afterDrawn = first + wanted.win->size();
    StepPrizes won;
    for (std::size_t i = first; i < std::min(afterDrawn, all.size()); ++i)
        won.drawn.push_back(all[i]);
    if (wanted.mainPrize && afterDrawn < all.size()) won.picked = all[afterDrawn];
    return won;
}

std::vector<CardRecord> takeDelivery(Game& game, const NodeData& ladder) {
    if (ladderState(game, ladder) != LadderState::Arrived) return {};
    const SaveScope oneSave(game.saves);
    NodeRecord& record = recordOf(game, ladder);
    const auto& settings = ladder.as<node::Ladder>();
    // The ladder rests for `dayTime`, and the delivery has already taken a part of this time.
    const Seconds deliveryTime = record.counter * settings.addTime;
    record.time = game.data.getTime() + settings.dayTime - deliveryTime;
    record.counter = 0;
    std::vector<CardRecord> prizes = record.wonCards;
    record.wonCards.clear();
    game.notifications.remove(ladder.name);
    game.cards.grantCards(prizes);
    return prizes;
}

}  // namespace ravel
