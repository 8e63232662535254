// A timed contest on the server. All players fight the same waves, and the player who holds out
// longest leads his group. These functions check the server's answers, prepare battles and pay
// prizes. They count leagues and places from 1, but the server mostly counts them from 0.
#pragma once

#include "engine/Record.h"
#include "model/Game.h"
#include "model/cards/Prizes.h"
#include "services/events/ResultEvents.h"

namespace ravel {

struct BackEndReply;
struct BattleSetup;
struct NodeData;

/// The number of leagues with a goblet of their own. If the server has more leagues, the higher
/// ones look and pay like the last of these.
inline constexpr int LEAGUE_COUNT = 20;

/// Returns the league's name with a number that counts down to 1: "Copper Pot League 3".
std::string leagueCaption(Localization& texts, int league);
std::string gobletOf(int league);
std::string leagueChestOf(int league);

/// The state of a tournament for this player.
struct TournamentState {
    int league = 1;
    std::optional<int> place{};          ///< in the player's group; empty before his first try
    std::optional<TournamentEnd> win{};  ///< the last result, if it wasn't shown yet
    bool isEnded = false;
    bool isOldVersion = false;  ///< this version of the game is too old to take part
    Seconds time = 0;           ///< until the tournament ends
    Seconds endTime = 0;        ///< until its results are known
    Seconds timeLeft = 0;       ///< until the next free try; 0 if there is one now
    int tryCount = 0;           ///< tries that the player has paid for
    int tournament = 0;
    int autoGo = 0;  ///< how many places of the group move up when the tournament ends
    /// By league: the player moves up at once if he holds out for this number of seconds.
    std::vector<int> leagueTimes{};

    int nextTryCost() const;
    /// Returns how many seconds the player must hold out to move up at once. Returns nothing in the
    /// highest league.
    std::optional<int> timeToRise() const;
};

/// Returns the player's place in a reply, counted from 1. Returns nothing if it is missing or
/// impossible.
std::optional<int> placeIn(const BackEndReply& reply);
/// Returns nothing if the reply is invalid. Then the caller must not change anything.
std::optional<TournamentState> readTournament(const BackEndReply& reply);
/// Writes the server's answer into the save, for people who read that file. The game never reads it
/// from the save.
void keepTournament(Game& game, const BackEndReply& reply);

// ---- scores

/// Returns the fields that report a try to the server: how long the player held out, which heroes
/// fought, and their equipment.
Record scoreFields(const Game& game, const BattleSetup& battle, int seconds);

struct TournamentScore {
    int league = 1;
    int place = 1;
    std::vector<int> autoWin{};        ///< leagues that the player has won by his time alone
    std::vector<CardRecord> prizes{};  ///< the prizes for the first places in these leagues
};
/// Grants the prizes that the player has won by his time alone; the server reports them only once.
/// Returns nothing if the reply is invalid.
std::optional<TournamentScore> settleScore(Game& game, const NodeData& tournament,
                                           const BackEndReply& reply);

// ---- rankings

struct LeaderboardRow {
    struct Hero {
        std::string skin;
        std::vector<std::string> items;  ///< the equipment that the hero wore
    };

    int rank = 1;
    int score = 0;  ///< in seconds
    std::string userName;
    std::string userId;
    std::vector<Hero> heroes{};
    std::map<std::string, int> wins{};  ///< the number of each medal
};

struct Ranking {
    std::vector<LeaderboardRow> data;
    std::optional<LeaderboardRow> you{};
    std::string topOne{};  ///< the user id of the leader
};
/// Reads the ranking, without rows that are invalid. Returns nothing if the reply contains no list.
std::optional<Ranking> readRanking(const BackEndReply& reply);

// ---- battles and prizes

/// Makes the player's next try in this tournament the next battle.
void prepareTournament(Game& game, const NodeData& place, int tournament);

/// Returns the prizes for this place in the ranking, or null if there are none. Leagues that the
/// data doesn't define have the same prizes as its last league.
const Prizes* prizesOf(const NodeData& tournament, int league, int place);
/// Draws the prizes for these results, grants them in one save, and returns them.
std::vector<CardRecord> payPlaces(Game& game, const NodeData& tournament,
                                  const std::vector<TournamentEnd>& won);

}  // namespace ravel
