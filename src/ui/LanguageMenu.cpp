/*
 * Shows the current language on a button and opens a window of flags to change it. A tapped flag
 * closes the window and emits its language code. The button's listener then sets the language,
 * sends the notifications again and updates flag and name at once, but holds back the owner's
 * callback until the window has closed.
 */
#include "ui/LanguageMenu.h"

#include "services/Localization.h"
#include "services/outside/Notifications.h"
#include "ui/Window.h"

namespace ravel {
namespace {

const Picture& flagOf(Game& game, const std::string& language) {
    return game.pictures.sequence("languages", "language/" + language).front();
}

// Rounds up, so that an incomplete last row counts: 11 languages would give 15 / 5 = 3 rows.
constexpr int COLUMNS = 5, ROWS = (static_cast<int>(LANGUAGES.size()) + COLUMNS - 1) / COLUMNS;
constexpr float STEP = 120;

class Picker final : public Window {
public:
    explicit Picker(Game& game)
        : Window(game, {860, 160 + STEP * ROWS}, game.texts.getText("language_name"),
                 {.isBackdropFirst = true, .backdrop = 300, .sounds = SILENT}) {
        for (std::size_t i = 0; i < LANGUAGES.size(); ++i) {
            const auto [row, column] = std::div(static_cast<int>(i), COLUMNS);
            // Five flags from -240 to 240 are centred in the first row; later rows start at -180,
            // which centres four.
            const Vec2 first{row == 0 ? -240.F : -180.F, -STEP * (ROWS - 1) / 2};
            addFlag(std::string(LANGUAGES[i].code),
                    first + Vec2{static_cast<float>(column), static_cast<float>(row)} * STEP);
        }
        addCloseButton();
        closeOnTouchBeside(Beside::Lifted);
    }

    Signal<const std::string&> picked;

private:
    void addFlag(const std::string& language, Vec2 place) {
        const auto button =
            body->addAt<BtnNew>(place, game, whileOpen.whileActive([this, language] {
                // The listener of `picked` connects to `closed` only after this call, so `closed`
                // has to be sent later than `close()` returns.
                close();
                picked.emit(language);
            }));
        button->name = "language " + language;
        const bool isCurrent = language == game.texts.language();
        button->getModel().add<Panel>(game.pictures.get(isCurrent ? "note-done" : "note"),
                                      Vec2{114, 96});
        button->getModel().add<Image>(flagOf(game, language), 1.25F);
        if (isCurrent) button->getModel().addAt<Image>({40, 32}, game.pictures.get("check"), 0.55F);
    }
};

}  // namespace

// `words_` is placed by the bounds of `flag_`, so `flag_` must stay declared before it.
LanguageMenu::LanguageMenu(Game& game, std::function<void(const std::string&)> onPicked)
    : BtnNew(game, [this, &game] { showLangMenu(game); }),
      onPicked_(std::move(onPicked)),
      flag_(getModel().add<Image>(flagOf(game, game.texts.language()))),
      words_(addAt<Text>({flag_->bounds().right + 16, 0}, "", game.texts.brown(21))) {
    name = "language";
    showLanguage(game);
}

void LanguageMenu::showLanguage(Game& game) {
    flag_->setPicture(flagOf(game, game.texts.language()));
    words_->setStyle(game.texts.brown(21).colored(SOFT_BROWN).aligned(Align::Left));
    words_->setText(game.texts.getText("language_name"));
}

void LanguageMenu::showLangMenu(Game& game) {
    const auto self = std::static_pointer_cast<LanguageMenu>(shared_from_this());
    Picker& picker = *game.stage.add<Picker>(game);
    picker.picked.connect(picker.scope, [self, &picker](const std::string& language) {
        picker.game.texts.setLanguage(language);
        picker.game.notifications.resendAllNotifications();
        self->showLanguage(picker.game);
        // Copies the code, because the reference may not last until the window has closed. `self`
        // keeps the button's object alive, but it may have left the screen by then, hence the
        // check.
        picker.closed.connect([self, language] {
            if (!self->isRemoved() && self->onPicked_) self->onPicked_(language);
        });
    });
}

}  // namespace ravel
