/*
 * Collects the rows of all tables in one map, by the place over which the windows open, and offers
 * helpers that name a window's cases once a game is there.
 */
#include "backstage/tour/WordedWindows.h"

#include "services/Localization.h"
#include "ui/Screen.h"

namespace ravel {
namespace {

// Built at first use, because tables may register before other globals exist.
std::map<WordedWindows::Over, std::vector<WordedWindow>>& tables() {
    static std::map<WordedWindows::Over, std::vector<WordedWindow>> all;
    return all;
}

}  // namespace

std::string Showing::text(std::string_view key) const { return game.texts.getText(key); }

WordedWindows::WordedWindows(Over place, std::vector<WordedWindow> rows) {
    std::ranges::move(rows, std::back_inserter(tables()[place]));
}

// A place without a table gets an empty list.
const std::vector<WordedWindow>& WordedWindows::all(Over place) { return tables()[place]; }

Ref<Node> currentScreen(Showing& s) { return s.tour.app().menus.screen()->view; }

std::function<WordedWindow::Cases(Game&)> eachOf(WordedWindow::Cases cases) {
    return [cases = std::move(cases)](Game&) { return cases; };
}

std::function<WordedWindow::Cases(Game&)> eachKeyLike(std::string start, std::string end) {
    return [start = std::move(start), end = std::move(end)](Game& game) {
        WordedWindow::Cases keys;
        // The keys come from the English table, whatever language the game shows.
        for (const auto& [key, text] : game.texts.table("en")) {
            if (key.starts_with(start) && key.ends_with(end)) keys.push_back(key);
        }
        return keys;
    };
}

}  // namespace ravel
