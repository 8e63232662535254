// Asks for the name under which rankings show the player, and tells it to the back end. Who leaves
// the field empty is given one. Closing it changes nothing.
#pragma once

#include "screens/online/EntryWindow.h"

namespace ravel {

class NameMenu final : public EntryWindow {
public:
    /// Without a placeholder it shows the name that the back end knows. `onName` is called once.
    explicit NameMenu(Game& game, const std::optional<std::string>& placeholder = {},
                      std::function<void(const std::string& name)> onName = {});

private:
    void submit(const std::string& text) override;

    std::function<void(const std::string&)> onName_;
};

}  // namespace ravel
