// Buttons that open windows, so that these can be looked at without playing up to them.
#include "screens/developer/Gallery.h"
#include "services/Localization.h"
#include "ui/Dialogs.h"

namespace ravel::gallery {
namespace {

/// The least that a window is.
class Note final : public Window {
public:
    explicit Note(Game& game) : Window(game, {520, 320}, "A window") {
        body->add<Text>("Its body is a group like any other.", game.texts.brown(26).wrapped(400));
        addCloseButton();
        closeOnBackdropTap();
    }
};

// The buttons' actions run after this function has returned, so they hold copies of the texts. The
// game and the top group are held by reference and must outlive the buttons.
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
        // Joins the descriptions of level1 to level10, with a blank line after each, into one long
        // text. This happens at the tap, not when the page is built.
        std::string text;
        for (int level = 1; level <= 10; ++level)
            text += game.texts.getDescription("level" + std::to_string(level), "Levels") + "\n\n";
        top.add<TextMenu>(game, text);
    });
}

}  // namespace

void windows(GalleryPage& page) {
    page.setGrid(4, 8);
    // Holds the page itself, which must therefore still exist when the button is tapped.
    page.button("Window", [&page] { page.top->add<Note>(page.game); });
    dialogs(page);
}

}  // namespace ravel::gallery
