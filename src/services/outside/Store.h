// Where products are paid for with money. It only says whether one was: what it contains is
// granted, and the purchase recorded, by whoever sells it. This class itself sells nothing.
#pragma once

#include "services/outside/Answer.h"

namespace ravel {

enum class Payment {
    Paid,
    Stopped,  ///< by the player
    Waiting,  ///< the store is still checking
    Failed,
};

class Store {
public:
    virtual ~Store() = default;

    virtual bool isOffered(std::string_view /*product*/) const { return false; }
    /// In the store's own dress: "$4.99". Empty if it is not offered.
    virtual std::string priceText(std::string_view /*product*/) const { return {}; }

    void buy(Scope& scope, std::string_view product, Answer<Payment> onAnswer) {
        const Answer<Payment> answer = answerWithin(scope, std::move(onAnswer));
        isOffered(product) ? charge(product, answer) : answer(Payment::Failed);
    }

protected:
    virtual void charge(std::string_view /*product*/, const Answer<Payment>& answer) {
        answer(Payment::Failed);
    }
};

}  // namespace ravel
