// A store whose payments succeed or fail when the test says so.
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

    /// Reports a payment that the game hasn't heard of.
    void find(const std::string& product) {
        const Receipt receipt = newReceipt(product);
        receipts[receipt.id] = receipt;
        confirm(receipt);
    }
    /// Reports all payments that the game hasn't acknowledged, as a store does at each start.
    void tellAgain() {
        for (const auto& [id, receipt] : std::map(receipts)) confirm(receipt);
    }
    Receipt newReceipt(const std::string& product) { return {product, std::to_string(++count)}; }

    bool isOpen = true;
    bool isDeaf = false;  ///< as if the program died before it could acknowledge a payment
    Answer<Payment> pay;
    std::map<std::string, Receipt> receipts;  ///< of payments that the game hasn't acknowledged
    int count = 0;
};

}  // namespace ravel
