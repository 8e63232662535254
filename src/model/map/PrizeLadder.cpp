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
    const Seconds whole = record.counter > 0 ? record.counter * settings.addTime : settings.dayTime;
    return game.timers.waitLeft(record.time, whole) > 0;
}

void settleStep(Game& game, const NodeData& ladder, const std::vector<CardRecord>& won) {
    NodeRecord& record = recordOf(game, ladder);
    record.wonCards.insert(record.wonCards.end(), won.begin(), won.end());
    if (!isLadderFast(game, ladder)) return;
    if (!won.empty()) game.cards.grantCards(won);
    const bool isAtTop = record.counter >= std::ssize(ladderSteps(game, ladder));
    if (!isAtTop || !record.offer.empty()) return;
    record.time = game.data.getTime() + ladder.as<node::Ladder>().dayTime;
    record.wonCards.clear();
    record.counter = 0;
}

}  // namespace

std::vector<LadderStep> ladderSteps(const Game& game, const NodeData& ladder) {
    const auto& settings = ladder.as<node::Ladder>();
    const bool isHelp = game.levels.holds("ladderHelp");
    const auto& mainPrizes = isHelp ? settings.helpMainPrize : settings.mainPrize;
    std::vector<LadderStep> steps;
    for (const Prizes& win : isHelp ? settings.helpWin : ladder.win) {
        const auto mainPrize = mainPrizes.find(static_cast<int>(steps.size()) + 1);
        steps.push_back({&win, mainPrize == mainPrizes.end() ? nullptr : &mainPrize->second});
    }
    return steps;
}

LadderState ladderState(Game& game, const NodeData& ladder) {
    const NodeRecord& record = recordOf(game, ladder);
    if (record.counter == 0)
        return isWaiting(game, ladder) ? LadderState::Resting : LadderState::Open;
    // A fast one never stands at the top, unless the save is damaged: then it ends like the others.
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
        const bool isOnItsWay = record.counter > 0 && isWaiting(game, ladder);
        record.time = (isOnItsWay ? record.time : now) + ladder.as<node::Ladder>().addTime;
        game.notifications.update(ladder.name, "alert_notification_kazanova", record.time - now);
    }
    const LadderStep& step = steps[record.counter++];
    if (step.mainPrize) {
        record.offer = getCardsByArray(game, step.mainPrize->cards, step.mainPrize->count).names;
    }
    const std::vector<CardRecord> drawn = drawPrizes(game, *step.win);
    settleStep(game, ladder, drawn);
    // A step counts once its main prize is picked, too.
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
    settleStep(game, ladder, card ? std::vector{*card} : std::vector<CardRecord>{});
    game.saves.save();
}

StepPrizes wonOnStep(const Game& game, const NodeData& ladder, int step) {
    const std::vector<CardRecord>& all = recordOf(game, ladder).wonCards;
    const std::vector<LadderStep> steps = ladderSteps(game, ladder);
    std::size_t next = 0;
    for (int below = 0; below < step - 1; ++below)
        next += steps[below].win->size() + (steps[below].mainPrize ? 1 : 0);
    StepPrizes won;
    for (std::size_t i = 0; i < steps[step - 1].win->size() && next < all.size(); ++i)
        won.drawn.push_back(all[next++]);
    if (steps[step - 1].mainPrize && next < all.size()) won.picked = all[next];
    return won;
}

std::vector<CardRecord> takeDelivery(Game& game, const NodeData& ladder) {
    if (ladderState(game, ladder) != LadderState::Arrived) return {};
    const SaveScope oneSave(game.saves);
    NodeRecord& record = recordOf(game, ladder);
    const auto& settings = ladder.as<node::Ladder>();
    // The rest began with the climb: the time of the delivery is a part of it.
    record.time = game.data.getTime() + settings.dayTime - record.counter * settings.addTime;
    record.counter = 0;
    std::vector<CardRecord> prizes = std::exchange(record.wonCards, {});
    game.notifications.remove(ladder.name);
    game.cards.grantCards(prizes);
    return prizes;
}

}  // namespace ravel
