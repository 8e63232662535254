// Shows the players who have lasted longest in an arena. The list comes from the server.
#pragma once

#include "ui/Window.h"

namespace ravel {

class RankingMenu final : public Window {
public:
    RankingMenu(Game& game, const std::string& level);
};

}  // namespace ravel
