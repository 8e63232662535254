/*
 * Grants requests for films and purchases, but only from `frame`, never within the request. Both
 * services queue callbacks in `waiting_`, and each call of `frame` shortens their delays by one.
 */
#include "backstage/interrupter/Strangers.h"

#include "model/Game.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr int FILM = 30, LATE = 200;
/// A silent stranger holds on to the question.
constexpr int NEVER = std::numeric_limits<int>::max();

}  // namespace

void Strangers::Films::present(const Answer<AdResult>& answer) {
    all_.answer([this, answer] {
        answer(AdResult::Earned);
        // The next one comes a little later.
        all_.waiting_.push_back({FILM, [this] { loaded.emit(); }});
    });
}

// Nothing is offered until the first `frame` has set `game_`.
bool Strangers::Till::isOffered(std::string_view product) const {
    return all_.game_ && all_.game_->data.priceOf(product) > 0;
}

std::string Strangers::Till::priceText(std::string_view product) const {
    return isOffered(product) ? "$1" : "";
}

void Strangers::Till::charge(std::string_view, const Answer<Payment>& answer) {
    all_.answer([answer] { answer(Payment::Paid); });
}

// `manner` counts at the time of asking. With `Twice`, the same callback runs at the 30th frame
// and again at the 200th.
void Strangers::answer(const Callback& callback) {
    const int delay = manner == Manner::Never ? NEVER : manner == Manner::Late ? LATE : FILM;
    waiting_.push_back({delay, callback});
    if (manner == Manner::Twice) waiting_.push_back({LATE, callback});
}

void Strangers::frame(Game& game) {
    game_ = &game;
    std::vector<Callback> due;
    for (Later& later : waiting_) {
        if (--later.frames == 0) due.push_back(later.answer);
    }
    std::erase_if(waiting_, [](const Later& later) { return later.frames <= 0; });
    // Runs after the loop and the erasing, because a callback may append to `waiting_`, as a
    // film's does.
    for (const Callback& callback : due) callback();
}

// The platform gets pointers to members, so this object must outlive its use of them.
void Strangers::serve(Platform& platform) {
    platform.device = &machine_;
    platform.providers.ads = &films_;
    platform.providers.store = &till_;
}

}  // namespace ravel
