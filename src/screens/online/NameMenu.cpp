/*
 * Takes the typed name or makes up one, closes the window, sends the name and then tells the
 * caller.
 */
#include "screens/online/NameMenu.h"

#include "services/Localization.h"
#include "services/online/BackEndClient.h"

namespace ravel {

NameMenu::NameMenu(Game& game, const std::optional<std::string>& placeholder,
                   std::function<void(const std::string&)> onName)
    : EntryWindow(game, game.texts.getText("enter_you_name"),
                  placeholder.value_or(game.texts.getText("your_name"))),
      onName_(std::move(onName)) {
    // A placeholder from the caller stays as it is, because no request is made that could replace
    // it.
    if (placeholder) return;
    game.backEnd.getAccountDetails(whileOpen, [this](const BackEndReply& reply) {
        const std::string known = reply.field<std::string>("displayName").value_or("");
        if (!reply.isError() && !known.empty()) entry->setPlaceholder(known);
    });
}

void NameMenu::submit(const std::string& text) {
    std::string chosen = text;
    if (chosen.empty()) chosen = "Handsome_" + std::to_string(game.random.integer(1, 10'000));
    close();
    game.backEnd.changeDisplayName(chosen);
    // The reply of the back end isn't awaited, so the caller gets the name at once.
    if (onName_) onName_(chosen);
}

}  // namespace ravel
