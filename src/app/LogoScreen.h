// The screen during the start. It shows how to reach the support, for players whose game never gets
// further.
#pragma once

#include "ui/Screen.h"

namespace ravel {

class LogoScreen final : public Screen {
public:
    LogoScreen(Game& game, Group& parent);

    void onCurtain(Curtain curtain) override;
};

}  // namespace ravel
