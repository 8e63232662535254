// What is seen while the game starts, with a way to the support for those who never get further.
#pragma once

#include "ui/Screen.h"

namespace ravel {

class LogoScreen final : public Screen {
public:
    LogoScreen(Game& game, Group& parent);

    void onCurtain(Curtain curtain) override;
};

}  // namespace ravel
