// The flag of the player's language, and its name. A tap on it opens a window of all flags over the
// whole screen, and a tap on one of those changes the language at once. Saving it, and making the
// texts on the screen anew, is left to the owner.
#pragma once

#include "ui/BtnNew.h"

namespace ravel {

class LanguageMenu final : public BtnNew {
public:
    /// `onPicked` is called when the window has left, if a flag was tapped and this is still shown.
    LanguageMenu(Game& game, std::function<void(const std::string& language)> onPicked);

private:
    void showLanguage(Game& game);
    void showLangMenu(Game& game);

    std::function<void(const std::string&)> onPicked_;
    Ref<Image> flag_;
    Ref<Text> words_;
};

}  // namespace ravel
