// A page of the gallery with buttons that open windows, so that developers can see them without
// playing.
#include "backstage/gallery/Gallery.h"
#include "screens/online/NameMenu.h"
#include "screens/quests/TaskAlertShower.h"
#include "services/Localization.h"
#include "services/events/ScreenEvents.h"
#include "ui/Dialogs.h"
#include "ui/Veils.h"

namespace ravel::gallery {
namespace {

/// An example of the simplest possible window.
class Note final : public Window {
public:
    // The constructor builds the whole window, so adding a `Note` to a group is all a button has
    // to do.
    explicit Note(Game& game) : Window(game, {520, 320}, "A window") {
        body->add<Text>("Its body is a group like any other.", game.texts.brown(26).wrapped(400));
        addCloseButton();
        closeOnTouchBeside(Beside::Lifted);
    }
};

// The handlers run after this function has returned. They therefore copy the two local strings,
// but hold the game and the top group by reference, so both must outlive the buttons.
void dialogs(GalleryPage& page) {
    Game& game = page.game;
    Group& top = *page.top;
    const std::string question = game.texts.getText("areYouSureQ");
    const std::string notice = game.texts.getText("no_internet");
    page.button("YesNoMenu", [&game, &top, question] {
        top.add<YesNoMenu>(game, Question{.text = question, .energyCost = 0, .gemCost = 25});
    });
    page.button("InfoMenu", [&game, &top, notice] { top.add<InfoMenu>(game, "", notice); });
    page.button("MessageMenu",
                [&game, &top, notice] { top.add<MessageMenu>(game, "A title", notice); });
    page.button("TextMenu", [&game, &top] {
        std::string text;
        // Joins the descriptions of level1 to level10 anew at each press, with an empty line after
        // each.
        for (int level = 1; level <= 10; ++level)
            text += game.texts.getDescription("level" + std::to_string(level), "Levels") + "\n\n";
        top.add<TextMenu>(game, text);
    });
}

// A coroutine that uses the game again after its pause, so the game must outlive the task.
Task tellOfDownload(Game& game) {
    game.observer.dispatchEvent(SHOW_MENU, MENU_GALLERY);
    co_await ms(600);  // the curtain is closed now
    game.observer.dispatchEvent(UPLOAD_PROGRESS, 0.8);
    game.observer.dispatchEvent(UPDATE_LOADING_TEXT, 1);
}

void overlays(GalleryPage& page) {
    Game& game = page.game;
    Scope& scope = page.scope;
    page.button("A download", [&game, &scope] { scope.start(tellOfDownload(game)); });
    page.button("No connection", [&game, &page] {
        const Ref<Node> message = getConnectionMessage(game, *page.top);
        // This call comes after the handler has returned, so it keeps its own copy of the
        // message's `Ref`.
        page.scope.after(ms(2000),
                         [&page, message] { hideConnectionMessage(page.scope, message); });
    });
    page.button("Waiting veil", [&game, &scope] {
        // The veil is created at the press, when the capture is initialised. Only its removal
        // waits for two seconds.
        scope.after(ms(2000), [veil = scope.own(getRect(game))] { veil->removeSelf(); });
    });
    page.button("Quest banner", [&game, &page] {
        // This name is looked up at each press, unlike the question and the notice in `dialogs`,
        // which are read once when the page is built.
        page.top->add<TaskAlertShower>(game, game.texts.getName("survival_3", "Tasks"));
    });
}

}  // namespace

// Adds ten buttons: the plain window, four dialogs, the name window and four overlays.
void windows(GalleryPage& page) {
    page.setGrid(4, 8);
    page.button("Window", [&page] { page.top->add<Note>(page.game); });
    dialogs(page);
    page.button("NameMenu", [&page] { page.top->add<NameMenu>(page.game); });
    overlays(page);
}

}  // namespace ravel::gallery
