// Rewarded ads. This class itself never has one. The game passes its news on to the event bus, as
// ADS_STARTED and ADS_LOADED, for the ad buttons of all screens.
#pragma once

#include "engine/Signal.h"
#include "services/outside/Answer.h"

namespace ravel {

enum class AdResult {
    Earned,
    Closed,       ///< too early, or it broke down: no reward
    Unavailable,  ///< there was none to show
};

class AdNetwork {
public:
    virtual ~AdNetwork() = default;

    /// Whether one could be shown now. While one is shown, it is not.
    virtual bool isReady() const { return false; }

    /// The ad covers the screen and takes all touches; the game is silent meanwhile. It runs to its
    /// end even if the scope does not.
    void show(Scope& scope, Answer<AdResult> onEnded) {
        const Answer<AdResult> answer = answerWithin(scope, std::move(onEnded));
        if (isShowing_ || !isReady()) return answer(AdResult::Unavailable);
        isShowing_ = true;
        started.emit();
        present([this, answer](AdResult result) {
            isShowing_ = false;
            ended.emit();
            answer(result);
        });
    }

    /// One that nobody earns anything by. Answers when it has gone, or at once if there is none.
    void showInterstitial(Scope& scope, Answer<> onEnded) {
        const Answer<> answer = answerWithin(scope, std::move(onEnded));
        if (isShowing_) return answer();
        isShowing_ = true;
        presentInterstitial([this, answer] {
            isShowing_ = false;
            answer();
        });
    }

    /// Whether an ad is running: a window that waits for its reward must not close meanwhile.
    bool isShowing() const { return isShowing_; }

    Signal<> started;
    /// The ad is over; whoever asked for it is answered after this.
    Signal<> ended;
    /// Sent by the provider when `isReady` has become true.
    Signal<> loaded;

protected:
    /// Must answer, whatever goes wrong.
    virtual void present(const Answer<AdResult>& answer) { answer(AdResult::Closed); }
    virtual void presentInterstitial(const Answer<>& answer) { answer(); }

private:
    bool isShowing_ = false;
};

}  // namespace ravel
