// A card as saves hold it, for every section that has one to keep.
#pragma once

#include <nlohmann/json_fwd.hpp>

#include "model/cards/Card.h"

namespace ravel {

class CardDefinitions;

nlohmann::json writeCard(const Card& card);
/// The amount is its level, too.
nlohmann::json writeCard(ThingCard card);
/// None unless the game has a card of that name. Its level is brought into what the card allows.
std::optional<Card> readCard(const nlohmann::json& stored, const CardDefinitions& definitions);
/// A card that this version has not. The section that finds one keeps it in the save as it came.
bool isUnknownCard(const nlohmann::json& stored, const CardDefinitions& definitions);

}  // namespace ravel
