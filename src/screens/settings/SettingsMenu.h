// The settings: switches, language, links, and a mail to the support. A new language is saved at
// once, and the map is built again. Testers can scroll down to their tools.
#pragma once

#include "screens/settings/AccountRow.h"
#include "ui/Window.h"

namespace ravel {

class SettingsMenu final : public Window {
public:
    explicit SettingsMenu(Game& game);

    /// Adds the account row. The window does this by itself when the back end has sent the account.
    void showAccount(const AccountDetails& account);

private:
    void onClose() override;
    void addPanel();
    void addCloseControls();
    Ref<BtnNew> addRoundButton(Vec2 place, const std::string& icon, Callback action);
    void addRoundButtons();
    Ref<BtnNew> addWideButton(Vec2 place, const Caption& caption, Callback action);
    void addPrivacyButton(float x, float width);
    void addNotificationsSwitch();
    void askForAccount();
    void leaveForNewMap();

    Ref<Group> panel_;
    Ref<Group> corner_;
    Ref<BtnNew> privacy_;
};

}  // namespace ravel
