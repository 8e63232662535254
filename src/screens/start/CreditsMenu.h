// The credits: the heroes and the fonts. No button opens them, only `--screen CREDITS_MENU`.
#pragma once

#include "services/events/ScreenEvents.h"
#include "ui/Screen.h"

namespace ravel {

inline constexpr ScreenId CREDITS_MENU{"CREDITS_MENU"};

class CreditsMenu final : public Screen {
public:
    CreditsMenu(Game& game, Group& parent, const Callback& onBack);

private:
    void addCast(Group& sheet);
};

}  // namespace ravel
