// Shows the cards of an equipment set: spread out like a hand of cards while the set is for sale,
// and flying to the hero after the purchase.
#pragma once

#include "engine/Task.h"
#include "ui/CardModel.h"

namespace ravel {

/// Creates the cards around the origin of a new group. A tap on a card opens its description.
Ref<Group> makeCardFan(Game& game, const std::vector<std::string>& items);

struct FlightLeg {
    Vec2 to;
    int time;  ///< in milliseconds
    Ease x, y;
    float scale = 1;
};
struct Sparks {
    int count;
    float scale = 1;
};
/// Moves a card along `way`, spinning and with sparks, but without sound. The card stays at the end
/// of the way.
Task flyCard(Game& game, Scope& scope, Ref<CardModel> card, std::vector<FlightLeg> way,
             Sparks sparks);

}  // namespace ravel
