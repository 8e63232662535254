// A long button that is chosen by its purpose, such as "yes", "start" or "buy". The colour and icon
// for each purpose are defined in the asset interface.json, so they are the same on all screens.
#pragma once

#include "ui/BtnNew.h"

namespace ravel {

class Btn final : public BtnNew {
public:
    /// The button's `name` is also `skin`. Throws DataError if interface.json has no such button.
    Btn(Game& game, const std::string& skin, std::string text, Callback onRelease,
        float width = Caption{}.width);
};

}  // namespace ravel
