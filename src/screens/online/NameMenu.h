// Asks for the player's name in rankings, and sends it to the back end. If the player leaves the
// field empty, he gets a random name. Closing the window changes nothing.
#pragma once

#include "screens/online/EntryWindow.h"

namespace ravel {

class NameMenu final : public EntryWindow {
public:
    /// Without a placeholder, the empty field shows the name that the back end knows. `onName` is
    /// called once, when the player has confirmed a name.
    explicit NameMenu(Game& game, const std::optional<std::string>& placeholder = {},
                      std::function<void(const std::string& name)> onName = {});

private:
    void submit(const std::string& text) override;

    std::function<void(const std::string&)> onName_;
};

}  // namespace ravel
