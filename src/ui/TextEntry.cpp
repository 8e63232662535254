/*
 * Edits one line of text from key events and draws it with a placeholder and a blinking caret. A
 * key press builds the wanted text and passes it to setText, which filters and shortens it and
 * then places the caret. The text is kept only in the words_ object, and comparing it before and
 * after a key decides whether changed is emitted.
 */
#include "ui/TextEntry.h"

#include <utility>

#include "engine/Shape.h"
#include "engine/Utf8.h"
#include "services/Localization.h"
#include "services/constants/Colors.h"

namespace ravel {
namespace {

constexpr float MARGIN = 24;

struct Range {
    char32_t first, last;
};

/// Control characters, symbols, emoji, invisible characters that combine or modify them, and
/// invalid bytes.
constexpr Range REFUSED[] = {{0, 0x1F},          {0x7F, 0x9F},
                             {0x200B, 0x200F},   {0x2028, 0x202E},
                             {0x20E3, 0x20E3},   {0x2300, 0x23FF},
                             {0x2600, 0x27BF},   {0x2B00, 0x2BFF},
                             {0xFE00, 0xFE0F},   {REPLACEMENT, REPLACEMENT},
                             {0x1F000, 0x1FFFF}, {0xE0000, 0x1FFFFF}};

bool isAllowed(char32_t code) {
    return std::ranges::none_of(
        REFUSED, [code](Range range) { return range.first <= code && code <= range.last; });
}

}  // namespace

TextEntry::TextEntry(Game& game, const Setup& setup)
    : Scoped(game.scope), blinking_(scope), limit_(setup.limit) {
    const auto box = add<Shape>(setup.size, WHITE.withAlpha(0.85F), 14.F);
    box->stroke = INK_COLOR;
    box->strokeWidth = 3;
    const TextStyle style =
        game.texts.brown(0.42F * setup.size.y).fitted(setup.size.x - 2 * MARGIN);
    placeholder_ = add<Text>(setup.placeholder, style);
    placeholder_->alpha = 0.4F;
    words_ = add<Text>("", style);
    caret_ = add<Shape>(Vec2{3, 0.55F * setup.size.y}, INK_COLOR);
    setText("");

    swallowTouches();
    scope.keep(game.stage.askForTyping());
    onKey([this](const Key& key) { return eventKey(key); });
}

// Refused characters don't count towards the limit: with a limit of 3, "a", a line break and "bcd"
// become "abc". Unlike typing, a direct call emits no signal.
void TextEntry::setText(std::string_view text) {
    std::string taken;
    int count = 0;
    for (const auto& [code, bytes] : charactersOf(text)) {
        if (!isAllowed(code) || count == limit_) continue;
        taken += bytes;
        ++count;
    }
    placeholder_->isVisible = taken.empty();
    words_->setText(std::move(taken));
    caret_->x =
        placeholder_->isVisible ? placeholder_->bounds().left - 4 : words_->bounds().right + 4;
    caret_->isVisible = true;
    // Without this, each call would add one more timer. The caret also stays visible for the first
    // 500 ms after a change.
    blinking_.clear();
    blinking_.every(ms(500), [this] { caret_->isVisible = !caret_->isVisible; });
}

void TextEntry::setPlaceholder(std::string placeholder) {
    placeholder_->setText(std::move(placeholder));
    // While the field is empty, the caret stands beside the placeholder, so it must be placed
    // again.
    setText(text());
}

bool TextEntry::eventKey(const Key& key) {
    if (key.name == Key::Name::Back) return false;
    if (!key.isDown) return true;
    if (key.name == Key::Name::Enter) {
        submitted.emit();
        return true;
    }
    // A copy, since setText replaces the text that text() refers to.
    const std::string before = text();
    if (key.name == Key::Name::Backspace) {
        // Removes a whole character, for example both bytes of "ß", so that no broken UTF-8 is
        // left.
        const std::size_t last = before.empty() ? 0 : charactersOf(before).back().bytes.size();
        setText(std::string_view(before).substr(0, before.size() - last));
    } else {
        setText(before + key.characters);
    }
    // The text stays the same if the limit is reached, the characters are refused or there is
    // nothing to delete.
    if (text() != before) changed.emit();
    return true;
}

}  // namespace ravel
