// The result of an arena, whether the player has won or lost: how long he has lasted, and the
// prizes of the waves that he has reached for the first time.
#pragma once

#include "model/map/Arenas.h"
#include "screens/results/RewardSequence.h"

namespace ravel {

class GameEngine;
struct BattleResult;

class SurvivalMenu final : public RewardSequence {
public:
    SurvivalMenu(Game& game, const ArenaRun& run, const std::string& arena);

private:
    void addLabel(Vec2 place, const std::string& textKey);
    Ref<Text> addValue(Vec2 place, Vec2 plate, const std::string& value);
    Task play(ArenaRun run);
    void celebrate(int seconds);

    Ref<Text> best_, time_;
};

Callback settleArena(Game& game, GameEngine& battle, const BattleResult& result);

}  // namespace ravel
