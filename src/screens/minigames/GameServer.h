// What a card duel says to the server. There is none yet, so all questions are answered with that;
// the developers' program seats somebody who plays by the rules.
#pragma once

#include "model/minigames/DuelMatch.h"
#include "services/online/BackEndClient.h"

namespace ravel {

/// Who answers in place of the game's server, if anybody does; `game.shared<DuelHost>()`.
struct DuelHost {
    BackEndClient* server = nullptr;
};

class GameServer {
public:
    // Keys of the messages that the server sends by itself.
    static constexpr std::string_view TURN = "CG_TURN", WON = "CG_WON", DRAWN = "CG_DRAWN",
                                      LOST = "CG_LOST";

    using OnReply = BackEndClient::OnReply;

    explicit GameServer(Game& game);

    /// The player's name, and what each card is worth.
    void getCards(Scope& scope, OnReply onReply);
    /// Looks for an opponent.
    void sendStartData(Scope& scope, std::span<const Card> deck, OnReply onReply);
    Wait sendStepData(const std::string& challengeId, const DuelStep& step, BackEndReply& reply);
    /// A duel that runs.
    void leave(Scope& scope, const std::string& challengeId, const Callback& onDone = {});
    /// The search for one.
    void leaveMatch(Scope& scope, const Callback& onDone = {});

    Signal<std::string_view, const Record&>& told() { return server_.told; }

private:
    BackEndClient& server_;
};

}  // namespace ravel
