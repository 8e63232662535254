/*
 * Moves cards between the player's collection, the places of heroes and the slots for units and
 * magic. A card is first taken out of the collection, and is put back if its hero place or unit
 * slot turns out to be taken. `UnitType::NONE` stands for the magic slots throughout.
 */
#include "model/heroes/Equipment.h"

#include <algorithm>

#include "model/Game.h"
#include "model/cards/CardDefinitions.h"
#include "model/heroes/HeroDataManager.h"
#include "model/heroes/SetsManager.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"

namespace ravel {

// ---- heroes

bool canWear(const Game& game, const std::string& hero, const Card& item) {
    const ItemDefinition& definition = game.cardDefinitions.item(item.name);
    const auto& places = game.heroDefinitions.getHeroDataFile(hero).places;
    // An item that names no hero suits every hero who has a place for it.
    const bool isForHero = !definition.hero || *definition.hero == hero;
    return isForHero && std::ranges::count(places, definition.place) > 0;
}

bool isWearable(const Game& game, const Card& item) {
    return std::ranges::any_of(game.heroes.getHeroNames(),
                               [&](const std::string& hero) { return canWear(game, hero, item); });
}

// The search goes on after a match, so the result is the hero found last, in the order of the
// items and then of the heroes. It is empty if no item fits a free place.
std::string findFreeSlotHero(const Game& game) {
    std::string lastFound;
    for (const Card& item : game.cards.getCardsByType(CardKind::Item)) {
        const std::string& place = game.cardDefinitions.item(item.name).place;
        for (const std::string& hero : game.heroes.getHeroNames()) {
            const bool isPlaceFree = !game.cards.getHeroCardsByName(hero).contains(place);
            if (isPlaceFree && canWear(game, hero, item)) lastFound = hero;
        }
    }
    return lastFound;
}

// Does nothing if the collection doesn't have the item. It doesn't check `canWear`, so callers
// have to do that. An item that is already worn stays on; `clearPlace` must be called first to
// replace it.
void putOn(Game& game, const std::string& hero, const Card& item) {
    if (!game.cards.removeThisCard(item)) return;
    const std::string& place = game.cardDefinitions.item(item.name).place;
    const bool isPlaceTaken = game.cards.addHeroCard(hero, place, item).has_value();
    if (isPlaceTaken) game.cards.addNewCard(item);
}

void clearPlace(Game& game, const std::string& hero, const std::string& place) {
    // An empty place yields no card, so nothing is added.
    if (const auto card = game.cards.clearHeroSlot(hero, place)) game.cards.addNewCard(*card);
}

void giveSet(Game& game, const std::string& hero, const std::string& set) {
    const SaveScope oneSave(game.saves);
    for (const std::string& name : game.heroSets.cardsOf(set)) {
        const Card item{name, CardKind::Item};
        // The item goes into the collection first, because `putOn` takes it from there. If the
        // hero isn't owned or can't wear it, it simply stays in the collection.
        game.cards.addNewCard(item);
        if (!game.heroes.isMyHero(hero) || !canWear(game, hero, item)) continue;
        // Without this, `putOn` would find the place taken and return the new item to the
        // collection.
        clearPlace(game, hero, game.cardDefinitions.item(name).place);
        putOn(game, hero, item);
    }
    game.heroSets.addPurchasedSet(set);
    // The event comes after the cards and the set are recorded, so its listeners find the new
    // state.
    game.observer.dispatchEvent(ADD_NEW_CARD);
    game.saves.save();
}

// ---- towers

UnitType trainedBy(const Game& game, const Card& card) {
    // Only grade cards belong to a type of unit; any other card is treated as magic.
    return card.type == CardKind::Grade ? game.cardDefinitions.getCardData(card).unitType
                                        : UnitType::NONE;
}

const Slots& trainingSlots(const Game& game, UnitType type) {
    return type == UnitType::NONE ? game.cards.magicCards() : game.cards.getUnitCardsByType(type);
}

bool isTrainingPossible(const Game& game) {
    const auto hasFreeSlot = [&](const Card& card) {
        // A card has room as long as fewer than `SLOTS_COUNT` slots of its own group are used. One
        // such card is enough for the whole result.
        return trainingSlots(game, trainedBy(game, card)).size() < SLOTS_COUNT;
    };
    return std::ranges::any_of(game.cards.getCardsByType(CardKind::Magic), hasFreeSlot) ||
           std::ranges::any_of(game.cards.getCardsByType(CardKind::Grade), hasFreeSlot);
}

void addToSlot(Game& game, const std::string& slot, const Card& card) {
    if (!game.cards.removeThisCard(card)) return;
    const UnitType type = trainedBy(game, card);
    const bool isMagicCard = type == UnitType::NONE;
    if (isMagicCard) return game.cards.addMagicCard(slot, card);
    // A returned value means that the slot was taken, so the card goes back into the collection.
    const bool isSlotTaken = game.cards.addUnitCard(type, slot, card).has_value();
    if (isSlotTaken) game.cards.addNewCard(card);
}

// `card` only decides which group of slots is meant. What returns to the collection is the card
// that was really in the slot, or nothing if the slot was empty.
void takeFromSlot(Game& game, const std::string& slot, const Card& card) {
    const UnitType type = trainedBy(game, card);
    const bool isMagicCard = type == UnitType::NONE;
    const auto taken =
        isMagicCard ? game.cards.clearMagicSlot(slot) : game.cards.clearUnitSlot(type, slot);
    if (taken) game.cards.addNewCard(*taken);
}

}  // namespace ravel
