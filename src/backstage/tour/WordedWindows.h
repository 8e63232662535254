// A list of all windows with texts, and how to open each. The tour's chapters on languages check
// these windows in all ten languages. For a new window, add a row to a table in windows/.
#pragma once

#include "backstage/tour/Tour.h"

namespace ravel {

/// What a function needs to open a window for a check: the game, and which text or variant to show.
struct Showing {
    Tour& tour;
    Game& game;
    /// The text or variant that the window shows. It is one of `WordedWindow::cases`.
    std::string caseName;
    /// Ends when the window has been checked.
    Scope scope{game.scope};
    /// Keeps an object alive that the window needs while it is shown.
    std::shared_ptr<void> owner{};

    /// Adds an object to the stage. It is removed when `scope` ends.
    template <class N, class... Args>
    Ref<N> add(Args&&... arguments) {
        return scope.own(game.stage.add<N>(std::forward<Args>(arguments)...));
    }
    std::string text(std::string_view key) const;
};

struct WordedWindow {
    using Cases = std::vector<std::string>;

    std::string name;
    /// Opens the window, and returns the object to check.
    std::function<Ref<Node>(Showing&)> open;
    /// The names of all texts or variants that the window can show. All of them are checked, but
    /// only the one with the most text is pictured.
    std::function<Cases(Game&)> cases = [](Game&) { return Cases{""}; };
};

// ---- for the tables

/// Opens a window whose constructor takes the game, and perhaps some constants.
template <class W, auto... arguments>
Ref<Node> openWindow(Showing& showing) {
    return showing.add<W>(showing.game, arguments...);
}
/// Opens a screen on top of the current screen.
template <class S, class... Args>
Ref<Node> openScreen(Showing& showing, Args... arguments) {
    const auto shown = std::make_shared<S>(showing.game, showing.game.stage, arguments...);
    showing.owner = shown;
    return shown->view;
}
Ref<Node> currentScreen(Showing& showing);

std::function<WordedWindow::Cases(Game&)> eachOf(WordedWindow::Cases cases);
/// Returns all keys of texts that begin with `start` and end with `end`.
std::function<WordedWindow::Cases(Game&)> eachKeyLike(std::string start, std::string end = {});

/// A table with the windows of one part of the game. It registers itself.
class WordedWindows {
public:
    enum class Over {
        Map,
        Battle,  ///< the menu of a tower is open; its first control is called "Knight"
    };

    WordedWindows(Over place, std::vector<WordedWindow> rows);
    static const std::vector<WordedWindow>& all(Over place);
};

}  // namespace ravel
