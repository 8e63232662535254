/*
 * Merges two equal cards into one of the next level, which takes time. The whole state is in the
 * `NodeRecord`: without a card the forge is idle, and with one, `time` decides between working and
 * ready. `startForging` fills the record, films or `finishForging` bring the end nearer, and only
 * `collectCard` gives the card to the player and empties the forge.
 */
#include "model/map/Forge.h"

#include "model/Costs.h"
#include "model/Game.h"
#include "model/cards/Album.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/map/NodeRecord.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/outside/Notifications.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr Seconds FILM_PAUSE = 1200;

Seconds timeLeft(const Game& game, const NodeRecord& forge) {
    // The result is negative once the end has passed.
    return forge.time - game.data.getTime();
}

/// Returns how long it takes to make the card in the forge.
Seconds longestWait(const Game& game, const NodeRecord& forge) {
    // The forge holds the card with its new level, but the time belongs to the level it was made
    // from. For a card of level 3, the time of level 2 is looked up. The forge must not be empty.
    Card given = *forge.card;
    --given.level;
    if (given.level == 0) return 0;  // no forge makes cards of level 1
    return game.cardDefinitions.getGradeTime(given);
}

bool isHighest(const Game& game, const Card& card) {
    return card.level >= game.cardDefinitions.getCardData(card).maxLevel;
}

}  // namespace

ForgeState stateOf(const Game& game, NodeRecord& forge) {
    if (!forge.card) return ForgeState::Idle;
    const bool isWorking = game.timers.waitLeft(forge.time, longestWait(game, forge)) > 0;
    return isWorking ? ForgeState::Working : ForgeState::Ready;
}

bool canForge(const Game& game, const Card& one, const Card& other) {
    // Testing one card for the highest level is enough, because both are equal here.
    return one == other && !isHighest(game, one);
}

std::vector<Card> forgeableCards(const Game& game) {
    // Sorting puts equal cards next to each other, which the comparisons with the neighbours below
    // rely on.
    const std::vector<Card> own = sortCardsByType(game.cardDefinitions, game.cards.getMyCards());
    std::vector<Card> forgeable, finished;
    // `i + 1 < own.size()` also holds for an empty list, where `size() - 1` would wrap around to a
    // huge number.
    for (std::size_t i = 0; i + 1 < own.size(); ++i) {
        const Card& card = own[i];
        const bool isPair = card == own[i + 1];
        // Each kind of card is listed as one pair, however many copies there are: for A A A, index
        // 0 adds the pair and index 1 is skipped.
        const bool isListed = i > 0 && card == own[i - 1];
        if (!isPair || isListed) continue;
        if (isHighest(game, card)) {
            finished.insert(finished.end(), {card, card});
        } else {
            forgeable.insert(forgeable.end(), {card, card});
        }
    }
    // Pairs that already have the highest level can't be forged, so they go to the end.
    forgeable.insert(forgeable.end(), finished.begin(), finished.end());
    return forgeable;
}

bool isPairWaiting(const Game& game) {
    const std::vector<Card>& unused = game.cards.cards();
    return std::ranges::any_of(forgeableCards(game), [&](const Card& card) {
        // `cards()` holds the cards not in use. One unused copy is enough here; the other may be
        // in use.
        return !isHighest(game, card) && std::ranges::count(unused, card) > 0;
    });
}

bool isLastPair(const Game& game, const Card& card) {
    return card.type == CardKind::Defender &&
           std::ranges::count(game.cards.getMyCards(), card.name, &Card::name) == 2;
}

bool isPairUsed(const Game& game, const Card& card) {
    // Fewer than two unused copies mean that forging this pair would take at least one that is in
    // use.
    return std::ranges::count(game.cards.cards(), card) < 2;
}

void startForging(Game& game, NodeRecord& forge, const Card& one, const Card& other) {
    const std::vector<Card> own = game.cards.getMyCards();
    const bool isIdle = !forge.card;
    const bool hasBoth = std::ranges::count(own, one) >= 2;
    // Nothing is changed until all conditions hold. Two copies of `one` are enough to cover
    // `other`, since `canForge` requires them to be equal.
    if (!isIdle || !hasBoth || !canForge(game, one, other)) return;
    const SaveScope oneSave(game.saves);
    const int time = game.cardDefinitions.getGradeTime(one);
    forge.card = one;
    // Only the copy in the forge is raised. `one` keeps its level, which the time above and the
    // removal below depend on.
    ++forge.card->level;
    forge.time = game.data.getTime() + time;
    game.cards.removeThisCard(one);
    game.cards.removeThisCard(other);
    game.notifications.update(forge.name, "notification_forge", time);
    game.analytics.send(DataSender::FORGE_GRADE_START,
                        {{"card", one.name + "_" + std::to_string(forge.card->level)}});
    game.observer.dispatchEvent(GRADE_EVENT);
    game.saves.save();
}

int skipPrice(const Game& game, const NodeRecord& forge) {
    return getCrystalsByTime(game.costs, timeLeft(game, forge));
}

void finishForging(Game& game, NodeRecord& forge) {
    if (!forge.card) return;
    // A `time` of 0 lies in the past, so `stateOf` reports the card as ready. The card stays in
    // the forge until it is collected.
    forge.time = 0;
    game.timers.remove(forge.name);
    game.analytics.send(DataSender::FORGE_GRADE_CARD_READY);
    game.observer.dispatchEvent(READY_EVENT);
}

int minutesByFilm(const Game& game, const NodeRecord& forge) {
    const Seconds left = timeLeft(game, forge);
    int factor = 4;
    // Exactly three days still give the factor 4, and exactly one day gives 1. Anything in between
    // gives 2.
    if (left < 3 * DAY) factor = 2;
    if (left <= DAY) factor = 1;
    return factor * game.costs.ADS_SKIP_TIME;
}

Seconds filmPause(Game& game, const NodeRecord& forge) {
    return game.timers.get(forge.name, FILM_PAUSE);
}

void shortenByFilm(Game& game, NodeRecord& forge, int minutes) {
    if (stateOf(game, forge) != ForgeState::Working) return;
    const SaveScope oneSave(game.saves);
    forge.time -= MINUTE * minutes;
    // The state is asked again, because the film may have used up the rest of the time.
    if (stateOf(game, forge) == ForgeState::Ready) finishForging(game, forge);
    game.timers.start(forge.name, FILM_PAUSE);
    game.analytics.send(DataSender::FORGE_ADS, {{"gems", game.data.gems()}});
    game.saves.save();
}

std::optional<Card> collectCard(Game& game, NodeRecord& forge) {
    // The card is copied out before the forge is emptied. A second call finds no card and returns
    // nothing, so the card is granted once.
    if (stateOf(game, forge) != ForgeState::Ready) return std::nullopt;
    const Card card = *forge.card;
    forge.card.reset();
    forge.time = 0;
    game.notifications.remove(forge.name);
    game.cards.addNewCard(card);
    game.observer.dispatchEvent(ADD_NEW_CARD);
    return card;
}

}  // namespace ravel
