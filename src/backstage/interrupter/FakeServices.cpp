/*
 * Queues the answers to ads and purchases with a countdown in frames, and delivers them from
 * `step`. Both services hand their callback to `answer`, which chooses the delay by the answer
 * mode. A paid purchase also leaves a receipt, which `attachTo` queues again for each new program
 * until the game acknowledges it. `attachTo` must come first, because it creates both services.
 */
#include "backstage/interrupter/FakeServices.h"

#include "model/Game.h"
#include "services/analytics/PriceTable.h"
#include "services/saves/LoadSave.h"

namespace ravel::interrupter {
namespace {

// Frames until an answer comes. An answer usually comes after SOON frames; if it comes twice, the
// second time is after REPEATED frames. After LATE frames the game no longer waits for it.
constexpr int SOON = 30, REPEATED = 200, LATE = ms(20'000).steps();
/// The callback is kept for ever, as by a real service that never answers.
constexpr int NEVER = std::numeric_limits<int>::max();

int delayOf(AnswerMode answerMode) {
    switch (answerMode) {
        case AnswerMode::Late: return LATE;
        case AnswerMode::Never:
        case AnswerMode::Held: return NEVER;  // `answerHeld` will shorten the delay
        // Also serves `Twice`, whose second answer is queued by `answer`.
        default: return SOON;
    }
}

}  // namespace

void FakeServices::FakeAds::present(const Answer<AdResult>& answer) {
    // No ad is loaded again until 30 frames after the answer. The reload goes straight into the
    // queue, so it neither counts as a request nor passes through `deliver`.
    isLoaded_ = false;
    all_.answer([this, answer] {
        answer(AdResult::Earned);
        // The next ad is loaded a little later.
        all_.pending_.push_back({SOON, [this] {
                                     isLoaded_ = true;
                                     tellLoaded();
                                 }});
    });
}

bool FakeServices::FakeStore::isOffered(std::string_view product) const {
    // Nothing is offered between `attachTo` and the first `step`, which sets the game.
    return all_.game_ && all_.game_->prices.storePrice(product) > 0;
}

std::string FakeServices::FakeStore::priceText(std::string_view product) const {
    return isOffered(product) ? "$1" : "";
}

void FakeServices::FakeStore::charge(std::string_view product, const PaymentAnswer& answer) {
    const std::string name(product);
    const auto productOf = [](const PendingAnswer& later) { return later.receipt.product; };
    if (std::ranges::count(all_.pending_, name, productOf) > 0)
        throw std::logic_error(name + " is sold again before the store has answered");
    if (all_.isSoldOnce && all_.paid_.contains(name))
        throw std::logic_error(name + " is sold again to somebody who has it");
    // The number of earlier requests serves as the id: the third request gets "2". It is unique
    // because the counter is never reset.
    const Receipt receipt{name, std::to_string(all_.requests_)};
    all_.answer([answer, receipt] { answer(Payment::Paid, receipt.id); }, receipt);
}

void FakeServices::answer(const Callback& callback, const Receipt& receipt) {
    ++requests_;
    pending_.push_back({delayOf(answerMode), deliveryOf(callback, false), receipt});
    // The repeated answer carries no receipt, so `step` doesn't book the purchase twice.
    if (answerMode == AnswerMode::Twice) pending_.push_back({REPEATED, deliveryOf(callback, true)});
    // `Late` and `Held` apply to one request, while `Twice` and `Never` stay until changed.
    if (answerMode == AnswerMode::Late || answerMode == AnswerMode::Held)
        answerMode = AnswerMode::Prompt;
}

Callback FakeServices::deliveryOf(const Callback& callback, bool isRepeated) {
    return [this, callback, isRepeated] {
        if (deliver) {
            deliver(callback, isRepeated);
        } else {
            callback();
        }
    };
}

bool FakeServices::isBusy() const {
    // Answers that are held or never come have a delay far above `LATE`, so they don't count.
    return std::ranges::any_of(pending_,
                               [](const PendingAnswer& later) { return later.frames <= LATE; });
}

void FakeServices::answerHeld() {
    for (PendingAnswer& later : pending_) later.frames = std::min(later.frames, 1);
}

void FakeServices::step(Game& game) {
    game_ = &game;
    if (!game.saves.isLoaded()) return;  // the game can't take answers yet
    // Callbacks may request new ads or purchases and so add to `pending_`, which would break the
    // loop over it. They are called last, when the receipts are booked and can be acknowledged.
    std::vector<Callback> due;
    for (PendingAnswer& later : pending_) {
        --later.frames;
        if (later.frames > 0) continue;
        due.push_back(later.answer);
        if (later.receipt.id.empty()) continue;
        paid_.insert(later.receipt.product);
        receipts_[later.receipt.id] = later.receipt;
    }
    std::erase_if(pending_, [](const PendingAnswer& later) { return later.frames <= 0; });
    for (const Callback& callback : due) callback();
}

void FakeServices::attachTo(Platform& platform) {
    answerMode = AnswerMode::Prompt;
    game_ = nullptr;
    ads_.emplace(*this);
    store_.emplace(*this);
    // Entries without a receipt are dropped. Unanswered purchases stay with their remaining delay.
    std::erase_if(pending_, [](const PendingAnswer& later) { return later.receipt.id.empty(); });
    const auto confirmationOf = [this](const Receipt& receipt) {
        return deliveryOf([this, receipt] { store_->confirm(receipt); }, false);
    };
    // The old callback belongs to the ended program, so the new store confirms the receipt
    // instead.
    for (PendingAnswer& later : pending_) later.answer = confirmationOf(later.receipt);
    for (const auto& [id, receipt] : receipts_) {
        pending_.push_back({1, [this, id, confirm = confirmationOf(receipt)] {
                                // Checked at delivery, since the game may have acknowledged the
                                // receipt since it was queued.
                                if (receipts_.contains(id)) confirm();
                            }});
    }
    platform.device = &device_;
    platform.providers.ads = &*ads_;
    platform.providers.store = &*store_;
}

}  // namespace ravel::interrupter
