// Owns the current screen, and changes it behind the curtain when the event SHOW_MENU asks for
// another one. If there are several requests during a change, the last one counts. If a screen
// can't be created, the map opens instead, and the player is told.
#pragma once

#include "app/Gate.h"
#include "services/events/ScreenEvents.h"
#include "ui/Screen.h"

namespace ravel {

class ContentBundles;

class MenuManager {
public:
    /// Shows the screen that `first` creates, until another one is requested.
    MenuManager(Game& game, const std::function<std::unique_ptr<Screen>(Group& parent)>& first);
    ~MenuManager();

    /// Loads the pictures of the curtain and of windows, and keeps them in memory, since every
    /// screen may need them.
    static void keepSheets(Game& game);

    Screen* screen() const { return screen_.get(); }
    bool isSwitching() const { return switching_.isActive(); }

private:
    void eventShowMenu(ScreenId wanted);
    Task switchTo(ScreenId id);
    void changeScreen(ScreenId id);
    void showMenu(ScreenId id);
    void tellOfFault();
    void removeScreen();
    void tellScreen(Screen::Curtain curtain);

    Game& game_;
    Scope scope_;
    Ref<Group> layer_;
    Gate gate_;
    std::unique_ptr<ContentBundles> content_;  // null in an offline build
    std::unique_ptr<Screen> screen_;
    Handle switching_;
    bool isFirstSwitch_ = true;
};

}  // namespace ravel
