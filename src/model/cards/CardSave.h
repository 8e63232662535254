// How saves store a card. Used by every section that contains cards.
#pragma once

#include <nlohmann/json_fwd.hpp>

#include "model/cards/Card.h"

namespace ravel {

class CardDefinitions;

nlohmann::json writeCard(const Card& card);
/// Stores the amount both as the count and as the level.
nlohmann::json writeCard(ThingCard card);
/// Returns nothing if the game has no card of that name. A level that the card doesn't have is
/// replaced by the nearest one.
std::optional<Card> readCard(const nlohmann::json& stored, const CardDefinitions& definitions);
/// True if this version of the game doesn't have the card, and also for amounts such as gems. The
/// caller keeps the entry of an unknown card in the save as it is.
bool isUnknownCard(const nlohmann::json& stored, const CardDefinitions& definitions);

}  // namespace ravel
