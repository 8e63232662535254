// A network that neither connects nor gives up until it is switched on.
#pragma once

#include "engine/Network.h"

namespace ravel {

struct SilentNetwork final : Network {
    struct Attempt final : Transfer {
        explicit Attempt(bool isOn) : isOn(isOn) {}
        std::optional<Response> advance() override {
            return isOn ? std::optional(Response{}) : std::nullopt;
        }
        bool isOn;
    };
    std::unique_ptr<Transfer> connect(const std::string&, int, int) override {
        return std::make_unique<Attempt>(isOn);
    }
    bool isOn = false;
};

}  // namespace ravel
