// The end of a try in the tournament: how long it has lasted, and what the server makes of it. A
// time that wins whole leagues wins their first prizes, too.
#pragma once

#include "model/online/Tournament.h"
#include "screens/results/RewardSequence.h"

namespace ravel {

class GameEngine;
struct BattleResult;

class WinTournamentMenu final : public RewardSequence {
public:
    /// `score` holds the fields of the message that tells the server.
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

/// For both ends that such a battle can come to.
Callback settleTournament(Game& game, GameEngine& battle, const BattleResult& result);

}  // namespace ravel
