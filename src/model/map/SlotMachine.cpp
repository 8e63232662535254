/*
 * Runs the slot machine on its record, with the reels and limits from `game.costs.slotMachine`.
 * `payReel` marks a reel, and `stopReel` uses up the mark, grants the card and adds won coins to
 * the bar that `openCardPack` empties. The phase ends in `turnPhase` when its time is over, or in
 * `stopReel` after the last paid reel.
 */
#include "model/map/SlotMachine.h"

#include "model/Costs.h"
#include "model/Game.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/map/NodeRecord.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

/// Some cards can only be won here, so `cardTypes` doesn't contain them.
CardRecord cardByName(const Game& game, const std::string& name) {
    if (const CardDefinition* card = game.cardDefinitions.find(name))
        return Card{name, card->cardType};
    return game.cardTypes.getCardByName(name);
}

Seconds phaseLength(const Game& game, const NodeRecord& machine) {
    const auto& rules = game.costs.slotMachine;
    return machine.isReady ? rules.readyTime : rules.restTime;
}

// Call this after changing `isReady`, because the length is that of the phase that begins.
void restartTime(const Game& game, NodeRecord& machine) {
    machine.time = game.data.getTime() + phaseLength(game, machine);
}

}  // namespace

void turnPhase(const Game& game, NodeRecord& machine) {
    if (game.timers.waitLeft(machine.time, phaseLength(game, machine)) > 0) return;
    machine.isReady = !machine.isReady;
    restartTime(game, machine);
}

std::vector<CardRecord> reelCards(const Game& game, int reel) {
    std::vector<CardRecord> cards;
    for (const std::string& name : game.costs.slotMachine.reels.at(reel))
        cards.push_back(cardByName(game, name));
    return cards;
}

void payReel(Game& game, NodeRecord& machine, int reel) {
    machine.paidReels.at(reel) = true;
    // Saved at once, so that an ad already watched still counts after a restart.
    game.saves.save();
}

CardRecord stopReel(Game& game, NodeRecord& machine, int reel, int place) {
    const SaveScope oneSave(game.saves);
    // Place 1 is index 0. A wrong place throws here, before the record changes.
    const CardRecord card = reelCards(game, reel).at(place - 1);
    machine.positions.at(reel) = place;
    // An unpaid reel just shows its card. It grants nothing and doesn't end the ready phase.
    if (!machine.paidReels.at(reel)) return card;
    machine.paidReels.at(reel) = false;
    game.cards.grantCards(std::array{card});
    const auto* thing = std::get_if<ThingCard>(&card);
    // Coins were granted like other cards above, and they fill the bar too. What exceeds the bar
    // is cut off: with a maximum of 10, 8 coins and 5 more make 10.
    if (thing && thing->name == Currency::THING_COIN)
        machine.coins = std::min(machine.coins + thing->count, game.costs.slotMachine.maxCoins);
    // The mark of this reel is already gone. If two reels were paid, the first stop leaves the
    // machine ready and the second lets it rest.
    const bool isAnyPaid = std::ranges::count(machine.paidReels, true) > 0;
    if (!isAnyPaid) {
        machine.isReady = false;
        restartTime(game, machine);
    }
    return card;
}

bool isBarFull(const Game& game, const NodeRecord& machine) {
    return machine.coins >= game.costs.slotMachine.maxCoins;
}

std::vector<CardRecord> openCardPack(Game& game, NodeRecord& machine) {
    if (!isBarFull(game, machine)) return {};
    const SaveScope oneSave(game.saves);
    const auto isRealCard = [](const CardRecord& card) {
        return std::holds_alternative<Card>(card);
    };
    std::vector<CardRecord> pack;
    for (int reel = 0; reel < std::ssize(game.costs.slotMachine.reels); ++reel)
        std::ranges::copy_if(reelCards(game, reel), std::back_inserter(pack), isRealCard);
    game.random.shuffle(pack);
    // Cutting the shuffled list gives a random choice in which each place of a reel is used at
    // most once. The reels together must hold at least `packCount` real cards.
    pack.resize(game.costs.slotMachine.packCount);
    machine.coins = 0;
    game.cards.grantCards(pack);
    return pack;
}

}  // namespace ravel
