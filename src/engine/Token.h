// For what many may hold up at once: a battle, its end, all touches. It stands still for as long as
// any token of it exists, and resumes when the last one is dropped.
#pragma once

#include <functional>
#include <memory>

namespace ravel {

/// Dropped by `reset()` or by going away; `Scope::keep` holds one for the life of a scope.
using Token = std::shared_ptr<void>;

class Hold {
public:
    /// `onChange` hears true when the first token is taken and false when the last is dropped.
    /// Tokens may outlive the hold; they mean nothing then.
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
