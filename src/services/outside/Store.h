// Sells products for money. The store only reports whether a product was paid for: the code that
// sells it grants the contents, records the purchase and then calls `acknowledge`. This base class
// sells nothing.
#pragma once

#include "engine/Signal.h"
#include "services/outside/Answer.h"

namespace ravel {

enum class Payment {
    Paid,
    Stopped,  ///< the player has cancelled
    Waiting,  ///< the store is still checking
    Failed,
};

/// Identifies a payment, even if the store reports it several times.
struct Receipt {
    std::string product;
    std::string id;  ///< different for each payment
};

/// The text is the receipt's id if the product is paid for, otherwise it is empty.
using PaymentAnswer = Answer<Payment, const std::string&>;

class Store {
public:
    virtual ~Store() = default;

    virtual bool isOffered(std::string_view /*product*/) const { return false; }
    /// The price as the store writes it: "$4.99". Empty if the product isn't offered.
    virtual std::string priceText(std::string_view /*product*/) const { return {}; }

    /// Answers once. If the payment only succeeds after that answer, it is a late payment.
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

    /// Calls the listener for each late payment: one for which no code waits any more, perhaps
    /// since an earlier run of the game. The listener also gets late payments that came before this
    /// call.
    void onLatePayment(Scope& scope, std::function<void(const Receipt&)> listener) {
        late_.connect(scope, std::move(listener));
        const std::vector<Receipt> earlier = std::exchange(untold_, {});
        for (const Receipt& receipt : earlier) late_.emit(receipt);
    }

    /// False if the store knows that no late payment for the product will come. Then the player can
    /// order it again at once, even if the game was closed before the store had answered.
    virtual bool mayStillConfirm(std::string_view /*product*/) const { return true; }

    /// Tells the store that the purchase is granted and saved. Otherwise the store reports the
    /// payment again at the next start.
    virtual void acknowledge(const std::string& /*receipt*/) {}

protected:
    virtual void charge(std::string_view /*product*/, const PaymentAnswer& answer) {
        answer(Payment::Failed, {});
    }
    /// Providers call this when a late payment arrives.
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
