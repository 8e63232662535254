// A store that asks its bank first: the test says what comes of it, and when.
#pragma once

#include "services/outside/Store.h"

namespace ravel {

struct SlowStore final : Store {
    bool isOffered(std::string_view) const override { return isOpen; }
    std::string priceText(std::string_view) const override { return "$2.99"; }
    void charge(std::string_view, const Answer<Payment>& answer) override { pay = answer; }
    void settle(const std::string& product) override { done.push_back(product); }
    /// It remembers a payment that the game has not heard of.
    using Store::confirm;

    bool isOpen = true;
    Answer<Payment> pay;
    std::vector<std::string> done;  ///< payments that it may forget
};

}  // namespace ravel
