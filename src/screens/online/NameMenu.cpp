#include "screens/online/NameMenu.h"

#include "services/Localization.h"
#include "services/online/BackEndClient.h"
#include "ui/Btn.h"
#include "ui/TextEntry.h"

namespace ravel {

NameMenu::NameMenu(Game& game, const std::optional<std::string>& placeholder,
                   std::function<void(const std::string&)> onName)
    : Window(game, {680, 360}, game.texts.getText("enter_you_name")), onName_(std::move(onName)) {
    const TextEntry::Setup field{.placeholder = placeholder.value_or(DEFAULT_NAME), .limit = 14};
    entry_ = body->addAt<TextEntry>({0, -40}, game, field);
    entry_->submitted.connect(scope, [this] { submit(); });
    body->addAt<Btn>({0, 76}, game, "yes", game.texts.getText("b_ok"), [this] { submit(); });
    addCloseButton();
    closeOnBackdropTap();

    if (placeholder) return;
    game.backEnd.getAccountDetails(whileOpen, [this](const BackEndReply& reply) {
        const std::string known = reply.field<std::string>("displayName").value_or("");
        if (!reply.isError() && !known.empty()) entry_->setPlaceholder(known);
    });
}

void NameMenu::submit() {
    if (isClosing()) return;
    std::string chosen = entry_->text();
    if (chosen.empty()) chosen = "Handsome_" + std::to_string(game.random.integer(1, 10'000));
    close();
    game.backEnd.changeDisplayName(chosen);
    if (onName_) onName_(chosen);
}

}  // namespace ravel
