// Who can wear which piece of equipment, and which towers a card can train. A card goes from the
// pool into a place and back, so that at any moment it is in exactly one of them.
#pragma once

#include "model/cards/Card.h"
#include "model/cards/CardManager.h"
#include "services/constants/UnitType.h"

namespace ravel {

class Game;

// ---- heroes

/// He has the place for it, and it is nobody else's. Whether he is owned is not asked.
bool canWear(const Game& game, const std::string& hero, const Card& item);
/// Some owned hero can.
bool isWearable(const Game& game, const Card& item);
/// The last owned hero who has a free place for a card of the pool; empty if there is none.
std::string findFreeSlotHero(const Game& game);
void putOn(Game& game, const std::string& hero, const Card& item);
/// Whatever he wears in that place goes back to the pool.
void clearPlace(Game& game, const std::string& hero, const std::string& place);
/// The cards of a set that is paid for. He puts on all that he can; what was in its place goes back
/// to the pool.
void giveSet(Game& game, const std::string& hero, const std::string& set);

// ---- towers

/// Those that a card of the pool can train, or NONE for a magic card.
UnitType trainedBy(const Game& game, const Card& card);
/// What lies in the slots of such towers, or in those for magic.
const Slots& trainingSlots(const Game& game, UnitType type);
/// There is a free slot, and a card for it.
bool isTrainingPossible(const Game& game);
void addToSlot(Game& game, const std::string& slot, const Card& card);
void takeFromSlot(Game& game, const std::string& slot, const Card& card);

}  // namespace ravel
