// A window that asks for one line of text, up to 14 characters long.
#pragma once

#include "ui/TextEntry.h"
#include "ui/Window.h"

namespace ravel {

class EntryWindow : public Window {
protected:
    EntryWindow(Game& game, const std::string& title, const std::string& placeholder);

    /// Called when the player presses OK or Enter, but not while the window is closing.
    virtual void submit(const std::string& text) = 0;

    const Ref<TextEntry> entry;
    const Ref<BtnNew> ok;
};

}  // namespace ravel
