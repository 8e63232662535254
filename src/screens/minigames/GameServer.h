// Sends the requests of a card duel to the server. There is no server yet, and every reply says so;
// the developers' program replaces it with an opponent that plays by the rules.
#pragma once

#include "model/minigames/DuelMatch.h"
#include "services/online/BackEndClient.h"

namespace ravel {

/// A replacement for the game's server, if there is one; see `game.shared<DuelHost>()`.
struct DuelHost {
    BackEndClient* server = nullptr;
};

class GameServer {
public:
    // Keys of the messages that the server sends without a request.
    static constexpr std::string_view TURN = "CG_TURN", WON = "CG_WON", DRAWN = "CG_DRAWN",
                                      LOST = "CG_LOST";

    using OnReply = BackEndClient::OnReply;

    explicit GameServer(Game& game);

    /// Asks for the player's name and the values of the cards.
    void getCards(Scope& scope, OnReply onReply);
    /// Asks the server to find an opponent.
    void sendStartData(Scope& scope, std::span<const Card> deck, OnReply onReply);
    Wait sendStepData(const std::string& challengeId, const DuelStep& step, BackEndReply& reply);
    /// Leaves a duel that has begun.
    void leave(Scope& scope, const std::string& challengeId, const Callback& onDone = {});
    /// Cancels the search for an opponent.
    void leaveMatch(Scope& scope, const Callback& onDone = {});

    Signal<std::string_view, const Record&>& told() { return server_.told; }

private:
    BackEndClient& server_;
};

}  // namespace ravel
