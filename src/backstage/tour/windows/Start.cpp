// What surrounds the game: the curtain, the title screen, the settings.
#include "app/Gate.h"
#include "backstage/tour/WordedWindows.h"
#include "screens/online/NameMenu.h"
#include "screens/settings/Policy.h"
#include "screens/settings/RateMenu.h"
#include "screens/settings/SettingsMenu.h"
#include "screens/start/CreditsMenu.h"
#include "screens/start/SaveSystem.h"
#include "screens/start/StartMenu.h"
#include "services/events/ScreenEvents.h"
#include "ui/Dialogs.h"

namespace ravel {
namespace {

// Fills the table START with the curtain, the title screen, the settings and what belongs to them.
// Simple windows are opened straight from the table, while the functions bring others into a
// certain state by a tap, a call or a pause. `s.caseName` is a text key for the curtain and the
// tester's question, and a plain word for the save slots.
Ref<Node> curtain(Showing& s) {
    const auto gate = std::make_shared<Gate>(s.game);
    // Holds the gate while its closing runs in the scope; the function returns just the node
    // called "gate".
    s.owner = gate;
    s.scope.start(gate->close(Gate::Tips::Long));
    s.tour.wait(ms(600));
    gate->changeText(s.caseName, 0);
    s.game.observer.dispatchEvent(UPLOAD_PROGRESS, 1);
    return s.game.stage.find("gate");
}

Ref<Node> picker(Showing& s) {
    s.add<SettingsMenu>(s.game);
    s.tour.tap("language");
    // Relies on the tap having put its window last on the stage. The scope must own it, as `s.add`
    // made only the settings.
    return s.scope.own(s.game.stage.children().back());
}

Ref<Node> account(Showing& s) {
    const auto settings = s.add<SettingsMenu>(s.game);
    // Called on the window's own type, before it is returned as a plain node.
    settings->showAccount({"5f2c81d07a3e", "Soup Knight 14"});
    return settings;
}

Ref<Node> testersQuestion(Showing& s) {
    return s.add<YesNoMenu>(s.game, Question{s.text("are_you_developer"), s.text(s.caseName)});
}

Ref<Node> slots(Showing& s) {
    const auto window = s.add<SaveSystem>(s.game, [] {});
    // Only "deleting" goes a step further, with a tap on the first slot's button.
    if (s.caseName == "deleting") s.tour.tap("delete 1");
    return window;
}

const WordedWindows START{
    WordedWindows::Over::Map,
    {
        {"list", currentScreen},
        {"curtain", curtain, eachKeyLike("Gate")},
        {"consent", [](Showing& s) { return s.add<Policy>(s.game, [] {}); }},
        {"settings", openWindow<SettingsMenu>},
        {"picker", picker},
        {"account", account},
        {"name", openWindow<NameMenu>},
        {"tester", testersQuestion, eachKeyLike("settings_", "_description")},
        {"title", [](Showing& s) { return openScreen<StartMenu>(s); }},
        {"slots", slots, eachOf({"choosing", "deleting"})},
        {"credits", [](Showing& s) { return openScreen<CreditsMenu>(s, [] {}); }},
        {"rating", openWindow<RateMenu>},
    }};

}  // namespace
}  // namespace ravel
