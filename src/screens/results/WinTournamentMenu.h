// The end of a try in the tournament: how long the player has lasted, and which place the server
// gives him. If his time wins whole leagues at once, he also gets the prizes of their first places.
#pragma once

#include "model/online/Tournament.h"
#include "screens/results/RewardSequence.h"

namespace ravel {

class GameEngine;
struct BattleResult;

class WinTournamentMenu final : public RewardSequence {
public:
    /// `score` contains the fields of the message that reports the try to the server.
    WinTournamentMenu(Game& game, const NodeData& tournament, int seconds, Record score);

private:
    Task play(Record score);
    struct Answer;
    Wait sendRequest(const Record& score, Answer& answer);
    Task showAutoWinAnimation(TournamentScore score);
    void showThisKubok(int league, int place);
    void showWayOut();

    const NodeData& levelData_;
    Ref<Group> kubok_;
    bool hasWayOut_ = false;
};

/// Handles the victory as well as the defeat in such a battle.
Callback settleTournament(Game& game, GameEngine& battle, const BattleResult& result);

}  // namespace ravel
