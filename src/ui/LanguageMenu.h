// A button with the flag and name of the current language. It opens a window with all flags; a tap
// on one of them changes the language at once. The owner of the button has to update texts that are
// already on the screen.
#pragma once

#include "ui/BtnNew.h"

namespace ravel {

class LanguageMenu final : public BtnNew {
public:
    /// `onPicked` is called after the window has closed, if a flag was tapped and this button still
    /// exists.
    LanguageMenu(Game& game, std::function<void(const std::string& language)> onPicked);

private:
    void showLanguage(Game& game);
    void showLangMenu(Game& game);

    std::function<void(const std::string&)> onPicked_;
    Ref<Image> flag_;
    Ref<Text> words_;
};

}  // namespace ravel
