// Messages as the server of a card duel sends them, with the values that a test needs.
#pragma once

#include "model/minigames/DuelMatch.h"
#include "services/saves/SaveValue.h"

namespace ravel {

inline Record recordOf(const Json& json) { return Record::parse(json.dump()); }

/// The start of a match between the player "me" and "you". All cards are Knights of level 1 with
/// equal edges.
inline Json duelStart(const std::string& first = "me") {
    Json hand = Json::array();
    for (int i = 0; i < DuelDeck::SIZE; ++i)
        hand.push_back({{"name", "Knight"}, {"level", 1}, {"data", {3, 3, 3, 3}}});
    const Json players{{"me", {{"cards", hand}}}, {"you", {{"cards", hand}}}};
    const Json accepted{{{"id", "you"}, {"name", "Ulf"}}, {{"id", "me"}, {"name", "Ann"}}};
    return {{"id", "me"},
            {"challenge",
             {{"data",
               {{"challengeId", "c1"},
                {"nextPlayer", first},
                {"accepted", accepted},
                {"matchData", {{"gameRules", {{"players", players}}}}}}}}}};
}

struct Move {
    int tries = 1;
    std::string player = "you";
    int card = 0, x = 0, y = 0;
    std::string next = "me";
    Json changes = Json::array();
};
inline Json duelTurn(const Move& move) {
    const Json step{{"player", move.player},
                    {"x", move.x},
                    {"y", move.y},
                    {"card", move.card},
                    {"stepArray", move.changes}};
    const Json data{
        {"tries", move.tries}, {"gameRules", {{"score", {{"me", 4}, {"you", 6}}}}}, {"step", step}};
    return {{"data", {{"challenge", {{"nextPlayer", move.next}, {"matchData", data}}}}}};
}

}  // namespace ravel
