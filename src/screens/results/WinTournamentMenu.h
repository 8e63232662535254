// Shows the result of a try in the tournament: how long the player has lasted, and his place in the
// league's ranking. If he has lasted long enough, he immediately gets the first place of his
// league, and perhaps of the next ones as well. The window then shows these leagues and their first
// prizes.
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

/// Handles both the victory and the defeat in a battle of the tournament.
Callback settleTournament(Game& game, GameEngine& battle, const BattleResult& result);

}  // namespace ravel
