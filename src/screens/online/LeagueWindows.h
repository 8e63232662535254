// What the tournament tells about its leagues: the result of one that has ended, the prizes of a
// league, and all leagues with the times that lead into them.
#pragma once

#include "model/online/Tournament.h"
#include "ui/SmallHelpManager.h"
#include "ui/Window.h"

namespace ravel {

/// With fireworks. The prize is in the collection when it opens, and is shown when it is left.
class EndTournamentMenu final : public Window {
public:
    EndTournamentMenu(Game& game, const NodeData& tournament, const TournamentEnd& end);

private:
    void showFireworks();
};

/// Place by place. What chance decides lies face down.
class ShowAwardsMenu final : public Window {
public:
    ShowAwardsMenu(Game& game, const NodeData& tournament, int league);

private:
    void addPlace(int place, const Prizes& prizes);

    SmallHelpManager tips_;
};

/// A tap on a goblet opens the prizes of its league.
class AllLeaguesTimeMenu final : public Window {
public:
    /// `times` are those of `TournamentState`, `ownLeague` is the player's league.
    AllLeaguesTimeMenu(Game& game, const NodeData& tournament, const std::vector<int>& times,
                       int ownLeague);
};

}  // namespace ravel
