// Rewarded ads. This class itself never has one. Code that offers one asks `isReady`, and again at
// all news. The game also puts ADS_STARTED and ADS_LOADED on the event bus.
#pragma once

#include "engine/Signal.h"
#include "services/outside/Answer.h"

namespace ravel {

enum class AdResult {
    Earned,
    Closed,       ///< too early, or it broke down: no reward
    Unavailable,  ///< there was none to show
};

enum class AdNews {
    Started,
    Ended,    ///< the caller of `show` gets its answer next
    Loaded,   ///< another could be shown now
    Missing,  ///< one was asked for, and there was none
};

class AdNetwork {
public:
    virtual ~AdNetwork() = default;

    /// Whether one could be shown now. While one is shown, none could.
    bool isReady() const { return !isShowing() && isLoaded(); }

    /// Calls the listener with all news until the scope ends, through the "service" door.
    void listen(Scope& scope, std::function<void(AdNews)> listener) {
        Log& log = scope.clockOf(frames(1)).log();
        news_.connect(scope, [&log, listener = std::move(listener)](AdNews news) {
            log.guard("service", [&] { listener(news); });
        });
    }

    /// The ad covers the screen and takes all touches; the game is silent meanwhile. It runs to its
    /// end even if the scope does not.
    void show(Scope& scope, Answer<AdResult> onEnded) {
        const Answer<AdResult> answer = answerWithin(scope, std::move(onEnded));
        if (!isReady()) {
            tell(AdNews::Missing);
            return answer(AdResult::Unavailable);
        }
        const int ad = beginNextAd();
        tell(AdNews::Started);
        present([this, answer, ad](AdResult result) {
            if (ad != currentAd_) return;  // it has ended before, and another may be running
            tell(AdNews::Ended);
            currentAd_ = NO_AD;
            answer(result);
            tellLoaded();
        });
    }

    /// An ad that brings the player nothing. Answers when it has gone, or at once if there is none.
    void showInterstitial(Scope& scope, Answer<> onEnded) {
        const Answer<> answer = answerWithin(scope, std::move(onEnded));
        if (isShowing()) return answer();
        const int ad = beginNextAd();
        presentInterstitial([this, answer, ad] {
            if (ad == currentAd_) currentAd_ = NO_AD;
            answer();
        });
    }

    /// Whether an ad is running: a window that waits for its reward must not close meanwhile.
    bool isShowing() const { return currentAd_ != NO_AD; }

protected:
    virtual bool isLoaded() const { return false; }
    /// For the provider, once the next one has come.
    void tellLoaded() {
        if (isReady()) tell(AdNews::Loaded);
    }
    /// Must answer, whatever goes wrong.
    virtual void present(const Answer<AdResult>& answer) { answer(AdResult::Closed); }
    virtual void presentInterstitial(const Answer<>& answer) { answer(); }

private:
    static constexpr int NO_AD = 0;

    void tell(AdNews news) { news_.emit(news); }
    int beginNextAd() {
        ++adsBegun_;
        currentAd_ = adsBegun_;
        return currentAd_;
    }

    Signal<AdNews> news_;
    int adsBegun_ = 0;       ///< how many until now
    int currentAd_ = NO_AD;  ///< the number of the one that is running
};

}  // namespace ravel
