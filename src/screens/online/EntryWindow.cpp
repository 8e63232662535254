/*
 * Builds the text field and the OK button and leads both to `submit`, which the derived window
 * defines.
 */
#include "screens/online/EntryWindow.h"

#include "services/Localization.h"
#include "ui/Btn.h"

namespace ravel {

EntryWindow::EntryWindow(Game& game, const std::string& title, const std::string& placeholder)
    : Window(game, {680, 360}, title, {.sounds = SILENT}),
      entry(body->addAt<TextEntry>({0, -40}, game,
                                   TextEntry::Setup{.placeholder = placeholder, .limit = 14})),
      ok(body->addAt<Btn>({0, 76}, game, "yes", game.texts.getText("b_ok"), nullptr)) {
    const Callback send = whileOpen.whileActive([this] {
        // Enter doesn't go through the button, so a disabled button has to be checked for here as
        // well.
        if (!ok->isDisabled()) submit(entry->text());
    });
    ok->returnFunction = send;
    entry->submitted.connect(scope, send);
    addCloseButton();
    closeOnTouchBeside(Beside::Lifted);
}

}  // namespace ravel
