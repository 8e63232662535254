// The prize ladder (`kazanova` in data and saves): each film climbs a step, and on some steps the
// player also picks one card out of a few. A fast ladder grants each prize at once and then rests
// for a day. One of an older save collects them all, and every step makes their delivery take
// longer.
#pragma once

#include <vector>

#include "model/cards/Prizes.h"

namespace ravel {

class Game;
struct NodeData;

struct LadderStep {
    const Prizes* win;
    const PrizeChoice* mainPrize;  ///< null: none to pick
};
/// Those of the player's first days, or of all others.
std::vector<LadderStep> ladderSteps(const Game& game, const NodeData& ladder);

enum class LadderState {
    Open,
    Resting,     ///< until the record's `time`
    Delivering,  ///< the same, but it can be climbed further
    Arrived,     ///< the prizes wait to be taken
};
LadderState ladderState(Game& game, const NodeData& ladder);

/// One that opens now is a fast one, for good.
void makeLadderFast(Game& game, const NodeData& ladder);
bool isLadderFast(const Game& game, const NodeData& ladder);

/// After the film: draws what the next step gives and, if there is something to pick, the record's
/// `offer`, which waits for `pickPrize` even through a restart. Answers what was drawn. At the top,
/// or while an `offer` waits, it does nothing.
std::vector<CardRecord> climbLadder(Game& game, const NodeData& ladder);
/// None, if there was nothing left to choose from.
void pickPrize(Game& game, const NodeData& ladder, const std::optional<CardRecord>& card);

/// What a step has given so far.
struct StepPrizes {
    std::vector<CardRecord> drawn{};
    std::optional<CardRecord> picked{};
};
StepPrizes wonOnStep(const Game& game, const NodeData& ladder, int step);

/// Grants what has arrived, and the ladder rests: all in one save. Answers the prizes, to be shown.
std::vector<CardRecord> takeDelivery(Game& game, const NodeData& ladder);

}  // namespace ravel
