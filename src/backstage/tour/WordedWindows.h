// Every window in which the player reads words, and how to open it: one row of a table each. The
// chapters on languages show them in all ten. A new window needs a row in the table of its area,
// in windows/, and nothing else.
#pragma once

#include "backstage/tour/Tour.h"

namespace ravel {

/// One opening of a window.
struct Showing {
    Tour& tour;
    Game& game;
    /// Which of its texts it is to show; one of the row's `cases`.
    std::string caseName;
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

// ---- for the tables

/// Opens a window that needs nothing but the game.
template <class W, auto... arguments>
Ref<Node> openWindow(Showing& showing) {
    return showing.add<W>(showing.game, arguments...);
}
/// Opens a screen over the one that is there.
template <class S, class... Args>
Ref<Node> openScreen(Showing& showing, Args... arguments) {
    const auto shown = std::make_shared<S>(showing.game, showing.game.stage, arguments...);
    showing.owner = shown;
    return shown->view;
}
Ref<Node> currentScreen(Showing& showing);

std::function<WordedWindow::Cases(Game&)> eachOf(WordedWindow::Cases cases);
/// All texts whose keys begin and end like that.
std::function<WordedWindow::Cases(Game&)> eachKeyLike(std::string start, std::string end = {});

/// The windows of one area. A table makes itself known from its own file.
class WordedWindows {
public:
    enum class Over {
        Map,
        Battle,  ///< with an open ring, whose first control is called "Knight"
    };

    WordedWindows(Over place, std::vector<WordedWindow> rows);
    static const std::vector<WordedWindow>& all(Over place);
};

}  // namespace ravel
