// A page of the gallery with the tools for lessons: a speaking helper, a pointing hand, locked
// touches, and dialogues.
#include "backstage/gallery/Gallery.h"
#include "services/Localization.h"
#include "services/events/BattleEvents.h"
#include "ui/HelpElements.h"
#include "ui/StoryShower.h"

namespace ravel::gallery {
namespace {

/// Data that all buttons of the page share. Each button ends the previous lesson and starts its
/// own.
struct Stand {
    // `help` works in the page's scope and draws in `top`, above the buttons.
    explicit Stand(GalleryPage& page) : page(page), help(page.game, page.scope, *page.top) {}

    GalleryPage& page;
    HelpElements help;
    // A scope inside the page's: clearing it ends the running lesson but leaves `help` and the
    // page alone.
    Scope trial{page.scope};
};

using Trial = Task (*)(Stand& stand);

// Searches the whole stage by name. It finds the page's buttons because `GalleryPage::button` uses
// the text as the name.
LiveRect nodeCalled(Stand& stand, std::string_view name) {
    return liveRectOf(stand.page.game.stage.find(name));
}

// Each text is shown before the wait that belongs to it, and the knight leaves only after the
// second wait.
Task tapHere(Stand& stand) {
    stand.help.showKnight();
    stand.help.showText(stand.page.game.texts.getText("helpL1TapTower"));
    co_await stand.help.addHideRect(nodeCalled(stand, "addHideRect"));
    stand.help.showText(stand.page.game.texts.getText("helpL1GoodDay"));
    co_await stand.help.addClickBack();
    stand.help.hideKnight();
}

// Nothing reads `rest` and `hand` again, but they must be held during the wait. They are destroyed
// with the task, either after the event or when another button clears `trial`.
Task openOneHole(Stand& stand) {
    const LiveRect hole = nodeCalled(stand, "showStory");
    const Token rest = stand.help.addRect(hole);
    const Token hand = stand.help.getFinger(hole);
    co_await stand.page.game.observer.heard(STORY_SHOWED);
}

// The last argument answers false each time, so it never reports that the player has done the
// move.
Task dragIt(Stand& stand) {
    co_await stand.help.dragDemo(nodeCalled(stand, "dragDemo"), nodeCalled(stand, "pinchDemo"),
                                 [] { return false; });
}

Task pinchIt(Stand& stand) {
    co_await stand.help.pinchDemo([] { return false; });
}

Task tell(Stand& stand) {
    co_await showStory(stand.page.game, stand.page.top,
                       {{.text = "magic_forest_5_1_1", .anim = "HelpHero"},
                        {.text = "magic_forest_5_1_2", .anim = "HelpPrinces", .isLeft = false}});
}

}  // namespace

// The callbacks share one Stand through their pointers, which keep it alive after this function
// returns. The tasks get only a reference to it.
void lessons(GalleryPage& page) {
    page.setGrid(4, 8);
    const auto stand = std::make_shared<Stand>(page);
    // These texts are also the names that the lessons pass to `nodeCalled`, so change both
    // together.
    const std::pair<const char*, Trial> trials[]{{"addHideRect", tapHere},
                                                 {"addRect", openOneHole},
                                                 {"dragDemo", dragIt},
                                                 {"pinchDemo", pinchIt},
                                                 {"showStory", tell}};
    for (const auto& [name, trial] : trials) {
        page.button(name, [stand, trial] {
            // Has to come before the start, or it would end the new lesson too.
            stand->trial.clear();
            stand->trial.start(trial(*stand));
        });
    }
}

}  // namespace ravel::gallery
