/*
 * Plays the server's part in the card duel within the game: it answers requests with JSON and
 * reports each move through `told`. `request` handles the duel's keys and leaves the others to
 * BackEndClient. startMatch deals both hands, and makeStep carries out and reports a move for
 * either side. After a player's move a timer calls answerMove, which picks the opponent's move and
 * passes it to makeStep as well.
 */
#include "backstage/DuelOpponent.h"

#include <nlohmann/json.hpp>

#include "model/Draws.h"
#include "model/Game.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardTypes.h"
#include "screens/minigames/GameServer.h"

namespace ravel {
namespace {

using Json = nlohmann::json;

/// The players' ids, indexed by DuelSide.
constexpr std::array<const char*, 2> IDS{"player", "opponent"};
constexpr Duration THINKING = ms(700);

const char* idOf(DuelSide side) { return IDS[static_cast<std::size_t>(side)]; }

// The data is built as nlohmann JSON and becomes a Record by way of its text.
BackEndReply ok(const Json& data) { return {BackEndReply::Status::Ok, Record::parse(data.dump())}; }

/// Keeps the opponent as long as the game exists, since the screens only store a pointer to it.
struct PracticeSeat {
    std::unique_ptr<DuelOpponent> opponent;
};

}  // namespace

void DuelOpponent::install(Game& game) {
    auto& seat = game.shared<PracticeSeat>();
    // A second call keeps the opponent, so pointers to it stay valid and matches_ goes on
    // counting.
    if (!seat.opponent) seat.opponent = std::make_unique<DuelOpponent>(game);
    game.shared<DuelHost>().server = seat.opponent.get();
}

void DuelOpponent::request(Question question, std::string_view key, const Record& fields,
                           const OnReply& answer) {
    if (key == "CG_CARDS") return answer(tellCards());
    if (key == "CG_START") return answer(startMatch(fields));
    if (key == "CG_STEP") {
        // The reply goes out before the move is made, so that the screen has it before `told`
        // reports the step.
        answer(ok(Json::object()));
        const int x = fields.get<int>("x");
        makeStep(DuelSide::Player, fields.get<int>("card"), {x, fields.get<int>("y")});
        return;
    }
    if (key == "CG_LEAVE" || key == "CG_LEAVE_MATCH") {
        answer(ok(Json::object()));
        // CG_LEAVE also counts as a defeat, while CG_LEAVE_MATCH is only confirmed.
        if (key == "CG_LEAVE") told.emit(GameServer::LOST, Record());
        return;
    }
    BackEndClient::request(question, key, fields, answer);
}

BackEndReply DuelOpponent::tellCards() const {
    Json cards;
    for (const Card& card : game_.cardTypes.getAllCards()) {
        // The values are added in order of level, so level 3 is at index 2. This relies on each
        // name occurring only once.
        for (int level = 1; level <= DuelDeck::MAX_LEVEL; ++level)
            cards[card.name].push_back(game_.duelDeck.valuesOf({card.name, card.type, level}));
    }
    return ok({{"name", "Sir Practice"}, {"cards", cards}});
}

// Clears what the last match left behind, then takes the player's cards from the request and the
// opponent's from the COMMON deck. The reply names the player as the first to move.
BackEndReply DuelOpponent::startMatch(const Record& fields) {
    board_ = {};
    tries_ = 0;
    hands_ = {};
    for (const Record& card : fields["cards"].items()) {
        const CardDefinition* data = game_.cardDefinitions.find(card.get<std::string>("name"));
        hands_[0].cards.push_back({data->name, data->cardType, card.get<int>("level")});
    }
    const Deck names = getCardsByArray(game_, game_.cardTypes.getDeck("COMMON"), 5).names;
    for (const CardRecord& card : game_.cardTypes.getCards(names))
        hands_[1].cards.push_back(std::get<Card>(card));

    Json players;
    for (std::size_t side = 0; side < hands_.size(); ++side) {
        // New entries are false, so no card is used yet. A card's place in its hand is the number
        // that makeStep later gets as `card`.
        hands_[side].isUsed.resize(hands_[side].cards.size());
        // Set explicitly, so that an empty hand is sent as an empty list and not as null.
        Json& hand = players[IDS[side]]["cards"] = Json::array();
        for (const Card& card : hands_[side].cards)
            hand.push_back({{"name", card.name},
                            {"level", card.level},
                            {"data", game_.duelDeck.valuesOf(card)}});
    }
    const Json accepted{{{"id", IDS[0]}, {"name", "Sir Practice"}},
                        {{"id", IDS[1]}, {"name", "Granny Gulp"}}};
    // Raising matches_ in this reply also makes an answer lapse that is still waiting from an
    // earlier match.
    return ok({{"id", IDS[0]},
               {"challenge",
                {{"data",
                  {{"challengeId", "practice " + std::to_string(++matches_)},
                   {"nextPlayer", IDS[0]},
                   {"accepted", accepted},
                   {"matchData", {{"gameRules", {{"players", players}}}}}}}}}});
}

void DuelOpponent::makeStep(DuelSide side, int card, DuelCell cell) {
    Hand& hand = hands_[static_cast<std::size_t>(side)];
    // A used card or an occupied cell is ignored without a message. `at` throws if the hand has no
    // card with this number.
    if (hand.isUsed.at(card) || !board_.isFree(cell)) return;
    hand.isUsed[card] = true;
    Json changes = Json::array();
    for (const DuelCell& taken :
         board_.makeStep(side, game_.duelDeck.valuesOf(hand.cards[card]), cell))
        changes.push_back({{"x", taken.x}, {"y", taken.y}, {"owner", idOf(side)}});

    const int own = board_.score(DuelSide::Player), theirs = board_.score(DuelSide::Opponent);
    const Json step{{"player", idOf(side)},
                    {"x", cell.x},
                    {"y", cell.y},
                    {"card", card},
                    {"stepArray", changes}};
    const Json message{{"data",
                        {{"challenge",
                          {{"nextPlayer", idOf(otherThan(side))},
                           {"matchData",
                            {{"tries", ++tries_},
                             {"gameRules", {{"score", {{IDS[0], own}, {IDS[1], theirs}}}}},
                             {"step", step}}}}}}}};
    // The result is told from the player's point of view, whoever moved last. While there is room,
    // it is the next turn; on a full board, 5 to 4 is WON, 4 to 5 is LOST and equal scores are
    // DRAWN.
    const std::string_view key = board_.getPlaceLeft() > 0 ? GameServer::TURN
                                 : own > theirs            ? GameServer::WON
                                 : own == theirs           ? GameServer::DRAWN
                                                           : GameServer::LOST;
    told.emit(key, Record::parse(message.dump()));
    // Only a player's move starts the timer. The opponent's move comes through here too and would
    // otherwise set off another answer.
    if (key == GameServer::TURN && side == DuelSide::Player)
        game_.scope.after(THINKING, [this, match = matches_] {
            // If a new match began during the pause, the numbers differ, and the late answer must
            // not touch the new board.
            if (match == matches_) answerMove();
        });
}

// Tries each unused card on each free cell and looks only one move ahead.
void DuelOpponent::answerMove() {
    const Hand& hand = hands_[1];
    // Starts below 0, so that a move that takes nothing can still be chosen.
    int mostTaken = -1, bestCard = 0;
    DuelCell bestCell;
    for (int card = 0; card < std::ssize(hand.cards); ++card) {
        for (int place = 0; place < DuelRules::CELLS; ++place) {
            // Cells are counted row by row: if WIDTH were 3, place 5 would be x 2, y 1.
            const DuelCell cell{place % DuelRules::WIDTH, place / DuelRules::WIDTH};
            if (hand.isUsed[card] || !board_.isFree(cell)) continue;
            // The trial runs on a copy, so the real board changes only in makeStep at the end.
            DuelRules boardAfter = board_;
            const auto values = game_.duelDeck.valuesOf(hand.cards[card]);
            const auto taken = boardAfter.makeStep(DuelSide::Opponent, values, cell);
            // With equal numbers the first move found stays, so the earlier card wins, and then
            // the earlier cell.
            if (std::ssize(taken) <= mostTaken) continue;
            mostTaken = static_cast<int>(taken.size());
            bestCard = card;
            bestCell = cell;
        }
    }
    makeStep(DuelSide::Opponent, bestCard, bestCell);
}

}  // namespace ravel
