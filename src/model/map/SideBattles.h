// What the side battles (outpost, islands, event, arenas and tournament) have in common. Each kind
// has its own rules in a file of its own. All of them save a win completely before they show it,
// and a wrong clock neither closes a place for good nor pays anything twice.
#pragma once

#include "model/cards/Reward.h"
#include "model/levels/BattleSetup.h"
#include "model/levels/WaveSet.h"
#include "services/state/Calendar.h"

namespace ravel {

struct NodeData;
struct NodeRecord;

/// Returns the record of an open place. Throws if the place isn't open.
NodeRecord& recordOf(Game& game, const NodeData& place);
const NodeRecord& recordOf(const Game& game, const NodeData& place);

// ---- into the battle

inline constexpr int SIDE_BATTLE_LIVES = 5;

/// How strong the waves of a battle are.
struct Toughness {
    int startMoney = 0;
    int waves = 1;
    int moreHps = 0;  ///< added to the `SurvivalStartHps` of the wave set
    int lives = SIDE_BATTLE_LIVES;
};

/// Returns the battle for this turn, counted from 0. After the last battle the first one follows
/// again.
inline const std::string& nextOf(const std::vector<std::string>& levels, int turn) {
    return levels[static_cast<std::size_t>(turn) % levels.size()];
}

/// Makes new random waves for all roads of the plan's field. They stay in the plan, so a restarted
/// battle has the same ones.
void fillBalance(Game& game, BattlePlan& plan, WaveSet set, const Toughness& toughness);

/// Makes this plan the next battle, and `place` the last played one.
void prepareSideBattle(Game& game, const NodeData& place, BattlePlan plan);

// ---- waits

/// Ends the wait of this place now, after the player has paid gems for it.
void endWait(Game& game, const NodeData& place);
/// Shortens the wait of this place by ADS_SKIP_TIME minutes, after an ad. If this was the last ad
/// that the player may watch in a row and the wait goes on, a pause begins; `game.timers` stores it
/// under the name of the place.
void shortenWait(Game& game, const NodeData& place, bool isLastFilm, Seconds pause);

/// The functions that shorten the wait of one kind of place, for the buttons that offer this.
struct WaitRules {
    Seconds (*left)(Game& game, const NodeData& place);
    int (*price)(Game& game, const NodeData& place);  ///< gems for all the time that is left
    /// The time until another ad can shorten the wait.
    Seconds (*filmPause)(Game& game, const NodeData& place);
    void (*shorten)(Game& game, const NodeData& place, bool isLastFilm);
};

// ---- out of it

/// What a win has paid. The result window leaves out what is empty.
struct SideWin {
    int stars = 0;
    Reward reward{};
    std::vector<CardRecord> chest{};   ///< the prizes for wins in a row
    std::vector<std::string> offer{};  ///< names of cards, one of which the player may choose
};

/// Returns the highest number of wins in a row that pays a chest; 0 if there are no chests.
int longestStreak(const Combo& combo);
/// Pays the chest for this number of wins in a row, if there is one, and returns its cards.
std::vector<CardRecord> payStreak(Game& game, const Combo& combo, int winCount);

}  // namespace ravel
