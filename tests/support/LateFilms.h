// An ad network whose ads end when the test says so, or never.
#pragma once

#include "services/outside/AdNetwork.h"

namespace ravel {

struct LateFilms final : AdNetwork {
    bool isLoaded() const override { return isThere; }
    void present(const Answer<AdResult>& answer) override { end = answer; }

    Answer<AdResult> end;
    bool isThere = true;
};

}  // namespace ravel
