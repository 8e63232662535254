// A timed contest on the server: all players fight the same waves, and the one who holds out
// longest leads his group. The functions check the server's answers, prepare battles and pay
// prizes. Leagues and places are counted from 1 here, but from 0 on the server.
#pragma once

#include "engine/Record.h"
#include "model/Game.h"
#include "model/cards/Prizes.h"
#include "services/events/ResultEvents.h"

namespace ravel {

struct BackEndReply;
struct BattleSetup;
struct NodeData;

/// The number of goblets. If the server has more leagues, they look and pay like the last one.
inline constexpr int LEAGUE_COUNT = 20;

/// Returns the league's name and its step, which counts down to 1: "Copper Pot League 3".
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
    /// Returns the seconds after which the player leaves his league at once; nothing in the highest
    /// one.
    std::optional<int> timeToRise() const;
};

/// Returns the player's place in a reply, counted from 1. Returns nothing if it is missing or
/// impossible.
std::optional<int> placeIn(const BackEndReply& reply);
/// Returns nothing if the reply makes no sense. Then the caller must not change anything.
std::optional<TournamentState> readTournament(const BackEndReply& reply);
/// Writes the server's answer into the save, for people who read the file. The game never reads it
/// from there.
void keepTournament(Game& game, const BackEndReply& reply);

// ---- scores

/// Returns the fields that report a try: how long it lasted, and which heroes fought with which
/// equipment.
Record scoreFields(const Game& game, const BattleSetup& battle, int seconds);

struct TournamentScore {
    int league = 1;
    int place = 1;
    std::vector<int> autoWin{};        ///< leagues that the player has won by his time alone
    std::vector<CardRecord> prizes{};  ///< the prizes for the first places in these leagues
};
/// Grants the prizes for the player's time, which the server reports only once. Returns nothing if
/// the reply makes no sense.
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
/// Leaves out rows that make no sense. Returns nothing if there is no list.
std::optional<Ranking> readRanking(const BackEndReply& reply);

// ---- battles and prizes

/// Makes a try in this tournament the next battle.
void prepareTournament(Game& game, const NodeData& place, int tournament);

/// Returns null if this place wins nothing. Leagues that the table doesn't contain have the prizes
/// of its last one.
const Prizes* prizesOf(const NodeData& tournament, int league, int place);
/// Draws and grants the prizes for these results in one save, and returns them.
std::vector<CardRecord> payPlaces(Game& game, const NodeData& tournament,
                                  const std::vector<TournamentEnd>& won);

}  // namespace ravel
