// An opponent for the card duel. It replaces the server for the duel only: it starts a match at
// once, keeps to the rules, and always takes as many cards as it can.
#pragma once

#include "model/minigames/DuelRules.h"
#include "services/online/BackEndClient.h"

namespace ravel {

class Game;

class DuelOpponent final : public BackEndClient {
public:
    explicit DuelOpponent(Game& game) : game_(game) {}

    /// Makes an opponent for all further duels of this game.
    static void install(Game& game);

private:
    struct Hand {
        std::vector<Card> cards;
        std::vector<bool> isUsed;
    };

    void request(Question question, std::string_view key, const Record& fields,
                 const OnReply& answer) override;
    BackEndReply tellCards() const;
    BackEndReply startMatch(const Record& fields);
    void makeStep(DuelSide side, int card, DuelCell cell);
    void answerMove();

    Game& game_;
    DuelRules board_;
    std::array<Hand, 2> hands_;
    int tries_ = 0;
    int matches_ = 0;
};

}  // namespace ravel
