// Where products are paid for with money. It only says whether one was: what it contains is
// granted, and the purchase recorded, by whoever sells it, who then acknowledges the payment. One
// that nobody has acknowledged is told again at the next start. This class itself sells nothing.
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

class Store {
public:
    virtual ~Store() = default;

    virtual bool isOffered(std::string_view /*product*/) const { return false; }
    /// In the store's own dress: "$4.99". Empty if it is not offered.
    virtual std::string priceText(std::string_view /*product*/) const { return {}; }

    /// Answers once. What is paid for only after another answer is a late payment.
    void buy(Scope& scope, std::string_view product, Answer<Payment> onAnswer) {
        const Answer<Payment> first = answerWithin(scope, std::move(onAnswer));
        if (!isOffered(product)) return first(Payment::Failed);
        charge(product, [this, first, product = std::string(product),
                         told = std::make_shared<std::optional<Payment>>()](Payment payment) {
            const std::optional<Payment> before = std::exchange(*told, payment);
            if (!before) return first(payment);
            if (payment == Payment::Paid && before != Payment::Paid) confirm(product);
        });
    }

    /// For products that are paid for when nobody waits for the answer any more, perhaps since an
    /// earlier run. Those of before are told at once.
    void onLatePayment(Scope& scope, std::function<void(const std::string& product)> listener) {
        late_.connect(scope, std::move(listener));
        for (const std::string& product : std::exchange(untold_, {})) late_.emit(product);
    }

    /// What was paid for is safe with the player, and on the disk.
    void acknowledge(const std::string& product) {
        std::erase(untold_, product);
        settle(product);
    }

protected:
    virtual void charge(std::string_view /*product*/, const Answer<Payment>& answer) {
        answer(Payment::Failed);
    }
    /// The payment need not be told again.
    virtual void settle(const std::string& /*product*/) {}
    /// A late payment has come.
    void confirm(const std::string& product) {
        late_.isEmpty() ? untold_.push_back(product) : late_.emit(product);
    }

private:
    Signal<const std::string&> late_;
    std::vector<std::string> untold_;
};

}  // namespace ravel
