// A window that asks for one line of up to 14 letters.
#pragma once

#include "ui/TextEntry.h"
#include "ui/Window.h"

namespace ravel {

class EntryWindow : public Window {
protected:
    EntryWindow(Game& game, const std::string& title, const std::string& placeholder);

    /// The player has pressed OK or Enter; not while it is closing.
    virtual void submit(const std::string& text) = 0;

    const Ref<TextEntry> entry;
    const Ref<BtnNew> ok;
};

}  // namespace ravel
