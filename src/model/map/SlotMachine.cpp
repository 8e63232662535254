#include "model/map/SlotMachine.h"

#include "model/Game.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/map/NodeRecord.h"
#include "model/shop/Costs.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {

bool isMachineReady(Game& game, NodeRecord& machine) {
    const auto& rules = game.costs.slotMachine;
    const auto lengthOf = [&](bool isReady) { return isReady ? rules.readyTime : rules.restTime; };
    const Seconds left = machine.time - game.data.getTime();
    // A longer one began before the clock was set back.
    if (left > 0 && left <= lengthOf(machine.isReady)) return machine.isReady;
    machine.isReady = !machine.isReady;
    machine.time = game.data.getTime() + lengthOf(machine.isReady);
    return machine.isReady;
}

std::vector<CardRecord> reelCards(const Game& game, int reel) {
    return game.cardTypes.getCards(game.costs.slotMachine.reels.at(reel));
}

void payReel(Game& game, NodeRecord& machine, int reel) {
    machine.paidReels.at(reel) = true;
    game.saves.save();
}

CardRecord stopReel(Game& game, NodeRecord& machine, int reel, int place) {
    const SaveScope oneSave(game.saves);
    const CardRecord card = reelCards(game, reel).at(place - 1);
    machine.positions.at(reel) = place;
    if (!std::exchange(machine.paidReels.at(reel), false)) return card;
    game.cards.grantCards(std::array{card});
    game.observer.dispatchEvent(ADD_NEW_CARD);
    const auto* thing = std::get_if<ThingCard>(&card);
    if (thing && thing->name == Currency::THING_COIN)
        machine.coins = std::min(machine.coins + thing->count, game.costs.slotMachine.maxCoins);
    if (std::ranges::count(machine.paidReels, true) == 0) {
        machine.isReady = false;
        machine.time = game.data.getTime() + game.costs.slotMachine.restTime;
    }
    game.saves.save();
    return card;
}

bool isBarFull(const Game& game, const NodeRecord& machine) {
    return machine.coins >= game.costs.slotMachine.maxCoins;
}

std::vector<CardRecord> openCardPack(Game& game, NodeRecord& machine) {
    if (!isBarFull(game, machine)) return {};
    const SaveScope oneSave(game.saves);
    Deck deck;
    for (const Deck& reel : game.costs.slotMachine.reels) {
        std::ranges::copy_if(reel, std::back_inserter(deck), [&](const std::string& name) {
            return std::holds_alternative<Card>(game.cardTypes.getCardByName(name));
        });
    }
    const int count = game.costs.slotMachine.packCount;
    const auto pack = game.cardTypes.getCards(getCardsByArray(game.random, deck, count).names);
    machine.coins = 0;
    game.cards.grantCards(pack);
    game.observer.dispatchEvent(ADD_NEW_CARD);
    game.saves.save();
    return pack;
}

}  // namespace ravel
