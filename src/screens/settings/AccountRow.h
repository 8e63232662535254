// The player's account in the settings: its id and name, and the button that links it to the games
// service, so that he finds his game on another device. Both classes act only while their window is
// open.
#pragma once

#include "ui/Window.h"

namespace ravel {

struct AccountLink;

struct AccountDetails {
    std::string userId;
    std::string displayName{};  ///< if it is empty, the player is asked for a name
};

/// The group's origin is the middle of the window.
class AccountRow final : public Group {
public:
    AccountRow(Window& window, const AccountDetails& account);

private:
    void askForName();

    Window& window_;
    std::string displayName_;
    Ref<BtnNew> nameButton_;
};

class GamesButton final : public BtnNew {
public:
    /// `onRestored` is called if the account already had a saved game and this has replaced the
    /// current one. The current game stays if it has more progress.
    GamesButton(Window& window, float width, Callback onRestored);

private:
    bool isLinked() const;
    void connect();
    void link();
    void eventLink(const std::string& playerId, const AccountLink& answer);
    void disconnect();
    void setAccountId(const std::string& id);
    void showError(const std::string& text);
    void refresh();

    Game& game_;
    Scope& scope_;
    Callback onRestored_;
};

}  // namespace ravel
