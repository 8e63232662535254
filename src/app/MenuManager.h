// Owns the screen that is shown and changes it behind a curtain whenever SHOW_MENU asks for
// another. Of several requests during one change the last one counts.
#pragma once

#include "ui/Screen.h"

namespace ravel {

class MenuManager {
public:
    /// Shows `first` until it is asked for another screen.
    MenuManager(Game& game, const std::function<std::unique_ptr<Screen>(Group& parent)>& first);
    ~MenuManager();

    Screen* screen() const { return screen_.get(); }
    bool isSwitching() const { return switching_.isActive(); }

private:
    Task switchScreens();
    void removeScreen();

    Game& game_;
    Scope scope_;
    Ref<Group> layer_;
    Ref<Node> curtain_;
    std::unique_ptr<Screen> screen_;
    std::optional<ScreenId> wanted_;
    Handle switching_;
};

}  // namespace ravel
