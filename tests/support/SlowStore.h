// A store that asks its bank first: the test says what comes of it, and when.
#pragma once

#include <map>

#include "services/outside/Store.h"

namespace ravel {

struct SlowStore final : Store {
    bool isOffered(std::string_view) const override { return isOpen; }
    std::string priceText(std::string_view) const override { return "$2.99"; }
    void charge(std::string_view product, const PaymentAnswer& answer) override {
        pay = [this, answer, receipt = newReceipt(std::string(product))](Payment payment) {
            if (payment == Payment::Paid) receipts[receipt.id] = receipt;
            answer(payment, payment == Payment::Paid ? receipt.id : "");
        };
    }
    void acknowledge(const std::string& receipt) override {
        if (!isDeaf) receipts.erase(receipt);
    }

    /// It finds a payment of which the game hasn't heard.
    void find(const std::string& product) {
        const Receipt receipt = newReceipt(product);
        receipts[receipt.id] = receipt;
        confirm(receipt);
    }
    /// As at each start.
    void tellAgain() {
        for (const auto& [id, receipt] : std::map(receipts)) confirm(receipt);
    }
    Receipt newReceipt(const std::string& product) { return {product, std::to_string(++count)}; }

    bool isOpen = true;
    bool isDeaf = false;  ///< the program is killed before it can acknowledge anything
    Answer<Payment> pay;
    std::map<std::string, Receipt> receipts;  ///< of payments that it has to tell again
    int count = 0;
};

}  // namespace ravel
