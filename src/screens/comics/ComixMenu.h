// The screen that tells the story around a battle, page by page. Before a battle it shows the pages
// of `Game::nextBattle`, and then asks for that battle. After a win it shows those of the place in
// `LevelsManager::comicAfter`, and then asks for the map.
#pragma once

#include "screens/comics/ComicPage.h"
#include "ui/Screen.h"

namespace ravel {

class ComixMenu final : public Screen {
public:
    /// Whether there are any pages to show on that side of a battle.
    static bool isShow(const Game& game, bool isBeforeBattle);

    /// Throws DataError if there are none.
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
