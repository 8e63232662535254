#include "model/cards/Card.h"

#include "services/GameEvents.h"

namespace ravel {

Facts factsOf(const Card& card) { return {{"name", card.name}, {"level", card.level}}; }

}  // namespace ravel
