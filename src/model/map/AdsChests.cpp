/*
 * Opens the chest and keeps its state in the `NodeRecord`: `time` is the moment when the wait
 * ends, and `counter` is the number of chests opened so far. `openChest` doesn't ask
 * `isChestReady`, so the caller has to check it first.
 */
#include "model/map/AdsChests.h"

#include "model/Game.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/cards/Prizes.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/map/SideBattles.h"
#include "services/analytics/DataSender.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {

bool isChestReady(Game& game, const NodeData& chest) {
    return game.timers.waitLeft(recordOf(game, chest).time, chest.as<node::AdsChest>().time) == 0;
}

std::vector<CardRecord> openChest(Game& game, const NodeData& chest) {
    const SaveScope oneSave(game.saves);
    const auto& settings = chest.as<node::AdsChest>();
    NodeRecord& record = recordOf(game, chest);
    record.time = game.data.getTime() + settings.time;
    std::vector<CardRecord> prizes;
    // Counting comes before the test, so the first chest has number 1, and the analytics event
    // gets the number of the chest just opened.
    ++record.counter;
    const bool isFirstChest = record.counter == 1;
    if (isFirstChest) {
        prizes = game.cardTypes.getCards(settings.firstWin);
    } else {
        // Later chests are drawn once for each card that was in the first one.
        for (std::size_t i = 0; i < settings.firstWin.size(); ++i) {
            // If `firstWin` lists three cards, there are three separate draws from the first entry
            // of `win`, which must exist. The same prize may come up more than once.
            const auto drawn = drawPrizes(game, chest.win.front());
            prizes.insert(prizes.end(), drawn.begin(), drawn.end());
        }
    }
    game.cards.grantCards(prizes);
    game.analytics.send(DataSender::DAY_CHEST_ADS, {{"count", record.counter}});
    return prizes;
}

}  // namespace ravel
