// Where products are paid for with money. It only says whether one was: the code that sells it
// grants what it contains, records the purchase, and then acknowledges the payment. One that was
// never acknowledged is told again at the next start. This class itself sells nothing.
#pragma once

#include "engine/Signal.h"
#include "services/outside/Answer.h"

namespace ravel {

enum class Payment {
    Paid,
    Stopped,  ///< by the player
    Waiting,  ///< the store is still checking
    Failed,
};

/// Of one payment, however often the store tells of it.
struct Receipt {
    std::string product;
    std::string id;  ///< the store never gives the same again
};

/// With the id of the receipt if it is paid for, else with an empty text.
using PaymentAnswer = Answer<Payment, const std::string&>;

class Store {
public:
    virtual ~Store() = default;

    virtual bool isOffered(std::string_view /*product*/) const { return false; }
    /// In the store's own dress: "$4.99". Empty if it is not offered.
    virtual std::string priceText(std::string_view /*product*/) const { return {}; }

    /// Answers once. What is paid for only after another answer is a late payment.
    void buy(Scope& scope, std::string_view product, PaymentAnswer onAnswer) {
        const PaymentAnswer answer = answerWithin(scope, std::move(onAnswer));
        if (!isOffered(product)) return answer(Payment::Failed, {});
        const auto isAnswered = std::make_shared<bool>(false);
        charge(product, [this, answer, isAnswered, product = std::string(product)](
                            Payment payment, const std::string& receipt) {
            if (!*isAnswered) {
                *isAnswered = true;
                return answer(payment, receipt);
            }
            const bool isLatePayment = payment == Payment::Paid;
            if (isLatePayment) confirm({.product = product, .id = receipt});
        });
    }

    /// For products that are paid for when no code waits for the answer any more, perhaps since an
    /// earlier run. Payments that came before this call are told at once.
    void onLatePayment(Scope& scope, std::function<void(const Receipt&)> listener) {
        late_.connect(scope, std::move(listener));
        const std::vector<Receipt> earlier = std::exchange(untold_, {});
        for (const Receipt& receipt : earlier) late_.emit(receipt);
    }

    /// What was paid for is safe with the player, and on the disk: it need not be told again.
    virtual void acknowledge(const std::string& /*receipt*/) {}

protected:
    virtual void charge(std::string_view /*product*/, const PaymentAnswer& answer) {
        answer(Payment::Failed, {});
    }
    /// A late payment has come.
    void confirm(const Receipt& receipt) {
        if (late_.isEmpty()) {
            untold_.push_back(receipt);
        } else {
            late_.emit(receipt);
        }
    }

private:
    Signal<const Receipt&> late_;
    std::vector<Receipt> untold_;
};

}  // namespace ravel
