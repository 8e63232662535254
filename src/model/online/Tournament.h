// A timed contest that the server keeps: everybody fights the same waves, and whoever holds out
// longest leads his group. Here the server's answers are read and checked, a try is made into a
// battle, and prizes are paid. Leagues and places count from 1; the server counts them from 0.
#pragma once

#include "engine/Record.h"
#include "model/Game.h"
#include "model/cards/Prizes.h"
#include "services/events/ResultEvents.h"

namespace ravel {

struct BackEndReply;
struct BattleSetup;
struct NodeData;

/// As many as there are goblets. If the server has more, they look and pay like the last one.
inline constexpr int LEAGUE_COUNT = 20;

/// Its name and its step, which counts down to 1: "Copper Pot League 3".
std::string leagueCaption(Localization& texts, int league);
std::string gobletOf(int league);
std::string leagueChestOf(int league);

/// How a tournament stands for the player.
struct TournamentState {
    int league = 1;
    std::optional<int> place{};          ///< in the group; none before the first try
    std::optional<TournamentEnd> win{};  ///< of the last one, not shown yet
    bool isEnded = false;
    bool isOldVersion = false;  ///< this game is too old to take part
    Seconds time = 0;           ///< until it ends
    Seconds endTime = 0;        ///< until its results are there
    Seconds timeLeft = 0;       ///< until the next free try; 0: one is due
    int tryCount = 0;           ///< those that were paid for
    int tournament = 0;
    int autoGo = 0;  ///< so many places of the group move up when the tournament ends
    /// By league: whoever holds out for so many seconds moves up at once.
    std::vector<int> leagueTimes{};

    int nextTryCost() const;
    /// The time that lifts the player out of his league; none in the highest.
    std::optional<int> timeToRise() const;
};

/// The player's place that a reply tells, counted from 1; none if there is none or it makes no
/// sense.
std::optional<int> placeIn(const BackEndReply& reply);
/// None if it makes no sense: then nothing may change.
std::optional<TournamentState> readTournament(const BackEndReply& reply);
/// Writes the server's answer into the save, for people who read the file. The game never reads it
/// there.
void keepTournament(Game& game, const BackEndReply& reply);

// ---- scores

/// The fields of a try's result: how long it lasted, and who fought in what.
Record scoreFields(const Game& game, const BattleSetup& battle, int seconds);

struct TournamentScore {
    int league = 1;
    int place = 1;
    std::vector<int> autoWin{};        ///< leagues that this time alone has won
    std::vector<CardRecord> prizes{};  ///< of their first places
};
/// Grants what the time has won; the server tells of it once. None if the reply makes no sense.
std::optional<TournamentScore> settleScore(Game& game, const NodeData& tournament,
                                           const BackEndReply& reply);

// ---- rankings

struct LeaderboardRow {
    struct Hero {
        std::string skin;
        std::vector<std::string> items;  ///< the parts that he wore
    };

    int rank = 1;
    int score = 0;  ///< seconds
    std::string userName;
    std::string userId;
    std::vector<Hero> heroes{};
    std::map<std::string, int> wins{};  ///< medals
};

struct Ranking {
    std::vector<LeaderboardRow> data;
    std::optional<LeaderboardRow> you{};
    std::string topOne{};  ///< the leader's id
};
/// Rows that make no sense are left out. None if there is no list.
std::optional<Ranking> readRanking(const BackEndReply& reply);

// ---- battles and prizes

/// Makes the try of that tournament the next battle.
void prepareTournament(Game& game, const NodeData& place, int tournament);

/// Null if that place wins nothing. Leagues beyond the table win what its last one does.
const Prizes* prizesOf(const NodeData& tournament, int league, int place);
/// Draws and grants them, in one save, and answers what to show.
std::vector<CardRecord> payPlaces(Game& game, const NodeData& tournament,
                                  const std::vector<TournamentEnd>& won);

}  // namespace ravel
