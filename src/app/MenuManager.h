// Owns the screen that is shown and changes it behind the curtain whenever SHOW_MENU asks for
// another. Of several requests during one change the last one counts. MENU_GAME and MENU_MAP lead
// through a comic, if one is due; MENU_COMIX_GAME and MENU_COMIX_MAP go straight there.
// In place of a screen that can't be built comes the map, and the player is told.
#pragma once

#include "app/Gate.h"
#include "services/events/ScreenEvents.h"
#include "ui/Screen.h"

namespace ravel {

class ContentBundles;

class MenuManager {
public:
    /// Shows `first` until it is asked for another screen.
    MenuManager(Game& game, const std::function<std::unique_ptr<Screen>(Group& parent)>& first);
    ~MenuManager();

    /// Reads the pictures of curtain and windows, which may come over any screen, and keeps them.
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
    std::unique_ptr<ContentBundles> content_;  // none in an offline build
    std::unique_ptr<Screen> screen_;
    Handle switching_;
    bool isFirstSwitch_ = true;
};

}  // namespace ravel
