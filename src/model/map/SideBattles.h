// What the battles beside the road have in common: outpost, islands, event, arenas, tournament.
// They differ in numbers. Their rules lie in files of their own, and keep to these promises:
//
// - Waves are made when the player starts from the window, and stay in `Game::nextBattle`, so a
//   restart meets the same.
// - A win is worked out and saved whole before anything of it is shown.
// - A clock that was set back, or far ahead, shuts no place and pays nothing twice.
#pragma once

#include "model/cards/Reward.h"
#include "model/levels/BattleSetup.h"
#include "model/levels/WaveSet.h"
#include "services/state/Calendar.h"

namespace ravel {

struct NodeData;
struct NodeRecord;

/// Of a place that is open.
NodeRecord& recordOf(Game& game, const NodeData& place);
const NodeRecord& recordOf(const Game& game, const NodeData& place);

// ---- into the battle

inline constexpr int SIDE_BATTLE_LIVES = 5;

/// How hard the waves are that a battle gets.
struct Toughness {
    int startMoney = 0;
    int waves = 1;
    int moreHps = 0;  ///< on top of the set's `SurvivalStartHps`
    int lives = SIDE_BATTLE_LIVES;
};

/// The one whose turn it is, counted from 0, when they are played over and over.
inline const std::string& nextOf(const std::vector<std::string>& levels, int turn) {
    return levels[static_cast<std::size_t>(turn) % levels.size()];
}

/// Draws new waves for as many roads as its field has.
void fillBalance(Game& game, BattlePlan& plan, WaveSet set, const Toughness& toughness);

/// Makes that the next battle, fought at that place, which becomes the last played one.
void prepareSideBattle(Game& game, const NodeData& place, BattlePlan plan);

// ---- waits

/// For gems: the place's wait is over now.
void endWait(Game& game, const NodeData& place);
/// A film takes ADS_SKIP_TIME minutes off the place's wait. After the last that the player may
/// watch in a row, unless that ends the wait, there is a pause, which `game.timers` know by the
/// name of the place.
void shortenWait(Game& game, const NodeData& place, bool isLastFilm, Seconds pause);

/// What shortens the wait of one kind of place, for the buttons that offer it.
struct WaitRules {
    Seconds (*left)(Game& game, const NodeData& place);
    int (*price)(Game& game, const NodeData& place);  ///< in gems, for all that is left
    /// Until the next film counts.
    Seconds (*filmPause)(Game& game, const NodeData& place);
    void (*shorten)(Game& game, const NodeData& place, bool isLastFilm);
};

// ---- out of it

/// What a win has paid: a result shows what is there, and leaves out the rest.
struct SideWin {
    int stars = 0;
    Reward reward{};
    std::vector<CardRecord> chest{};   ///< for wins in a row
    std::vector<std::string> offer{};  ///< names of cards, of which the player is to pick one
};

/// The mark that ends a row of wins; 0 if none pays.
int longestStreak(const Combo& combo);
/// Pays the chest that `winCount` wins in a row bring, if there is one.
std::vector<CardRecord> payStreak(Game& game, const Combo& combo, int winCount);

}  // namespace ravel
