// The window of the saved games: in each slot the player goes on, begins anew, or deletes what is
// there. `onChosen` is called once, when the chosen game is the one that is played.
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
