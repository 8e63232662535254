// Puts equipment on heroes, and puts cards into the slots that train towers. Each card is always
// either in the pool, on a hero or in a slot.
#pragma once

#include "model/cards/Card.h"
#include "model/cards/CardManager.h"
#include "services/constants/UnitType.h"

namespace ravel {

class Game;

// ---- heroes

/// True if the hero has a place for the item, and the item isn't made for another hero. This is
/// also true for heroes whom the player doesn't own.
bool canWear(const Game& game, const std::string& hero, const Card& item);
/// True if one of the player's heroes can wear the item.
bool isWearable(const Game& game, const Card& item);
/// Returns one of the player's heroes with a free place for an item from the pool. Returns an empty
/// text if there is no such hero.
std::string findFreeSlotHero(const Game& game);
void putOn(Game& game, const std::string& hero, const Card& item);
/// Moves the item from that place back to the pool.
void clearPlace(Game& game, const std::string& hero, const std::string& place);
/// Adds the cards of a set that is paid for. If the player owns the hero, the hero puts on all
/// items of the set that he can wear. The items that he wore in these places return to the pool.
void giveSet(Game& game, const std::string& hero, const std::string& set);

// ---- towers

/// Returns the category of units that the card trains, or NONE for a magic card.
UnitType trainedBy(const Game& game, const Card& card);
/// Returns the training slots of that category. For NONE, returns the slots for magic cards.
const Slots& trainingSlots(const Game& game, UnitType type);
/// True if the pool contains a card that fits into a free training slot.
bool isTrainingPossible(const Game& game);
void addToSlot(Game& game, const std::string& slot, const Card& card);
void takeFromSlot(Game& game, const std::string& slot, const Card& card);

}  // namespace ravel
