// Checks every window with texts in all ten languages. Each chapter collects all faults and fails
// at its end, so that translators get the whole list.
#include <deque>

#include "backstage/FakeServer.h"
#include "backstage/tour/TextChecks.h"
#include "backstage/tour/Tour.h"
#include "backstage/tour/WordedWindows.h"
#include "model/levels/Loadout.h"
#include "services/Localization.h"

namespace ravel::chapters {
namespace {

/// Long enough for every window to open; cards on a shelf take the longest.
constexpr Duration COMING_IN = ms(1050);

/// Checks all cases of a window, takes one picture, and returns the faults, one per line.
std::string inspect(Tour& tour, const WordedWindow& window) {
    Game& game = tour.game();
    const std::string name = game.texts.language() + "-" + window.name;
    const WordedWindow::Cases cases = window.cases(game);
    tour.expect(!cases.empty(), name + " has something to show");

    std::string faults;
    std::pair<float, std::string> fullest;
    for (const std::string& caseName : cases) {
        Showing showing{tour, game, caseName};
        const Ref<Node> shown = window.open(showing);
        tour.wait(COMING_IN);
        tour.expect(shown->stage() != nullptr, name + " stays open");
        for (const auto& found : {textFaults(game, *shown), foreignTypefaces(game, *shown)}) {
            for (const std::string& fault : found)
                faults.append("\n").append(name).append(" " + caseName).append(": " + fault);
        }
        fullest = std::max(fullest, {writtenArea(*shown), caseName});
    }
    Showing showing{tour, game, fullest.second};
    window.open(showing);
    tour.wait(COMING_IN);
    tour.pictureWithoutTextCheck(name);
    return faults;
}

void enterBattle(Tour& tour) {
    BattlePlan plan = tour.planWithoutScript("level2");
    plan.deck = {{{"Knight"}, {"Elf"}, {"Healer"}, {"Shaman"}, {"Ninja"}}};
    tour.enterBattle(std::move(plan));
    tour.tap("wave 1");
}

void showAll(Tour& tour, std::string_view language) {
    tour.useServer();
    tour.server().replies.erase("account");  // shows settings as players see them
    tour.startAtMap();
    tour.game().texts.setLanguage(language);
    tour.show(MENU_COMIX_MAP);
    std::string faults;
    for (const WordedWindow& window : WordedWindows::all(WordedWindows::Over::Map))
        faults += inspect(tour, window);
    enterBattle(tour);
    for (const WordedWindow& window : WordedWindows::all(WordedWindows::Over::Battle))
        faults += inspect(tour, window);
    tour.expect(faults.empty(), "all texts are sound" + faults);
}

/// Makes one chapter for each language: "language-de" and so on.
struct Languages {
    Languages() {
        for (const Language& language : LANGUAGES) {
            chapters.emplace_back(
                "language-" + std::string(language.code),
                [&language](Tour& tour) { showAll(tour, language.code); },
                TourChapter::Shapes::One);
        }
    }
    std::deque<TourChapter> chapters;
};
const Languages ALL;

}  // namespace
}  // namespace ravel::chapters
