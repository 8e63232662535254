/*
 * Follows a duel that the server directs. `read` builds the match from the server's reply, and
 * `hearTurn` and `hearEnd` store later messages without touching the board. The caller fetches the
 * moves with `takeTurn`, shows each one and then calls `endTurn`, which may give the turn to the
 * player. `makeStep` lays the player's own card at once, before the server reports that move. Who
 * owns a card after a move is only passed on in `changes`, not worked out here.
 */
#include "model/minigames/DuelMatch.h"

#include <algorithm>

#include "model/Game.h"
#include "model/cards/CardDefinitions.h"

namespace ravel {
namespace {

int numberIn(const Record& record, std::string_view key, int low, int high) {
    const int number = record.get<int>(key);
    if (number < low || number > high) record.fail(std::string(key) + " is out of range");
    return number;
}

DuelCell readCell(const Record& record) {
    const int x = numberIn(record, "x", 0, DuelRules::WIDTH - 1);
    // Both limits together keep the index into the board between 0 and 8: column 2 in row 1 is
    // cell 5.
    return {x, numberIn(record, "y", 0, DuelRules::WIDTH - 1)};
}

std::vector<DuelCard> readHand(Game& game, const Record& cards) {
    std::vector<DuelCard> hand;
    for (const Record& entry : cards.items()) {
        const CardDefinition* data = game.cardDefinitions.find(entry.get<std::string>("name"));
        if (!data) entry.fail("there is no such card");
        const int level = numberIn(entry, "level", 1, DuelDeck::MAX_LEVEL);
        DuelCard& card = hand.emplace_back(Card{data->name, data->cardType, level}, DuelValues{});
        if (const auto row = entry.find("data")) {
            const std::optional<DuelValues> values = readDuelValues(*row);
            if (!values) row->fail("a card has four edges");
            card.values = *values;
        } else {
            card.values = game.duelDeck.valuesOf(card.card);
        }
    }
    // `readTurn` accepts card indices from 0 to 4 and `isPossible` uses them unchecked, so a hand
    // of another size can't be allowed.
    if (std::ssize(hand) != DuelDeck::SIZE) cards.fail("a hand has five cards");
    return hand;
}

}  // namespace

std::optional<DuelMatch> DuelMatch::read(Game& game, const Record& reply) {
    try {
        DuelMatch match;
        const Record data = reply["challenge"]["data"];
        match.challengeId_ = data.get<std::string>("challengeId");
        auto& [own, opponent] = match.players_;
        own.id = reply.get<std::string>("id");
        for (const Record& record : data["accepted"].items()) {
            const Player player{.id = record.get<std::string>("id"),
                                .name = record.get<std::string>("name")};
            if (player.id == own.id) {
                own = player;
            } else {
                opponent = player;
            }
        }
        if (opponent.id.empty()) data.fail("there is nobody to play with");
        const Record players = data["matchData"]["gameRules"]["players"];
        for (Player& player : match.players_)
            player.hand = readHand(game, players[player.id]["cards"]);
        // `sideOf` compares with the ids of both players, so they have to be known by now.
        match.isMyTurn_ = match.sideOf(data["nextPlayer"]) == DuelSide::Player;
        return match;
    } catch (const DataError& error) {
        game.log.warning(std::string("The server's duel can't be played: ") + error.what());
        return std::nullopt;
    }
}

DuelSide DuelMatch::sideOf(const Record& id) const {
    const auto found = std::ranges::find(players_, id.as<std::string>(), &Player::id);
    if (found == players_.end()) id.fail("nobody here has this id");
    // The index in `players_` is the value of the enum: the player himself comes first, then the
    // opponent. Both orders must stay the same.
    return static_cast<DuelSide>(found - players_.begin());
}

std::optional<DuelTurn> DuelMatch::readTurn(const Record& message) const {
    try {
        const Record challenge = message["data"]["challenge"];
        const Record data = challenge["matchData"];
        const Record scores = data["gameRules"]["score"];
        const Record step = data["step"];
        DuelTurn turn{.tries = numberIn(data, "tries", 1, DuelRules::CELLS),
                      .next = sideOf(challenge["nextPlayer"]),
                      .scores = {},
                      .step = {.side = sideOf(step["player"]),
                               .card = numberIn(step, "card", 0, DuelDeck::SIZE - 1),
                               .cell = readCell(step),
                               .changes = {}}};
        // The cards of both hands together are the highest score, 10.
        for (std::size_t side = 0; side < players_.size(); ++side)
            turn.scores[side] = numberIn(scores, players_[side].id, 0, 2 * DuelDeck::SIZE);
        for (const Record& change : step["stepArray"].items())
            turn.step.changes.push_back({readCell(change), sideOf(change["owner"])});
        if (turn.step.changes.size() > DuelRules::CELLS) step.fail("the board has nine cells");
        return turn;
    } catch (const DataError&) {
        return std::nullopt;
    }
}

bool DuelMatch::isPossible(const DuelStep& step) const {
    const std::optional<Laid>& laid = board_[DuelRules::indexOf(step.cell)];
    const bool isFreeCell = !laid;
    if (isFreeCell) return hand(step.side)[step.card].isInHand;
    // The player's own move comes back from the server after `makeStep` has laid the card. It must
    // pass here, or `takeTurn` would drop it and wait for that number again.
    const bool isSameCard = laid == Laid{.side = step.side, .card = step.card};
    return isSameCard;
}

void DuelMatch::layCard(const DuelStep& step) {
    board_[DuelRules::indexOf(step.cell)] = {step.side, step.card};
    players_[indexOf(step.side)].hand[step.card].isInHand = false;
}

bool DuelMatch::makeStep(int card, DuelCell cell) {
    const DuelStep step{.side = DuelSide::Player, .card = card, .cell = cell, .changes = {}};
    // `isPossible` alone would accept a card that lies there already, hence the extra check for a
    // free cell. The caller must pass a card index from 0 to 4 and a cell on the board.
    if (!isMyTurn_ || !isFree(cell) || !isPossible(step)) return false;
    layCard(step);
    // Blocks a second card until `endTurn`. `movesMade_` stays as it is, because `takeTurn` counts
    // this move when the server reports it.
    isMyTurn_ = false;
    return true;
}

std::optional<DuelStep> DuelMatch::lastStep() const {
    // After eight moves in turn, each side has laid four of its five cards, so the player has one
    // left. The move is only returned, not made.
    const bool isOneCellLeft = movesMade_ == DuelRules::CELLS - 1;
    if (!isMyTurn_ || !isOneCellLeft) return std::nullopt;
    const std::vector<DuelCard>& cards = hand(DuelSide::Player);
    const auto freeCell = std::ranges::find(board_, false, &std::optional<Laid>::has_value);
    const auto card = std::ranges::find(cards, true, &DuelCard::isInHand);
    if (freeCell == board_.end() || card == cards.end()) return std::nullopt;
    const int cellIndex = static_cast<int>(freeCell - board_.begin());
    return DuelStep{.side = DuelSide::Player,
                    .card = static_cast<int>(card - cards.begin()),
                    .cell = {cellIndex % DuelRules::WIDTH, cellIndex / DuelRules::WIDTH},
                    .changes = {}};
}

void DuelMatch::hearTurn(const Record& message) {
    const std::optional<DuelTurn> turn = readTurn(message);
    // Moves that were already taken are dropped, and `emplace` keeps the first of two messages
    // with the same number. A move that comes too early waits in the map.
    if (turn && turn->tries > movesMade_) waitingTurns_.emplace(turn->tries, *turn);
}

void DuelMatch::hearEnd(DuelEnd end, const Record& message) {
    if (end_) return;
    hearTurn(message);
    end_ = end;
    isMyTurn_ = false;
}

std::optional<DuelTurn> DuelMatch::takeTurn() {
    const auto found = waitingTurns_.find(movesMade_ + 1);
    if (found == waitingTurns_.end()) return std::nullopt;
    const DuelTurn turn = found->second;
    // Removed even if the move turns out to be impossible, so that a later message with the same
    // number can replace it. `movesMade_` doesn't change in that case. After move 3, for example,
    // move 5 stays in the map until move 4 has been taken.
    waitingTurns_.erase(found);
    if (!isPossible(turn.step)) return std::nullopt;
    movesMade_ = turn.tries;
    isMyTurn_ = false;  // the server may have moved for a player who took too long
    layCard(turn.step);
    return turn;
}

void DuelMatch::endTurn(const DuelTurn& turn) {
    // The end may have been heard while the move was shown, and then nobody gets the turn.
    isMyTurn_ = !end_ && turn.next == DuelSide::Player;
}

}  // namespace ravel
