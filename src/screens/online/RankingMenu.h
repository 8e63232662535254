// Who has held out longest in an arena, as the server tells it.
#pragma once

#include "ui/Window.h"

namespace ravel {

class RankingMenu final : public Window {
public:
    RankingMenu(Game& game, const std::string& level);
};

}  // namespace ravel
