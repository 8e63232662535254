// A server with scripted answers, for tests and developers. `setGoodDay` gives it answers for
// tournaments, rankings and gifts.
#pragma once

#include <algorithm>

#include "services/online/BackEndClient.h"
#include "services/saves/SaveValue.h"

namespace ravel {

struct FakeServer : BackEndClient {
    using Status = BackEndReply::Status;

    void answer(const std::string& key, const Json& data) {
        replies[key] = BackEndReply{Status::Ok, Record::parse(data.dump())};
    }
    int count(const std::string& key) const {
        return static_cast<int>(std::ranges::count(asked, key));
    }
    /// Answers the first call with this key that was left without an answer. If this function is
    /// called again, the same call is answered again, because a real server may also answer twice.
    void answerLate(const std::string& key, const Json& data) {
        const OnReply answer = waiting[key].at(0);
        answer({Status::Ok, Record::parse(data.dump())});
    }

    /// The answer to each kind of call. The key is the message's key, "auth", "account" or a file's
    /// code. A call whose answer is empty waits for `answerLate`.
    std::map<std::string, std::optional<BackEndReply>> replies{{"auth", BackEndReply{Status::Ok}}};
    /// The status of the answer to calls that aren't in `replies`, except those for the save.
    Status otherwise = Status::Failed;
    /// The player's save on this server. The game loads it in parts of at most `longestPart` bytes.
    std::string storedSave;
    std::size_t longestPart = 0;
    /// The parts of the save that the game has sent. The server refuses parts that are longer than
    /// `longestPart`.
    std::vector<std::string> uploaded;

    std::vector<std::string> asked;
    std::map<std::string, std::vector<OnReply>> waiting;
    Record lastFields;
    std::vector<std::string> sentNames;  ///< the names that the player has chosen
    int disconnections = 0;

private:
    void changeDisplayName(const std::string& name) override { sentNames.push_back(name); }
    void disconnect() override { ++disconnections; }

    void request(Question question, std::string_view key, const Record& fields,
                 const OnReply& answer) override {
        asked.emplace_back(question == Question::Auth            ? "auth"
                           : question == Question::AccountDetail ? "account"
                                                                 : key);
        lastFields = fields;
        if (key == "LOAD_PART_DATA" && !replies.contains("LOAD_PART_DATA"))
            return answer(partOfSave(fields));
        if (key == "SAVE_GAME_PART_PROGRESS" && longestPart > 0) return answer(takePart(fields));
        const auto reply = replies.find(asked.back());
        if (reply == replies.end()) return answer({otherwise});
        if (reply->second) return answer(*reply->second);
        waiting[asked.back()].push_back(answer);
    }

    BackEndReply partOfSave(const Record& fields) const {
        const std::size_t size = storedSave.size() / fields.get<int>("COUNT") + 1;
        if (size > longestPart) return {Status::Failed};
        const std::size_t start = std::min(size * (fields.get<int>("PART") - 1), storedSave.size());
        return {Status::Ok, Record().with("PART_DATA", storedSave.substr(start, size))};
    }

    BackEndReply takePart(const Record& fields) {
        const auto data = fields.get<std::string>("DATA");
        if (data.size() > longestPart) return {Status::Failed};
        if (fields.get<int>("PART") == 1) uploaded.clear();
        uploaded.push_back(data);
        return {Status::Ok};
    }
};

// ---- a tournament on a server that works

/// The state of a player in a tournament. If `place` is empty, he hasn't played in it yet.
inline Json tournamentCheck(std::optional<int> place = {}) {
    Json check{{"LEAGUE", 5},
               {"TIME", 8070},
               {"END_TIME", 11'670},
               {"TRY_COUNT", 0},
               {"TIME_LEFT", -5},
               {"AUTO_GO", 2},
               {"TOURNAMENT", 24},
               {"IS_ENDED", false},
               {"AUTO_TIME",
                {35, 75, 95, 115, 145, 165, 185, 200, 225, 260, 300, 350, 400, 450, 500, 550, 600,
                 650, 900}}};
    if (place) check["RANK"] = *place - 1;
    return check;
}

/// A ranking of twelve players, with the player `me` at `place`. If `place` is 0, `me` isn't in the
/// list.
inline Json tournamentRanking(const std::string& me, int place) {
    static constexpr std::array NAMES{"Marla", "Otto",  "Wim", "Ida",   "Jonne", "Pippa",
                                      "Brom",  "Tilly", "Gus", "Hedda", "Arlo",  "Nan"};
    static constexpr std::array HEROES{"Hero1", "HeroMage", "Hero5"};
    Json rows = Json::array();
    for (int rank = 1; rank <= std::ssize(NAMES); ++rank) {
        const bool isMine = rank == place;
        Json heroes = Json::array();
        for (int hero = 0; hero <= rank % 3; ++hero)
            heroes.push_back({{"name", HEROES[(rank + hero) % 3]}, {"items", Json::object()}});
        rows.push_back({{"rank", rank},
                        {"SCORE", 860 - 31 * rank},
                        {"userId", isMine ? me : "player " + std::to_string(rank)},
                        {"userName", isMine ? "You" : NAMES[rank - 1]},
                        {"HERO_DATA", heroes}});
        if (rank % 4 == 1) rows.back()["wins"] = {"league1", "league6", "league6"};
    }
    Json ranking{{"DATA", rows}, {"TOP_ONE", "player 1"}};
    if (place > 0) ranking["YOU"] = rows[place - 1];
    return ranking;
}

/// Gives the server answers for tournaments, rankings and gifts. Most other calls find no server.
inline void setGoodDay(FakeServer& server) {
    server.otherwise = BackEndReply::Status::Absent;
    server.answer("account", {{"displayName", "Soup Knight"}, {"userId", "me"}});
    server.answer("TOURNAMENT_CHECK", tournamentCheck(3));
    server.answer("TOURNAMENT_START", {{"IS_CAN_START", true}, {"TOURNAMENT", 24}});
    server.answer("TOURNAMENT_GET_TOP", tournamentRanking("me", 0));
    server.answer("TOURNAMENT_GET_MY_TOP", tournamentRanking("me", 3));
    server.answer("TOURNAMENT_SCORE_SET", {{"RANK", 1}, {"LEAGUE", 5}});
    server.answer("TOURNAMENT_GET_RANK", {{"IS_CAN_START", true}, {"TIME_LEFT", -5}, {"RANK", 2}});
    server.answer("GST", tournamentRanking("me", 7));
    server.answer("CHECK_GIFT", {{"PRIZE", {"G50", "Elf"}}, {"TEXTS", {"With love from home."}}});
}

}  // namespace ravel
