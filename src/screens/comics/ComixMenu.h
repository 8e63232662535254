// The screen that tells the story around the game's `nextBattle`, page by page: before it, and then
// it asks for the battle, or after it was won, and then it asks for the map.
#pragma once

#include "screens/comics/ComicPage.h"
#include "services/events/ScreenEvents.h"
#include "ui/Screen.h"

namespace ravel {

class ComixMenu final : public Screen {
public:
    /// Whether there are any pages on that side of the battle.
    static bool isShow(const Game& game, bool isBeforeBattle);

    /// Throws DataError if there are none.
    ComixMenu(Game& game, Group& parent, bool isBeforeBattle);

    void onCurtain(Curtain curtain) override;

private:
    void showPage();
    void showPrompt();
    void eventTap();

    std::vector<std::string> pages_;
    ScreenId next_;
    std::size_t shown_ = 0;
    Ref<ComicPage> page_;
};

}  // namespace ravel
