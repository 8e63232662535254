// An ad network whose ads end at once.
#pragma once

#include "services/outside/AdNetwork.h"

namespace ravel {

struct Films final : AdNetwork {
    bool isLoaded() const override { return isThere; }
    void present(const Answer<AdResult>& answer) override { answer(result); }

    bool isThere = true;
    AdResult result = AdResult::Earned;
};

}  // namespace ravel
