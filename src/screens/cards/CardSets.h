// How the cards of a set are shown: like a hand of cards before they are bought, and in flight to
// whoever has bought them.
#pragma once

#include "engine/Task.h"
#include "ui/CardModel.h"

namespace ravel {

/// Around the middle of the group. A tap on a card tells all about it.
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
/// Spinning and shedding sparks, without a sound. Where it lands it stays.
Task flyCard(Game& game, Scope& scope, Ref<CardModel> card, std::vector<FlightLeg> way,
             Sparks sparks);

}  // namespace ravel
