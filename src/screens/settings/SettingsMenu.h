// The player's switches, language, links and the way to the support: `game.stage.add<SettingsMenu>
// (game)`. The switches are stored with the next save. A new language is saved at once, and the map
// is asked for anew.
#pragma once

#include "ui/Window.h"

namespace ravel {

class SettingsMenu final : public Window {
public:
    explicit SettingsMenu(Game& game);

private:
    void addWaysOut();
    void addRoundButtons();
    void addLongButtons();
    void addNotificationsSwitch();
    void onClose() override;

    Ref<BtnNew> closeButton_;
};

}  // namespace ravel
