// Lets several parts of the game stop something at the same time, such as the battle or all
// touches. It continues only when the last token is gone.
#pragma once

#include <functional>
#include <memory>

namespace ravel {

/// Released by `reset()` or by its destructor. `Scope::keep` holds a token until the scope ends.
using Token = std::shared_ptr<void>;

class Hold {
public:
    /// `onChange` gets true when the first token is taken, and false when the last one is released.
    /// Tokens may exist longer than the Hold; they then have no effect.
    explicit Hold(std::function<void(bool isHeld)> onChange = {})
        : state_(std::make_shared<State>(State{std::move(onChange)})) {}

    [[nodiscard]] Token take() {
        Token token(state_.get(), [weak = std::weak_ptr(state_)](void*) {
            if (const auto state = weak.lock()) state->count(-1);
        });
        state_->count(1);
        return token;
    }

    bool isHeld() const { return state_->tokens > 0; }

private:
    struct State {
        std::function<void(bool)> onChange;
        int tokens = 0;

        void count(int more) {
            const bool wasHeld = tokens > 0;
            tokens += more;
            if (wasHeld != (tokens > 0) && onChange) onChange(!wasHeld);
        }
    };
    std::shared_ptr<State> state_;
};

}  // namespace ravel
