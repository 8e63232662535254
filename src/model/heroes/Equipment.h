// Puts equipment on heroes, and cards into the slots that train towers. Cards move between the pool
// and these places, and each is always in exactly one of them.
#pragma once

#include "model/cards/Card.h"
#include "model/cards/CardManager.h"
#include "services/constants/UnitType.h"

namespace ravel {

class Game;

// ---- heroes

/// True if the hero has a place for the item, and it isn't made for another hero. The player
/// needn't own him.
bool canWear(const Game& game, const std::string& hero, const Card& item);
/// True if one of the player's heroes can wear the item.
bool isWearable(const Game& game, const Card& item);
/// Returns the last owned hero with a free place for an item from the pool; empty if there is none.
std::string findFreeSlotHero(const Game& game);
void putOn(Game& game, const std::string& hero, const Card& item);
/// Returns the item in that place to the pool.
void clearPlace(Game& game, const std::string& hero, const std::string& place);
/// Adds the cards of a set that is paid for. If the player owns the hero, he puts on all that he
/// can wear, and the items that he wore in these places return to the pool.
void giveSet(Game& game, const std::string& hero, const std::string& set);

// ---- towers

/// Returns the category of units that the card trains, or NONE for a magic card.
UnitType trainedBy(const Game& game, const Card& card);
/// Returns the slots of that category, or those for magic cards if it is NONE.
const Slots& trainingSlots(const Game& game, UnitType type);
/// True if the pool has a card for a free slot.
bool isTrainingPossible(const Game& game);
void addToSlot(Game& game, const std::string& slot, const Card& card);
void takeFromSlot(Game& game, const std::string& slot, const Card& card);

}  // namespace ravel
