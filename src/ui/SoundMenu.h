// Two switches: music at the left, sound at the right.
#pragma once

#include "model/Game.h"

namespace ravel {

class SoundMenu final : public Group {
public:
    explicit SoundMenu(Game& game);

private:
    void addSwitch(Game& game, float side, const std::string& icon, const bool& isOn,
                   Callback flip);
};

}  // namespace ravel
