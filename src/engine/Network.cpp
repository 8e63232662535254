/*
 * Starts a transfer and lets a timer carry its progress and its one answer to the caller's
 * listeners. Both `get` and `probe` pass the transfer to `watch`, which adds a `Watch` to the
 * scope's clock and lets the scope adopt it. When the watch is over, it drops the transfer.
 */
#include "engine/Network.h"

#include <utility>

#include "engine/Log.h"

namespace ravel {
namespace {

/// Asks a transfer for its progress once a frame, so the game needs no thread or lock for it.
class Watch final : public Clock::Timer {
public:
    Watch(Log& log, std::unique_ptr<Network::Transfer> transfer,
          std::function<void(Network::Progress)> onProgress,
          std::function<void(const Network::Response&)> onAnswer)
        : log_(log),
          transfer_(std::move(transfer)),
          onProgress_(std::move(onProgress)),
          onAnswer_(std::move(onAnswer)) {}

    void step() override {
        // A null transfer is answered here, in a step, so that even without a network the answer
        // never arrives inside `get` or `probe`.
        const std::optional<Network::Response> response =
            transfer_ ? transfer_->advance() : Network::Response{.error = "There is no network"};
        if (transfer_) report(transfer_->progress());
        // The progress listener may have cancelled the request, and then the answer must not
        // arrive.
        if (!response || isOver()) return;
        finish();
        log_.runSafely("service", [&] { onAnswer_(*response); });
    }

private:
    void onOver() override { transfer_.reset(); }

    void report(Network::Progress progress) {
        if (!onProgress_ || reported_ == progress) return;
        reported_ = progress;
        log_.runSafely("service", [&] { onProgress_(progress); });
    }

    Log& log_;
    std::unique_ptr<Network::Transfer> transfer_;
    std::function<void(Network::Progress)> onProgress_;
    std::function<void(const Network::Response&)> onAnswer_;
    Network::Progress reported_;
};

template <class... Args>
Handle watch(Scope& scope, Args&&... arguments) {
    Clock& clock = scope.clockOf(frames(1));
    const auto timer = std::make_shared<Watch>(clock.log(), std::forward<Args>(arguments)...);
    clock.add(timer);
    return scope.adopt(timer);
}

}  // namespace

Handle Network::get(Scope& scope, Request request, std::function<void(const Response&)> onAnswer) {
    // Kept as a separate statement, because `download` must read the request before `onProgress`
    // is moved out of it.
    std::unique_ptr<Transfer> transfer = download(request);
    return watch(scope, std::move(transfer), std::move(request.onProgress), std::move(onAnswer));
}

Handle Network::probe(Scope& scope, const std::string& host, int port, int timeoutMs,
                      std::function<void(bool)> onAnswer) {
    return watch(
        scope, connect(host, port, timeoutMs), nullptr,
        [onAnswer = std::move(onAnswer)](const Response& response) { onAnswer(response.isOk()); });
}

}  // namespace ravel
