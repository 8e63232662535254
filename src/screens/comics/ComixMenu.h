// Shows the comic before or after a battle, page by page, and then opens the battle or the map.
// Before a battle the comic is that of `Game::nextBattle`, after a win that of the place in
// `LevelsManager::comicAfter`.
#pragma once

#include "screens/comics/ComicPage.h"
#include "ui/Screen.h"

namespace ravel {

class ComixMenu final : public Screen {
public:
    /// True if there is a comic before the next battle, or after the last one.
    static bool isShow(const Game& game, bool isBeforeBattle);

    /// Throws DataError if there is no comic to show.
    ComixMenu(Game& game, Group& parent, bool isBeforeBattle);

    void onCurtain(Curtain curtain) override;

private:
    bool hasNextPage() const { return pageIndex_ + 1 < pages_.size(); }
    void showPage();
    void showPrompt();
    void eventTap();

    std::vector<std::string> pages_;
    const bool isBeforeBattle_;
    std::size_t pageIndex_ = 0;
    Ref<ComicPage> page_;
};

}  // namespace ravel
