// The window with the saved games: in each slot the player continues a game, begins a new one, or
// deletes it. `onChosen` is called once, after the chosen game has been loaded.
#pragma once

#include "ui/Window.h"

namespace ravel {

class SaveSystem final : public Window {
public:
    SaveSystem(Game& game, Callback onChosen);

private:
    class SaveIcon;

    void choose(int slot);
    void clear(int slot);
    void showError(std::string_view key);

    Callback onChosen_;
};

}  // namespace ravel
