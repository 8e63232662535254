// The prize ladder (`kazanova` in data and saves). With each ad the player climbs one step and wins
// prizes; on some steps he may also choose a card. A fast ladder grants the prizes at once, while a
// ladder from an older save collects them and delivers them later.
#pragma once

#include <vector>

#include "model/cards/Prizes.h"

namespace ravel {

class Game;
struct NodeData;

struct LadderStep {
    const Prizes* win;
    const PrizeChoice* mainPrize;  ///< null if there is no card to choose
};
/// Returns the steps of the ladder. For beginners, the steps have other prizes.
std::vector<LadderStep> ladderSteps(const Game& game, const NodeData& ladder);

enum class LadderState {
    Open,
    Resting,     ///< the player has to wait until the record's `time`
    Delivering,  ///< the prizes are on their way until `time`; the player can climb further
    Arrived,     ///< the player can take the prizes
};
LadderState ladderState(Game& game, const NodeData& ladder);

/// Makes this ladder a fast one for good. This is done with every ladder that opens now.
void makeLadderFast(Game& game, const NodeData& ladder);
bool isLadderFast(const Game& game, const NodeData& ladder);

/// Climbs one step after an ad, and returns the prizes that were drawn. If the player may also
/// choose a card, the cards are saved in the record's `offer` until `pickPrize` is called, even if
/// the program ends before that. Does nothing at the top, or while an `offer` is waiting.
std::vector<CardRecord> climbLadder(Game& game, const NodeData& ladder);
/// Grants the card that the player has chosen, and ends the offer. `card` is empty if there was
/// nothing left to choose from.
void pickPrize(Game& game, const NodeData& ladder, const std::optional<CardRecord>& card);

/// The prizes that the player has won on one step.
struct StepPrizes {
    std::vector<CardRecord> drawn{};
    std::optional<CardRecord> picked{};
};
StepPrizes wonOnStep(const Game& game, const NodeData& ladder, int step);

/// Grants the prizes that have arrived, and starts the wait until the player can climb again, all
/// in one save. Returns the prizes.
std::vector<CardRecord> takeDelivery(Game& game, const NodeData& ladder);

}  // namespace ravel
