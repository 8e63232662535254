#include "backstage/interrupter/FakeServices.h"

#include "model/Game.h"
#include "services/analytics/PriceTable.h"
#include "services/saves/LoadSave.h"

namespace ravel::interrupter {
namespace {

// Frames until an answer comes: at the end of a film, for the second time, and after the game has
// let the player go on.
constexpr int FILM = 30, ECHO = 200, LATE = ms(20'000).steps();
/// The game's callback is kept all the same, as by a service that never answers.
constexpr int NEVER = std::numeric_limits<int>::max();

int delayOf(Manner manner) {
    switch (manner) {
        case Manner::Late: return LATE;
        case Manner::Never:
        case Manner::Held: return NEVER;
        default: return FILM;
    }
}

}  // namespace

void FakeServices::Films::present(const Answer<AdResult>& answer) {
    isLoaded_ = false;
    all_.answer([this, answer] {
        answer(AdResult::Earned);
        // The next one comes a little later.
        all_.waiting_.push_back({FILM, [this] {
                                     isLoaded_ = true;
                                     tellLoaded();
                                 }});
    });
}

bool FakeServices::Till::isOffered(std::string_view product) const {
    return all_.game_ && all_.game_->prices.storePrice(product) > 0;
}

std::string FakeServices::Till::priceText(std::string_view product) const {
    return isOffered(product) ? "$1" : "";
}

void FakeServices::Till::charge(std::string_view product, const PaymentAnswer& answer) {
    const std::string name(product);
    const auto productOf = [](const Later& later) { return later.receipt.product; };
    if (std::ranges::count(all_.waiting_, name, productOf) > 0)
        throw std::logic_error(name + " is sold again before the store has answered");
    if (all_.isOnceOnly && all_.paid_.contains(name))
        throw std::logic_error(name + " is sold again to somebody who has it");
    const Receipt receipt{name, std::to_string(all_.questions_)};
    all_.answer([answer, receipt] { answer(Payment::Paid, receipt.id); }, receipt);
}

void FakeServices::answer(const Callback& callback, const Receipt& receipt) {
    ++questions_;
    waiting_.push_back({delayOf(manner), witnessed(callback, false), receipt});
    if (manner == Manner::Twice) waiting_.push_back({ECHO, witnessed(callback, true)});
    if (manner == Manner::Late || manner == Manner::Held) manner = Manner::Prompt;
}

Callback FakeServices::witnessed(const Callback& callback, bool isEcho) {
    return [this, callback, isEcho] { witness ? witness(callback, isEcho) : callback(); };
}

bool FakeServices::isBusy() const {
    return std::ranges::any_of(waiting_, [](const Later& later) { return later.frames <= LATE; });
}

void FakeServices::answerHeld() {
    for (Later& later : waiting_) later.frames = std::min(later.frames, 1);
}

void FakeServices::frame(Game& game) {
    game_ = &game;
    if (!game.saves.isLoaded()) return;  // nobody listens yet
    std::vector<Callback> due;
    for (Later& later : waiting_) {
        if (--later.frames > 0) continue;
        due.push_back(later.answer);
        if (later.receipt.id.empty()) continue;
        paid_.insert(later.receipt.product);
        receipts_[later.receipt.id] = later.receipt;
    }
    std::erase_if(waiting_, [](const Later& later) { return later.frames <= 0; });
    for (const Callback& callback : due) callback();
}

void FakeServices::serve(Platform& platform) {
    manner = Manner::Prompt;
    game_ = nullptr;
    films_.emplace(*this);
    till_.emplace(*this);
    std::erase_if(waiting_, [](const Later& later) { return later.receipt.id.empty(); });
    const auto tell = [this](const Receipt& receipt) {
        return witnessed([this, receipt] { till_->confirm(receipt); }, false);
    };
    for (Later& later : waiting_) later.answer = tell(later.receipt);
    for (const auto& [id, receipt] : receipts_) {
        waiting_.push_back({1, [this, id, again = tell(receipt)] {
                                if (receipts_.contains(id)) again();
                            }});
    }
    platform.device = &machine_;
    platform.providers.ads = &*films_;
    platform.providers.store = &*till_;
}

}  // namespace ravel::interrupter
