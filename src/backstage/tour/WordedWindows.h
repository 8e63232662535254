// A list of all windows with texts, and how to open each. The chapters on languages check them in
// all ten languages. For a new window, add a row to a table in windows/.
#pragma once

#include "backstage/tour/Tour.h"

namespace ravel {

/// Data for opening one window once.
struct Showing {
    Tour& tour;
    Game& game;
    /// The text or variant that the window shows; one of the row's `cases`.
    std::string caseName;
    /// Ends after the window has been checked.
    Scope scope{game.scope};
    /// Keeps alive what the window needs besides its display object.
    std::shared_ptr<void> owner{};

    /// Adds a display object to the stage until `scope` ends.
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
    /// The names of all texts or variants that the window can show. All are checked; the one with
    /// the most text gets the picture.
    std::function<Cases(Game&)> cases = [](Game&) { return Cases{""}; };
};

// ---- for the tables

/// Opens a window whose constructor takes only the game, and constants.
template <class W, auto... arguments>
Ref<Node> openWindow(Showing& showing) {
    return showing.add<W>(showing.game, arguments...);
}
/// Opens a screen on top of the present one.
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

/// A table with the windows of one area. It registers itself.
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
