// The tournament's windows about leagues: the player's result in a tournament, the prizes of a
// league, and all leagues with the times that lead into them.
#pragma once

#include "model/online/Tournament.h"
#include "ui/SmallHelpManager.h"
#include "ui/Window.h"

namespace ravel {

/// Shows the result with fireworks. The prizes are granted when the window opens, and shown when
/// the player presses OK.
class EndTournamentMenu final : public Window {
public:
    EndTournamentMenu(Game& game, const NodeData& tournament, const TournamentEnd& end);

private:
    void showFireworks();
};

/// Shows the prizes of each place. Cards lie face down, since they will be chosen at random.
class ShowAwardsMenu final : public Window {
public:
    ShowAwardsMenu(Game& game, const NodeData& tournament, int league);

private:
    void addPlace(int place, const Prizes& prizes);

    SmallHelpManager tips_;
};

/// Shows all leagues. Tapping a goblet opens the prizes of its league.
class AllLeaguesTimeMenu final : public Window {
public:
    /// `times` is `TournamentState::leagueTimes`; `ownLeague` is the player's league.
    AllLeaguesTimeMenu(Game& game, const NodeData& tournament, const std::vector<int>& times,
                       int ownLeague);
};

}  // namespace ravel
