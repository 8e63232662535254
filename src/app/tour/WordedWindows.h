// Every window in which the player reads words, and how to open it: one row of a table each. The
// chapter on languages shows them in all ten, so a new window needs a row here and nothing else.
#pragma once

#include "app/tour/Tour.h"

namespace ravel {

/// One opening of a window.
struct Showing {
    Tour& tour;
    Game& game;
    /// Which of its texts it is to show; one of the row's `cases`.
    std::string which;
    /// Ends when the window has been looked at.
    Scope scope{game.scope};
    /// The owner of a window that is not only a display object.
    std::shared_ptr<void> owner{};

    /// Puts a display object on the stage for as long as this lasts.
    template <class N, class... Args>
    Ref<N> add(Args&&... arguments) {
        return scope.own(game.stage.add<N>(std::forward<Args>(arguments)...));
    }
    std::string text(std::string_view key) const;
};

struct WordedWindow {
    using Cases = std::vector<std::string>;

    std::string name;
    /// Answers what is to be checked. It gets time to come in.
    std::function<Ref<Node>(Showing&)> open;
    /// For a window that can show many texts: all are checked, and the fullest gets the picture.
    std::function<Cases(Game&)> cases = [](Game&) { return Cases{""}; };
};

/// These open over the map,
std::vector<WordedWindow> windowsOfMenus();
/// and these in a battle with an open ring, whose first control is called "Knight".
std::vector<WordedWindow> windowsOfBattle();

}  // namespace ravel
