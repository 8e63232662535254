// A long button by the name of its job, such as "yes", "start" or "buy". The assets' interface.json
// says which colour and icon go with it, so the same job looks the same on every screen.
#pragma once

#include "ui/BtnNew.h"

namespace ravel {

class Btn final : public BtnNew {
public:
    /// `skin` is also its name. Throws DataError if there is none such.
    Btn(Game& game, const std::string& skin, std::string text, Callback onRelease,
        float width = Caption{}.width);
};

}  // namespace ravel
