// Shows ads, mostly rewarded ones. This base class never has any. Code that offers an ad checks
// `isReady` at first, and again after each AdNews; the event bus also has ADS_STARTED and
// ADS_LOADED.
#pragma once

#include "engine/Signal.h"
#include "services/outside/Answer.h"

namespace ravel {

enum class AdResult {
    Earned,
    Closed,       ///< closed too early, or failed: no reward
    Unavailable,  ///< there was no ad to show
};

enum class AdNews {
    Started,
    Ended,    ///< the caller of `show` gets its answer next
    Loaded,   ///< an ad can be shown now
    Missing,  ///< an ad was asked for, but there was none
};

class AdNetwork {
public:
    virtual ~AdNetwork() = default;

    /// True if an ad can be shown now. While an ad is running, no other one can be shown.
    bool isReady() const { return !isShowing() && isLoaded(); }

    /// Calls the listener with all news until the scope ends. Its errors are caught and logged.
    void listen(Scope& scope, std::function<void(AdNews)> listener) {
        Log& log = scope.clockOf(frames(1)).log();
        news_.connect(scope, [&log, listener = std::move(listener)](AdNews news) {
            log.runSafely("service", [&] { listener(news); });
        });
    }

    /// Shows a rewarded ad, which covers the screen and takes all touches. The game is silent
    /// meanwhile. The ad goes on even if the scope ends.
    void show(Scope& scope, Answer<AdResult> onEnded) {
        const Answer<AdResult> answer = answerWithin(scope, std::move(onEnded));
        if (!isReady()) {
            tell(AdNews::Missing);
            return answer(AdResult::Unavailable);
        }
        const int ad = beginNextAd();
        tell(AdNews::Started);
        present([this, answer, ad](AdResult result) {
            if (ad != currentAd_) return;  // this ad has ended already, and another may be running
            tell(AdNews::Ended);
            currentAd_ = NO_AD;
            answer(result);
            tellLoaded();
        });
    }

    /// Shows an ad without a reward. Answers when the ad has closed, or at once if there is none.
    void showInterstitial(Scope& scope, Answer<> onEnded) {
        const Answer<> answer = answerWithin(scope, std::move(onEnded));
        if (isShowing()) return answer();
        const int ad = beginNextAd();
        presentInterstitial([this, answer, ad] {
            if (ad == currentAd_) currentAd_ = NO_AD;
            answer();
        });
    }

    /// True while an ad is running. A window that waits for the reward must not close meanwhile.
    bool isShowing() const { return currentAd_ != NO_AD; }

protected:
    virtual bool isLoaded() const { return false; }
    /// Providers call this when another ad has been loaded.
    void tellLoaded() {
        if (isReady()) tell(AdNews::Loaded);
    }
    /// Must call `answer` in any case, even after an error.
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
    int adsBegun_ = 0;       ///< how many ads have begun until now
    int currentAd_ = NO_AD;  ///< the number of the ad that is running
};

}  // namespace ravel
