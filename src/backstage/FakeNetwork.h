// A network for tests that is online, offline or never answers. It can't fetch any data.
#pragma once

#include "engine/Network.h"

namespace ravel {

struct FakeNetwork final : Network {
    enum class State {
        Offline,
        Silent,  ///< new attempts to connect never end
        Online,
    };

    explicit FakeNetwork(State state = State::Online) : state(state) {}

    State state;

private:
    struct Attempt final : Transfer {
        explicit Attempt(bool isReached) : isReached(isReached) {}
        std::optional<Response> advance() override {
            return isReached ? std::optional(Response{}) : std::nullopt;
        }
        bool isReached;
    };
    std::unique_ptr<Transfer> connect(const std::string&, int, int) override {
        if (state == State::Offline) return nullptr;
        return std::make_unique<Attempt>(state == State::Online);
    }
};

}  // namespace ravel
